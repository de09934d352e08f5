/*
 * Ends a sheep's state by bringing its end frame forward, leaving the restoring to others.
 */
#include "battle/pve/components/TriggerHpChange.h"

#include "battle/pve/components/ComShape.h"
#include "battle/shared/AttributeBase.h"
#include "battle/shared/BattleModel.h"

namespace Orvan {

void TriggerHpChange::Run(AttributeBase& en, IBattleData&, AttributeBase*) {
    ComSheep* sheep = en.GetComp<ComSheep>();
    if (!sheep || !sheep->IsHitTurnBack) return;
    // Checked before counting: the count is 0, 1 and then 2 at the third change, which passes.
    if (sheep->HitCount > 1) sheep->StateEndFrame = BattleModel::Instance().Now;
    ++sheep->HitCount;
}

} // namespace Orvan
