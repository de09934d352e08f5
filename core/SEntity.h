#pragma once

#include "base/SlotMap.h"
#include "core/ComponentPool.h"
#include "core/SEventSystem.h"

namespace Orvan {

// A component made of components: one of each type, disposed with it.
class SEntity : public SComponent {
    ORVAN_TYPE(SEntity, SComponent)

public:
    SEntity();
    ~SEntity() override;

    // A second component of the same type takes the first one's place; the first stays alive.
    template <class T> T* AddComponent() {
        T* com = SComponentFactory::Create<T>();
        mComponents.Set(T::StaticType().Index(), com);
        return com;
    }

    // The component added under this type; an empty reference when there is none.
    template <class T> Ref<T> GetComponent() const {
        const Ref<SComponent>* com = mComponents.Find(T::StaticType().Index());
        return com ? static_cast<T*>(com->Peek()) : nullptr;
    }

    template <class T> void RemoveComponent() { RemoveComponent(T::StaticType()); }

    // Disposes the components in the order of their places, then itself. When one of them fails, the
    // others are still disposed; the first failure reaches the caller.
    void Dispose() override;

protected:
    const SlotMap<int, Ref<SComponent>>& GetComponents() const { return mComponents; } // by type index

private:
    void RemoveComponent(const TypeInfo& type);

    SlotMap<int, Ref<SComponent>> mComponents;
};

// The root entity: holds the scene-wide services.
class GameScene : public SEntity {
    ORVAN_TYPE(GameScene, SEntity)

protected:
    void OnDispose() override {}
};

// Everybody's way to the kernel. Each object is made on first use; a disposed root entity is replaced by
// an empty one.
class Gamer {
public:
    static GameScene& Scene();
    static SEventSystem& EventSystem();
    static ComponentPool& Pool();

    // A service of the root entity; an empty reference before it is added and after quit.
    template <class T> static Ref<T> Get() { return Scene().GetComponent<T>(); }
};

} // namespace Orvan
