#pragma once

#include "ui/binder/ScriptCallback.h"

namespace Orvan {

class SceneObject;

// A graphic behind all widgets of a view that catches the touches which miss them. Nothing happens while
// there is none.
class ViewBackground {
public:
    explicit ViewBackground(SceneObject* view) : mView(view) {}

    void Add(); // once
    void SetActive(bool on);
    void SetToTop(bool onTop);
    void SetCallback(const ScriptFunction& fn); // for clicks, in place of the last one
    void Dispose() { mCall->Release(); }

private:
    Ref<SceneObject> mView, mObject;
    std::shared_ptr<ScriptCallback> mCall = std::make_shared<ScriptCallback>(ScriptFunction());
};

} // namespace Orvan
