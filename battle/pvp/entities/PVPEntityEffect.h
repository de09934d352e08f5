#pragma once

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

struct SkillFxConfig;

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

    void SetData(int id, PVPDatas& datas);
    void InitWithConfigId(int configId); // a row of the effect table
    void InitWithFxConfig(const SkillFxConfig& fxConfig);
    void SetSpeedFactor(float speedFactor, int now) override;        // starts its time
    void AddDelay(int frames);                                       // before its time starts
    void SetDelayAndDisappear(float delayTime, float time, int now); // seconds
    void OnGotDelete() override {}

private:
    float configDelay = 0, configTime = 0; // seconds
};

} // namespace Orvan
