/*
 * Gives visual effects their timing and builds ground areas on top of them. An effect first takes
 * its delay and duration in seconds from the effect table or a skill's look; SetSpeedFactor then
 * turns them into frames. An area adds skills, hit points and a count of its hits on each entity,
 * and it can put back monsters that come near on each update.
 */
#include "battle/pve/entities/AttributeEffect.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/damage/ExplodeActions.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComTarget.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(AttributeEffect)
ORVAN_DEFINE(AttributeAffect)

using Config::ConfigMgr;
using UtilBattle::GetFrameByTime;

void AttributeEffect::InitAttri(int configId) {
    AttributeEntity::InitAttri(configId);
    SetMoveSpeed(0);
    Category = eEntityCategory::Effect;
    // This is virtual: for an area it sets up the area's AI already here, before the area's own
    // InitAttri adds its components.
    SetupAI();
}

void AttributeEffect::SetupAI() {
    SetAI<AIEffect>();
}

void AttributeEffect::InitWithConfigId(int id) {
    const auto* row = ConfigMgr::GetEffectConfig().GetItem(id);
    if (!row) return;
    ViewAssetPath = UtilBattle::GetEffectPath(id);
    SetNeedSetViewAsFxLayer(row->topClass == 1);
    configDelay = row->delayTime;
    configTime = UtilBattle::GetEffectTime(row->res);
    SetNoRotation(row->dirSide != 0);
    chaseType = row->type;
    ChaseTargetPoint = row->point;
}

void AttributeEffect::InitWithFxData(const SkillFxConfig& fxConfig) {
    ViewAssetPath = UtilBattle::GetEffectPathByResId(fxConfig.Res);
    SetNeedSetViewAsFxLayer(fxConfig.TopClass);
    configDelay = fxConfig.DelayTime;
    configTime = UtilBattle::GetEffectTime(fxConfig.Res);
    SetNoRotation(!fxConfig.DirSide);
    chaseType = fxConfig.ChaseType;
    ChaseTargetPoint = fxConfig.Point;
}

void AttributeEffect::SetSpeedFactor(float factor, int /*now*/) {
    // Scales the configured seconds, not the current frames, so repeated calls don't build up. A
    // factor of 0.5 makes a delay of 1 second and a duration of 2 into 0.5 and 1.
    SetDelayAndDisappear(configDelay * factor, configTime * factor);
}

void AttributeEffect::SetDelayAndDisappear(float delayTime, float time) {
    SetDelayFrame(GetFrameByTime(delayTime));
    // The delay is added so that it doesn't eat into the visible time: 10 frames of delay and 40
    // of duration give 50 frames from now.
    SetDisappearTime(BattleModel::Instance().Now, GetFrameByTime(time) + DelayFrame());
}

bool AttributeEffect::IsValid(BattleDatas&) {
    // An effect that belongs to nobody may always appear.
    return !ActionObject || (!ActionObject->IsDelete && !ActionObject->IsDead());
}

// Ground areas

void AttributeAffect::SetupAI() {
    AttributeEffect::SetupAI();
    SetAI<AIAffect>();
}

void AttributeAffect::InitAttri(int affectId) {
    AttributeEffect::InitAttri(affectId);
    Category = eEntityCategory::Affect;
    AddKept(Forward);
    AddKept(_comBuff);
    AddKept(Attack); // counts whom it hits at once
    AddKept(BeAttack);
    AddKept(Damage);
    AddKept(Target);
}

void AttributeAffect::LoadConfig() {
    // Comes before the row is looked up, because ChangeSkillId relies on it for an area without a
    // row too.
    AddKept(Skills);
    const auto* row = ConfigMgr::GetConfigCfgAffect().GetItem(ConfigId());
    if (!row) return;
    if (const auto* effect = ConfigMgr::GetEffectConfig().GetItem(row->effectId)) {
        chaseType = effect->type;
        ChaseTargetPoint = effect->point;
    }
    ViewAssetPath = UtilBattle::GetEffectPath(row->effectId);
    SetDelayFrame(GetFrameByTime(row->delay));
    IsShowClock = row->showCountDown == 1;
    SetMoveSpeed(0);
    if (row->skillId != 0) AddNormalSkill(row->skillId);
    if (row->deadSkillID != 0) Skills->AddSkill(eSkillTriggerType::DieSkill, row->deadSkillID, 1);
    InitHp(row->hp);
    SetAttackType(3);
    SetDefenseType(3);
    if (row->time > 0) {
        // Here the delay moves the start instead, so the row's time counts from when the area
        // appears. A time of zero or below sets no end.
        SetDisappearTime(BattleModel::Instance().Now + DelayFrame(), GetFrameByTime(row->time));
    } else {
        SetAsNotDisapear();
    }
}

void AttributeAffect::AddNormalSkill(int skillId) {
    // An unknown id adds nothing, so after ChangeSkillId with such an id the area has no normal
    // skill.
    if (const auto skill = SkillMgr::Instance().GetSkill(skillId)) {
        Skills->AddSkill(eSkillTriggerType::NormalSkill, skill);
        skill->SetIsShowNormalBuffTip(false);
    }
}

void AttributeAffect::ChangeSkillId(int skillId) {
    Skills->ClearSkill(eSkillTriggerType::NormalSkill);
    AddNormalSkill(skillId);
}

void AttributeAffect::OnUpdate(BattleDatas& datas) {
    AttributeEffect::OnUpdate(datas);
    // A pending fade keeps the area marked as modified on each update, even when nothing else
    // about it has changed.
    if (fadeInFrame > 0 || fadeOutFrame > 0) IsModify = true;
    if (ReturnRaius > 0) CheckReturn(datas);
}

void AttributeAffect::CheckReturn(BattleDatas& datas) {
    // The source skill's row is handed on with each monster; without it nobody is put back.
    const auto* row = ConfigMgr::GetSkillConfig().GetItem(SouceSkillId);
    if (!row) return;
    datas.Attacks.ForEach([&](AttributeEntity& entity) {
        AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
        if (!monster || monster->IsDead() || monster->IsDeleteFun()) return;
        const float distance = UtilMath::PointDistanceIgnoreY(monster->PosCurrent(), PosCurrent());
        // Height is ignored and the edge belongs to the area: with a radius of 3, a monster 3 away
        // on the ground and 5 higher up is put back.
        if (distance <= static_cast<float>(ReturnRaius)) ActionExplodeResult::DoMonsterReturn(*monster, *row);
    });
}

std::int64_t AttributeAffect::AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) {
    // When hit points count hits, a loss of 1 and a loss of 500 both take one point, so 3 points
    // last for three hits. Healing isn't reduced this way.
    if (addHp < 0 && HpDamageType == 1) return AttributeEffect::AddHp(-1, sourceSkill, isFromSelf);
    // Negative hit points mark an area that can't be worn down: the amount is returned as it came,
    // but nothing is changed.
    return Hp() < 0 ? addHp : AttributeEffect::AddHp(addHp, sourceSkill, false);
}

bool AttributeAffect::IsDead() const {
    const ComBasicData* data = GetBasicData();
    // Compares with exactly zero, so that an area with negative hit points counts as alive until
    // its time runs out. One without data counts as dead.
    return !data || data->GetDoubleData(eAttribute::HP, 0) == 0 || IsToDisappear();
}

int AttributeAffect::ModifyTargetDamageAsAttacker(int damage, AttributeEntity& def,
                                                  const Config::ConfigItemCfgDamage* damageConfig) {
    if (!damageConfig) return damage;
    // Includes the present hit, which Add has yet to count. With two hits on record and a ratio of
    // 0.5, a damage of 100 becomes (0.5 * 3 + 1) * 100 = 250; even the first hit is raised, to
    // 150.
    const auto hits = static_cast<float>(GetDamageRecord(def.ID()) + 1);
    return TruncToInt((damageConfig->danageCountRatio * hits + 1) * static_cast<float>(damage));
}

} // namespace Orvan
