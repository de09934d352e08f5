/*
 * Ends objects in two steps: Condemn empties the references, FinishDestroy runs callbacks and
 * removal. Destroy does the first at once and queues the second for the loop, while DestroyNow
 * does both.
 */
#include "engine/EngineObject.h"

#include <atomic>

#include "engine/EngineLoop.h"
#include "engine/EngineWorld.h"

namespace Orvan {

ORVAN_DEFINE(EngineObject)

EngineObject::EngineObject()
    : mInstanceId([] {
          // Atomic, so objects made on different threads get different ids; the first is 1.
          static std::atomic<int> next = 0;
          return ++next;
      }()) {}

void EngineObject::Condemn() {
    ObjectHeap::Condemn(*this);
}

void EngineObject::FinishDestroy() {
    ObjectHeap::Destroy(*this);
}

// A condemned object is no longer alive, so destroying it twice does nothing.
bool EngineObject::CanEnd(const EngineObject* object) {
    if (!object || !object->IsAlive()) return false;
    if (As<Transform>(object)) throw Error("a transform lives as long as its object");
    return true;
}

void EngineObject::Destroy(EngineObject* object) {
    if (!CanEnd(object)) return;
    object->Condemn();
    EngineWorld::Get().condemned.push_back(object);
}

void EngineObject::Destroy(EngineObject* object, float seconds) {
    if (seconds <= 0) {
        Destroy(object);
    } else if (CanEnd(object)) {
        // Until then the object stays alive; the loop destroys it once game time gets there.
        EngineWorld::Get().ends.push_back({object, EngineTime::Time() + static_cast<double>(seconds)});
    }
}

void EngineObject::DestroyNow(EngineObject* object) {
    if (!CanEnd(object)) return;
    object->Condemn();
    object->FinishDestroy();
}

} // namespace Orvan
