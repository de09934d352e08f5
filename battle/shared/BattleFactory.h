#pragma once

#include "battle/shared/BattleEntity.h"
#include "battle/shared/BattleModel.h"

namespace Orvan {

// The one place where battle entities and their parts are made and disposed. It knows all entities alive, so
// that a battle's end can dispose them.
class BattleFactory {
public:
    template <class T> static T* Create() {
        T* entity = SEntityFactory::Create<T>();
        Record(*entity);
        return entity;
    }

    // Both log and do nothing when the object has been disposed already.
    static void Dispose(BattleEntity& en);
    static void DisposeComponent(SComponent& sc);

    // Disposes all entities of the kind in the order of making. While one battle ends, another may be set up.
    static void Clear(const TypeInfo& kind = BattleEntity::StaticType());
    static std::size_t Count() { return mAllEntity.size() - mHoles; } // entities alive

    static BattleTimerInfo* CreateTimerInfo() { return Gamer::Pool().Fetch<BattleTimerInfo>(); }

    template <class T> static T* CreateComponent() { return SComponentFactory::Create<T>(); }

    // Entities of the view side are not recorded.
    template <class T> static T* CreateViewEntity() { return SEntityFactory::Create<T>(); }
    static void DisposeView(SEntity& en) { en.Dispose(); }

    // Adds an AI to the entity; it joins no step list.
    template <class T> static T* CreatePVEAI(SEntity& en) {
        T* ai = en.AddComponent<T>();
        ai->Init();
        return ai;
    }

private:
    static void Record(BattleEntity& entity);
    static void Forget(BattleEntity& entity);

    static std::vector<Ref<BattleEntity>> mAllEntity; // empty where one has gone
    static std::size_t mHoles;
};

} // namespace Orvan
