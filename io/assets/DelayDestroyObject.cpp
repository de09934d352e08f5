#include "io/assets/DelayDestroyObject.h"

#include "core/Settings.h"

namespace Orvan {

ORVAN_DEFINE(DelayDestroyObject, "Orvan.DelayDestroyObject")

void DelayDestroyObject::InitRef(Resource* resRef, float delayTime) {
    resReferrence = resRef;
    EngineObject::Destroy(&GetSceneObject(), delayTime);
}

// The object may end without ever having been shown.
void DelayDestroyObject::UpdateActivity(bool shown, bool present) {
    SBehaviour::UpdateActivity(shown, present);
    if (!present && Settings::IsStarter) resReferrence = nullptr;
}

} // namespace Orvan
