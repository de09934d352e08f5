#pragma once

#include <functional>
#include <string>

#include "base/Object.h"

namespace Orvan {

class SceneObject;

// Another model that takes the place of a view's own one for a while.
class OtherShape {
public:
    Ref<SceneObject> own;   // hidden meanwhile; null: no change
    Ref<SceneObject> other; // since it has arrived

    // Hides the own model and loads the other one, for `show`. Only one change at a time. `isWanted` is asked
    // before anything is done with a model that arrives; `giveUp` is told when there is none.
    void Begin(SceneObject* view, const std::string& path, std::function<bool()> isWanted,
               std::function<void(SceneObject&)> show, std::function<void()> giveUp);

private:
    int mChanges = 0; // begun so far
};

} // namespace Orvan
