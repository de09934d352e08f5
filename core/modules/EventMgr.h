#pragma once

#include "core/Singleton.h"
#include "engine/ui/EventSystem.h"
#include "engine/SceneObject.h"

namespace Orvan {

// Access to the scene's UI event system, and the click lock.
class EventMgr : public QSingleton<EventMgr> {
    ORVAN_TYPE(EventMgr, Object)

public:
    // Takes the input module and makes it work on every device. Throws `NullReference` without one.
    void Init();

    // False locks clicks, true takes one lock back; clicks are valid while no lock is held.
    void SetEnable(bool enable);

    // The scene object "EventSystem" and its component, looked up again after their end; null when absent.
    SceneObject* GOEventSystem();
    EventSystem* Current();

private:
    Ref<SceneObject> mEvent;
    Ref<EventSystem> _current;
    Ref<InputModule> Module;
    int Count = 0; // locks held
};

} // namespace Orvan
