#include "core/SEventSystem.h"

#include "core/log/Guard.h"

namespace Orvan {

ORVAN_DEFINE(SEventSystem)

namespace {

// Those that have been disposed get no further call, even when they are in use again.
template <class Call> void Serve(std::vector<Ref<SComponent>>& components, Call&& call) {
    for (const Ref<SComponent>& com : components) {
        if (com) RunGuarded([&] { call(*com); });
    }
    std::erase_if(components, [](const Ref<SComponent>& com) { return !com; });
}

} // namespace

std::vector<SEventSystem::Systems>& SEventSystem::All() {
    static auto* systems = new std::vector<Systems>; // by type index
    return *systems;
}

void SEventSystem::Add(const TypeInfo& type, const Systems& systems) {
    const auto index = static_cast<std::size_t>(type.Index());
    if (index >= All().size()) All().resize(index + 1);
    All()[index] = systems;
}

const SEventSystem::Systems& SEventSystem::Of(const SComponent& com) {
    static constexpr Systems none;
    const auto index = static_cast<std::size_t>(com.GetType().Index());
    return index < All().size() ? All()[index] : none;
}

void SEventSystem::AddComponent(SComponent& com) {
    const Systems& systems = Of(com);
    if (systems.start || systems.update || systems.lateUpdate) mTempComponents.emplace_back(&com);
}

void SEventSystem::Awake(SComponent& com) {
    if (const auto awake = Of(com).awake) awake(com);
}

void SEventSystem::Start(SComponent& com) {
    if (const auto start = Of(com).start) start(com);
}

void SEventSystem::Update(SComponent& com, float ts) {
    if (const auto update = Of(com).update) update(com, ts);
}

void SEventSystem::LateUpdate(SComponent& com) {
    if (const auto lateUpdate = Of(com).lateUpdate) lateUpdate(com);
}

void SEventSystem::OnUpdate(float ts) {
    mStarts.swap(mTempComponents);
    for (const Ref<SComponent>& com : mStarts) {
        if (!com) continue;
        if (Of(*com).update) mUpdates.push_back(com);
        if (Of(*com).lateUpdate) mLateUpdates.push_back(com);
    }
    Serve(mStarts, Start);
    mStarts.clear();
    Serve(mUpdates, [ts](SComponent& com) { Update(com, ts); });
}

void SEventSystem::OnLateUpdate() {
    Serve(mLateUpdates, LateUpdate);
}

} // namespace Orvan
