#pragma once

#include <vector>

#include "core/SComponent.h"

namespace Orvan {

// Calls that a component can get from the scheduler when its class is marked with an `ObjectSystem`.
class IAwakeComponent {
public:
    virtual void Awake() = 0; // whenever the factory hands the component out

protected:
    ~IAwakeComponent() = default;
};

class IStartComponent {
public:
    virtual void Start() = 0; // once, before the first update

protected:
    ~IStartComponent() = default;
};

class IUpdateComponent {
public:
    virtual void Update(float ts) = 0; // every frame, with its length in seconds

protected:
    ~IUpdateComponent() = default;
};

class ILateUpdateComponent {
public:
    virtual void LateUpdate() = 0; // every frame, after all updates

protected:
    ~ILateUpdateComponent() = default;
};

// Serves the registered components in the order of their registration, first in the next update pass. What
// a call throws is reported and stops nothing else.
class SEventSystem : public SComponent {
    ORVAN_TYPE(SEventSystem, SComponent)

public:
    void AddComponent(SComponent& com);

    // One call of one component, when its class has it. A failure reaches the caller.
    static void Awake(SComponent& com);
    static void Start(SComponent& com);
    static void Update(SComponent& com, float ts);
    static void LateUpdate(SComponent& com);

    // The passes over all.
    void OnUpdate(float ts);
    void OnLateUpdate();

protected:
    void OnDispose() override {}

private:
    template <class T> friend class ObjectSystem;

    // The calls of one class; null where it has none.
    struct Systems {
        void (*awake)(SComponent&) = nullptr;
        void (*start)(SComponent&) = nullptr;
        void (*update)(SComponent&, float) = nullptr;
        void (*lateUpdate)(SComponent&) = nullptr;
    };

    static std::vector<Systems>& All();
    static void Add(const TypeInfo& type, const Systems& systems);
    static const Systems& Of(const SComponent& com);

    std::vector<Ref<SComponent>> mTempComponents; // registered since the last update pass
    std::vector<Ref<SComponent>> mStarts;         // of the running pass
    std::vector<Ref<SComponent>> mUpdates, mLateUpdates;
};

// Marks a component class for the scheduler: `const ObjectSystem<CompTimer> kSystem;` in its source file.
template <class T> class ObjectSystem {
public:
    ObjectSystem() {
        SEventSystem::Systems systems;
        if constexpr (std::is_base_of_v<IAwakeComponent, T>) {
            systems.awake = [](SComponent& com) { static_cast<T&>(com).Awake(); };
        }
        if constexpr (std::is_base_of_v<IStartComponent, T>) {
            systems.start = [](SComponent& com) { static_cast<T&>(com).Start(); };
        }
        if constexpr (std::is_base_of_v<IUpdateComponent, T>) {
            systems.update = [](SComponent& com, float ts) { static_cast<T&>(com).Update(ts); };
        }
        if constexpr (std::is_base_of_v<ILateUpdateComponent, T>) {
            systems.lateUpdate = [](SComponent& com) { static_cast<T&>(com).LateUpdate(); };
        }
        SEventSystem::Add(T::StaticType(), systems);
    }
};

} // namespace Orvan
