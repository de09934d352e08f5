#include "battle/pvp/entities/PVPEntityEffect.h"

namespace Orvan {

ORVAN_DEFINE(PVPEntityEffect, "Orvan.PVPEntityEffect")

void PVPEntityEffect::OnDispose() {
    PVPEntity::OnDispose();
    ChaseTarget = nullptr;
    AttackFxSorceSkill = nullptr;
    AttackerId = DelayFrame = ChaseTargetPoint = 0;
    chaseType = {};
    IsBuffEffect = false;
    HangingPointOffsetPos = {};
}

} // namespace Orvan
