/*
 * Finds the scene's event system once and keeps it, and counts click locks, publishing the outcome
 * in UtilClick::IsVaildClick.
 */
#include "core/modules/EventMgr.h"

#include "base/Number.h"
#include "core/log/Logger.h"
#include "core/util/UtilClick.h"

namespace Orvan {

ORVAN_DEFINE(EventMgr)

void EventMgr::Init() {
    const Ref<SceneObject> object = GOEventSystem();
    Module = object->GetComponent<InputModule>();
    Module->forceActive = true;
}

void EventMgr::SetEnable(bool enable) {
    // Locks nest: two calls with false take the count from 0 to 2, and clicks become valid again
    // only after two calls with true.
    Count += enable ? -1 : 1;
    UtilClick::IsVaildClick = Count == 0;
    if (Count < 0) Logger::LogError("error " + ToText(enable));
}

SceneObject* EventMgr::GOEventSystem() {
    if (!mEvent) mEvent = SceneObject::Find("EventSystem");
    return mEvent.get();
}

EventSystem* EventMgr::Current() {
    if (!_current) {
        if (const SceneObject* object = GOEventSystem()) _current = object->GetComponent<EventSystem>();
    }
    return _current.get();
}

} // namespace Orvan
