#pragma once

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

// Something to look at: a spark, an aura. There are none without a watcher, and the fight never reads them.
class PVPEntityEffect : public PVPEntity {
    ORVAN_TYPE(PVPEntityEffect, PVPEntity)

public:
    PVPEntityEffect() { AddKind(EntityKind::PVPEffect); }

    int AttackerId = 0;
    Ref<PVPEntity> ChaseTarget; // whom it follows; null: it stays
    int DelayFrame = 0;
    eEffectChaseType chaseType{};
    int ChaseTargetPoint = 0;       // `eHangingPoint`
    PVPSkillRef AttackFxSorceSkill; // whose effect it is
    bool IsBuffEffect = false;
    Vec3 HangingPointOffsetPos;

    void OnGotDelete() override {}
};

} // namespace Orvan
