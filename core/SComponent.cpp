#include "core/SComponent.h"

#include "core/SEntity.h"

namespace Orvan {

ORVAN_DEFINE(SComponent)

SComponent::SComponent() {
    if (Header().id == 0) Header().id = IdGenerater::GetId();
}

void SComponent::Dispose() {
    if (IsDestory) return;
    IsDestory = true;
    OnDispose();
    SComponentFactory::Recycle(*this);
}

SComponent* SComponentFactory::Create(const TypeInfo& type) {
    SComponent* com = Gamer::Pool().Fetch(type);
    Gamer::EventSystem().AddComponent(*com);
    Gamer::EventSystem().Awake(*com);
    return com;
}

void SComponentFactory::Recycle(SComponent& com) {
    Gamer::Pool().Recycle(com);
}

} // namespace Orvan
