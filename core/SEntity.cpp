#include "core/SEntity.h"

namespace Orvan {

ORVAN_DEFINE(SEntity)
ORVAN_DEFINE(GameScene)

namespace {

// The memory of the last entity's table, which the next one takes over: an entity in use again allocates
// nothing.
SlotMap<int, Ref<SComponent>> sSpare;

} // namespace

SEntity::SEntity() : mComponents(std::exchange(sSpare, {})) {}

SEntity::~SEntity() {
    mComponents.Clear();
    sSpare = std::move(mComponents);
}

void SEntity::RemoveComponent(const TypeInfo& type) {
    const Ref<SComponent>* found = mComponents.Find(type.Index());
    if (!found) return;
    const Ref<SComponent> com = *found;
    mComponents.Remove(type.Index());
    if (com) com->Dispose();
}

void SEntity::Dispose() {
    if (IsDestory) return;
    IsDestory = true;
    std::exception_ptr failure;
    for (const auto& [type, entry] : mComponents) {
        const Ref<SComponent> com = entry;
        try {
            if (com) com->Dispose();
        } catch (...) {
            if (!failure) failure = std::current_exception();
        }
    }
    mComponents.Clear();
    OnDispose();
    SComponentFactory::Recycle(*this);
    if (failure) std::rethrow_exception(failure);
}

GameScene& Gamer::Scene() {
    static Ref<GameScene> scene;
    if (!scene) scene = Pool().Fetch<GameScene>();
    return *scene;
}

SEventSystem& Gamer::EventSystem() {
    static SEventSystem* system = New<SEventSystem>();
    return *system;
}

ComponentPool& Gamer::Pool() {
    static auto* pool = new ComponentPool;
    return *pool;
}

} // namespace Orvan
