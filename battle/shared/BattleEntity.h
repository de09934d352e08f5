#pragma once

#include "base/PooledVector.h"
#include "battle/shared/EntityTypes.h"
#include "core/SEntity.h"

namespace Orvan {

class AttributeBase;

// What shared code asks of a battle's data.
class IBattleData {
public:
    virtual AttributeBase* GetEntity(int id) = 0;                         // null when there is none
    virtual AttributeBase* GetAnyEntity(int id) { return GetEntity(id); } // even one that nobody aims at

protected:
    ~IBattleData() = default;
};

// A part of a battle entity.
class ICom : public SComponent {
    ORVAN_TYPE(ICom, SComponent)

protected:
    void OnDispose() override {}
};

// A component that is stepped every tick.
class IComUpdate {
public:
    virtual void Update(AttributeBase& data, int now, IBattleData& datas) = 0;

protected:
    ~IComUpdate() = default;
};

class ComUpdateBase : public ICom, public IComUpdate {
    ORVAN_TYPE(ComUpdateBase, ICom)
};

// Base of all battle entities: components by type, and those among them that are stepped every tick.
class BattleEntity : public SEntity {
    ORVAN_TYPE(BattleEntity, SEntity)

public:
    // A component that is there already gives way and ends with the entity.
    template <class T> T* AddComp() {
        if (const Ref<T> old = GetComponent<T>()) mReplaced.emplace_back(old);
        T* com = AddComponent<T>();
        if constexpr (std::is_base_of_v<IComUpdate, T>) mAddUpdates.push_back({com, com});
        return com;
    }

    // Null when there is none. Looks it up: what rules read every tick has a field of its own.
    template <class T> T* GetComp() const { return GetComponent<T>().get(); }

    template <class T> T* CheckAndAddComp() {
        T* com = GetComp<T>();
        return com ? com : AddComp<T>();
    }

    template <class T> void RemoveComp() { RemoveComponent<T>(); }

    // Steps the per-tick components in the order they were added. Those added meanwhile join at the next
    // call; a removed one is never stepped.
    void NotifyUpdate(AttributeBase& entity, int now, IBattleData& datas);

    void Dispose() override;

    // Whether the entity's class belongs to the family.
    bool Is(EntityKind kind) const { return (mKinds & static_cast<std::uint32_t>(kind)) != 0; }

protected:
    // Adds a component that rules read every tick: `kept` is its field in the entity.
    template <class T> T& AddKept(Ref<T>& kept) { return *(kept = AddComp<T>()); }

    // Called by the constructor of every class that has a kind.
    void AddKind(EntityKind kind) { mKinds |= static_cast<std::uint32_t>(kind); }

private:
    friend class BattleFactory;

    struct Stepped {
        Ref<SComponent> com;
        IComUpdate* update;
    };

    PooledVector<Stepped> mAddUpdates, mUpdateListenList;
    std::vector<Ref<SComponent>> mReplaced;
    std::uint32_t mKinds = 0;
    std::size_t mPlace = 0; // in the factory's list
};

// The entity as a T, or null when it is none. T names its family: `static constexpr auto Kind = ...`.
template <class T> T* AsKind(BattleEntity* entity) {
    return entity && entity->Is(T::Kind) ? static_cast<T*>(entity) : nullptr;
}

template <class T> const T* AsKind(const BattleEntity* entity) {
    return entity && entity->Is(T::Kind) ? static_cast<const T*>(entity) : nullptr;
}

template <class T, class U> T* AsKind(const Ref<U>& entity) {
    return AsKind<T>(entity.get());
}

} // namespace Orvan
