#pragma once

#include "base/Queue.h"
#include "core/SEventSystem.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Destroys scene objects one by one, every third frame, so that many of them don't cost one frame much.
class CompMonoGC : public SComponent, public IAwakeComponent {
    ORVAN_TYPE(CompMonoGC, SComponent)

public:
    void Awake() override;
    void Destory(SceneObject* go); // puts it away until its turn

protected:
    void OnDispose() override;

private:
    void DestroyNext(const Value& data);

    Queue<Ref<SceneObject>> mList;
    int timer = 0;
};

} // namespace Orvan
