/*
 * Keeps the battle entities in a list in which each one knows its own slot. Disposal empties that
 * slot without moving the others, and Record later closes the gaps and renumbers the slots.
 */
#include "battle/shared/BattleFactory.h"

#include "core/log/Logger.h"

namespace Orvan {

std::vector<Ref<BattleEntity>> BattleFactory::mAllEntity;
std::size_t BattleFactory::mHoles = 0;

namespace {

bool IsGoneWithError(const SComponent& object, const char* text) {
    if (object.IsDestory) Logger::LogError(text + std::string(object.GetType().FullName()));
    return object.IsDestory;
}

} // namespace

void BattleFactory::Record(BattleEntity& entity) {
    // Closing gaps walks the whole list, so it waits until more than half is empty: 65 holes in
    // 100 slots leave 35, while 65 in 130 stay.
    if (mHoles > 64 && mHoles * 2 > mAllEntity.size()) {
        std::erase_if(mAllEntity, [](const Ref<BattleEntity>& en) { return !en; });
        for (std::size_t i = 0; i < mAllEntity.size(); ++i)
            mAllEntity[i]->mPlace = i;
        mHoles = 0;
    }
    entity.mPlace = mAllEntity.size();
    mAllEntity.emplace_back(&entity);
}

void BattleFactory::Dispose(BattleEntity& en) {
    if (IsGoneWithError(en, "error dispose ")) return;
    if (en.mPlace < mAllEntity.size() && mAllEntity[en.mPlace] == &en) {
        mAllEntity[en.mPlace] = nullptr;
        ++mHoles;
    }
    en.Dispose();
}

void BattleFactory::DisposeComponent(SComponent& sc) {
    if (!IsGoneWithError(sc, "error DisposeComponent ")) sc.Dispose();
}

void BattleFactory::Clear(const TypeInfo& kind) {
    // Walks a copy, since disposing an entity may change the list.
    for (const Ref<BattleEntity>& en : std::vector(mAllEntity)) {
        if (en && en->GetType().IsA(kind)) Dispose(*en);
    }
    if (Count() > 0) return;
    mAllEntity.clear();
    mHoles = 0;
}

} // namespace Orvan
