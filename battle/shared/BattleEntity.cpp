/*
 * Merges newly added components into the stepped list before the loop, so that AddComp during a
 * step never grows the list being walked.
 */
#include "battle/shared/AttributeBase.h"

namespace Orvan {

ORVAN_DEFINE(ICom)
ORVAN_DEFINE(ComUpdateBase)
ORVAN_DEFINE(BattleEntity)

void BattleEntity::NotifyUpdate(AttributeBase& entity, int now, IBattleData& datas) {
    std::erase_if(mUpdateListenList, [](const Stepped& stepped) { return !stepped.com; });
    mUpdateListenList.insert(mUpdateListenList.end(), mAddUpdates.begin(), mAddUpdates.end());
    mAddUpdates.clear();
    // Dispose empties the list, so reading the size again on each round ends the loop there.
    for (std::size_t i = 0; i < mUpdateListenList.size(); ++i) { // the entity may be disposed meanwhile
        if (mUpdateListenList[i].com) mUpdateListenList[i].update->Update(entity, now, datas);
    }
}

void BattleEntity::Dispose() {
    if (IsDestory) return;
    mAddUpdates.clear();
    mUpdateListenList.clear();
    // Takes the list out first, leaving the member empty while the parts are disposed.
    for (const Ref<SComponent>& com : std::exchange(mReplaced, {})) {
        if (com) com->Dispose();
    }
    SEntity::Dispose();
}

} // namespace Orvan
