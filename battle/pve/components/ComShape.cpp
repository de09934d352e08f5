/*
 * Fills and applies two shape changes: a tower taking another model with its own skills, and a
 * monster turned into a sheep. Both store their timing in frames; this code only records it, and
 * the moment of change or return is decided by whoever calls ChangeShape and RestoreShape.
 */
#include "battle/pve/components/ComShape.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/triggers/EntityTriggers.h"

namespace Orvan {

ORVAN_DEFINE(ComChangeShape)
ORVAN_DEFINE(ComSheep)

void ComChangeShape::SetData(int res, int time, int skill, int initSkill) {
    resId = res;
    inShapeTime = time;
    skillId = skill;
    initSkillId = initSkill;
    changeFrames = UtilBattle::GetFrameByTime(Const::TowerChangeModelTime);
}

void ComChangeShape::ChangeShape(AttributeTower& tower) {
    tower.ChangeShape(resId, static_cast<float>(inShapeTime), skillId);
    // Comes after the change, so that the initial skill is cast in the new shape.
    if (tower.Skills) tower.Skills->CastSkillById(initSkillId, tower, BattleProxy::Instance().Datas);
}

void ComSheep::InitSheepData(int resId, int duration, int checkHit, int turnSheepFx, int turnBackFx,
                             int scale) {
    ModelId = resId;
    // An absolute frame, not a countdown; TriggerHpChange ends the state early by setting it to
    // the current frame.
    StateEndFrame = BattleModel::Instance().Now + UtilBattle::GetFrameByTime(static_cast<float>(duration));
    TurnSheepFx = turnSheepFx;
    TurnBackFx = turnBackFx;
    IsHitTurnBack = checkHit != 0;
    SheepScale = scale;
    HitCount = 0;
}

void ComSheep::TurnSheep(AttributePlayer& attr) {
    // With a scale of 0 or less the entity is not marked as a sheep, yet the trigger and the
    // effect still follow.
    attr.SetIsInSheepState(SheepScale > 0);
    attr.SendTrigger<TriggerChangeShape>();
    if (TurnSheepFx != 0) UtilEffect::CreateEffectForAttr(TurnSheepFx, &attr);
}

void ComSheep::RestoreShape(AttributePlayer& attr) {
    // Sent while the entity still has its sheep mark, unlike in TurnSheep, where the mark is set
    // first.
    attr.SendTrigger<TriggerShapeChangeBack>();
    attr.SetIsInSheepState(false);
    if (TurnBackFx != 0) UtilEffect::CreateEffectForAttr(TurnBackFx, &attr);
}

} // namespace Orvan
