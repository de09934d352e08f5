#include "io/assets/DelayDestroyObject.h"

namespace Orvan {

ORVAN_DEFINE(DelayDestroyObject, "Orvan.DelayDestroyObject")

void DelayDestroyObject::InitRef(Resource* resRef, float delayTime) {
    resReferrence = resRef;
    resReferrence->Retain();
    EngineObject::Destroy(&GetSceneObject(), delayTime);
}

void DelayDestroyObject::DestroyMono() {
    if (const Ref<Resource> held = std::exchange(resReferrence, nullptr)) held->Release();
}

} // namespace Orvan
