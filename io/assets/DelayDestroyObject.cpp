/*
 * Stores the asset first, then schedules the destruction that ends the hold.
 */
#include "io/assets/DelayDestroyObject.h"

namespace Orvan {

ORVAN_DEFINE(DelayDestroyObject)

void DelayDestroyObject::InitRef(Resource* resRef, float delayTime) {
    resReferrence = resRef;
    EngineObject::Destroy(&GetSceneObject(), delayTime);
}

} // namespace Orvan
