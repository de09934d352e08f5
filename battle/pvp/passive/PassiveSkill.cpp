/*
 * Ties each type of passive skill to the triggers that wake it and to the function that does its
 * work. Find looks up the row for a type, the skill keeps a reference to that row,
 * InitPassiveSkill registers the row's triggers with the entity, and Cast calls the row's
 * function. Most of these functions also go through CastBase for the shared part of a cast, some
 * before their own work and some after it. Their numbers come from the skill's configuration row,
 * where the same field can mean different things: cdPoint holds skill types for some kinds and
 * buff ids for another.
 */
#include "battle/pvp/passive/PassiveSkill.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/damage/PVPActionDamage.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/passive/PVPSkillConditions.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPEvents.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PassiveSkill)

namespace {

void AddBuffs(const std::vector<int>& ids, PassiveSkill& skill, PVPEntity& en, PVPEntity& target,
              PVPDatas& datas) {
    for (const int id : ids)
        BuffMgr::AddBuff(id, en, target, &skill, datas);
}

// Calls with each target of the skill that is there.
template <class F> void ForTargets(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas, F&& act) {
    PVPSkillMgr::SelectTargets(en, skill, datas);
    // The loop walks a copy of the ids, so an action that leads to a new selection for the same
    // skill cannot disturb it. Ids whose entity is no longer in the battle data are passed over.
    for (const int id : std::vector<int>(skill.TargetList)) {
        if (PVPEntity* target = datas.Get(id)) act(*target);
    }
}

// Calls with each group of values in the skill's row whose first one is the type of the hero's running skill.
template <std::size_t Size, class F> void ForCurrentSkill(PassiveSkill& skill, PVPEntity& en, F&& act) {
    const PVPSkillRef current = en.SkillData()->SkillCurrent;
    const std::vector<int>& points = skill.Config().cdPoint;
    // Steps through cdPoint in whole groups and ignores an incomplete one at the end: with Size 3
    // and 7 values, groups start at 0 and 3, and the value at 6 is dropped. Without a running
    // skill the loop does not start.
    for (std::size_t i = 0; current && i + Size <= points.size(); i += Size) {
        if (points[i] == current->SkillType) act(*current, &points[i]);
    }
}

void ReduceActiveSkillCD(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    skill.CastBase(en, datas);
    // AtkCountTrigger serves here as hundredths of a second, so 250 shortens the cooldown by 2.5
    // seconds.
    const float seconds = static_cast<float>(skill.AtkCountTrigger) * 0.01f;
    ForTargets(skill, en, datas, [&](PVPEntity& target) {
        if (PVPSkillBase* active = target.ActiveSkill()) active->DecreaseCD(seconds, target);
    });
}

void RepeatCurSkill(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    // The pairs are skill type and new chance. If several pairs name the same type, the last one
    // stays in RepeatChance.
    ForCurrentSkill<2>(skill, en,
                       [](PVPSkillBase& current, const int* point) { current.RepeatChance = point[1]; });
    skill.CastBase(en, datas);
}

void ForceNextCast(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    // Groups of three: the skill type to match, then two values handed on unchanged. Each matching
    // group makes its own call.
    ForCurrentSkill<3>(skill, en, [&](PVPSkillBase& current, const int* point) {
        en.SkillData()->CheckCastAnotherSkillWhenFinish(current, point[1], point[2]);
    });
    skill.CastBase(en, datas);
}

void AddBuffToOtherSideTarget(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    const Ref<PVPEntity> target = en.SkillData()->LastHitEntity;
    const PVPSkillRef hit = en.SkillData()->LastHitTargetSkill;
    if (target && hit && target->Side() != en.Side()) {
        // The buff is added once for each time the type of the skill that hit stands in cdPoint:
        // with 3, 5, 3 and a hit by type 3 it is added twice, with a hit by type 4 not at all.
        for (auto n = std::ranges::count(skill.Config().cdPoint, hit->SkillType); n > 0; --n)
            BuffMgr::AddBuffByCastTarget(skill.SkillConfigId, en, *target, &skill, datas);
    }
    // Runs even when no buff was given, so the common cast and its effects do not depend on the
    // target.
    skill.CastBase(en, datas);
}

void AntiAttack(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    skill.CastBase(en, datas);
    if (ConstPVP::LOGBattleDebug) UtilBattle::LogDebug("[DoDamage] cast ", skill.LogSkill());
    // The draw comes after CastBase, so the cast and its effects happen even when no counterattack
    // follows. A draw equal to the probability already fails.
    if (PVPRndUtil::GetNumber() >= skill.Config().probability) return;
    PVPEntity* attacker = datas.Get(en.AttackData().AttackId);
    // The attacker may have left the battle data since the hit, and a hero that hurt itself does
    // not strike back at itself.
    if (!attacker || attacker == &en) return;
    const float damage = skill.GetSkillDamageFactor() * static_cast<float>(en.PhysicalAttack());
    // The amount is passed on as a negative number: a factor of 0.5 and an attack of 300 give
    // -150.
    PVPActionDamage::AntiAttack(-RoundEvenToInt(damage), *attacker, &skill);
}

void AddHpBuffTarget(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    for (PVPEntity* target : PVPTargetMgr::Instance().GetTargets(en, skill.GetTargetID(en), datas, false)) {
        BuffMgr::AddBuffByCastTarget(skill.SkillConfigId, en, *target, &skill, datas);
    }
    skill.CastBase(en, datas);
}

void BuffSelectedTargets(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    skill.CastBase(en, datas);
    ForTargets(skill, en, datas,
               [&](PVPEntity& target) { AddBuffs(skill.Config().buffArr, skill, en, target, datas); });
}

void BuffSelfByPoints(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    skill.CastBase(en, datas);
    // For this kind cdPoint is a plain list of buff ids, not groups that begin with a skill type.
    AddBuffs(skill.Config().cdPoint, skill, en, en, datas);
}

void BuffSelf(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    skill.CastBase(en, datas);
    AddBuffs(skill.Config().buffArr, skill, en, en, datas);
}

void BuffSelfByChance(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    // A failed draw skips the whole cast, effects included, unlike in AntiAttack, where only the
    // blow is left out.
    if (PVPSkillConditionCheckProbability(&skill)) BuffSelf(skill, en, datas);
}

void BuffSelfAfterCrit(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    if (en.AttackData().IsCritical) BuffSelf(skill, en, datas);
}

void RunEffects(PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) {
    // The count falls only when RunTriggerEffect reports success, so a run without effect costs
    // nothing. Starting at 2, two successful runs use it up and later calls stop at the first
    // test. That test is for zero only, so a negative count does not block runs.
    if (skill.CountLimit != 0 && skill.RunTriggerEffect(eTriggerTimeType::SkillCast, en, datas)) {
        --skill.CountLimit;
    }
}

template <class... Triggers> std::vector<IBattleTrigger*> On() {
    return {&IBattleTrigger::Of<Triggers>()...};
}

} // namespace

const PassiveSkill::Kind* PassiveSkill::Find(int type) {
    using enum eSkill;
    // Built on the first call and kept from then on. Skills hold references to these rows, so the
    // array must stay where it is and keep its rows.
    static const Kind kinds[] = {
        {PVPPassiveSkillRandomReduceActiveSkillCD, On<PassiveCastProbabilitySkillTrigger>(),
         ReduceActiveSkillCD},
        {PassiveSkillTriggerRepeatCurSkill, On<PassiveCastProbabilitySkillTrigger>(), RepeatCurSkill},
        {PassiveSkillTriggerBulletCollectionAddBuff, On<PassiveCastProbabilitySkillTrigger>(),
         [](PassiveSkill& skill, PVPEntity& en, PVPDatas& datas) { skill.CastBase(en, datas); }},
        {PassiveSkillTriggerForceNextCast, On<PassiveCastProbabilitySkillTrigger>(), ForceNextCast},
        {PassiveSkillTriggerAddBuffToOtherSideTarget, On<PassiveHitTargetTrigger>(),
         AddBuffToOtherSideTarget},
        {PassiveSkillAntiAttack, On<PassiveHurtTrigger, PassiveGetAttackTrigger>(), AntiAttack},
        {PassiveAddHpTriggerBuffTarget, On<PassiveAddHpTrigger>(), AddHpBuffTarget},
        {PassiveSkillAddBuffWhenEnemyDead, On<PassiveEnemyDeadTrigger>(), BuffSelectedTargets},
        {PassiveSkillTriggerAddBuffToSelf, On<PassiveCastProbabilitySkillTrigger>(), BuffSelfByPoints},
        {PassiveSkillTriggerAddBuffWhenHurt, On<PassiveHurtTrigger>(), BuffSelfByChance},
        {PassiveSkillTriggerAddBuffWhenHurtWithCritical, On<PassiveHurtTrigger>(), BuffSelfAfterCrit},
        {PassiveSkillTriggerAddBuffWhenGetAttack, On<PassiveGetAttackTrigger>(), BuffSelfByChance},
        {PassiveSkillTriggerGetAttack, On<PassiveGetAttackTrigger>(), RunEffects},
    };
    // A type that has no row gives null. Callers have to test for that before they construct a
    // skill, because the constructor takes the row by reference.
    const auto* kind = std::ranges::find(kinds, static_cast<eSkill>(type), &Kind::type);
    return kind == std::end(kinds) ? nullptr : kind;
}

PassiveSkill::PassiveSkill(int id, const Kind& kind)
    : PVPSkillBase(id),
      CountLimit(Config().count),
      mKind(kind) {}

void PassiveSkill::InitPassiveSkill(PVPEntity& en) const {
    // An entity without a trigger component gets no listeners, but the bullet flag below is still
    // set for it.
    if (CompTrigger* triggers = en.GetComp<CompTrigger>()) {
        for (IBattleTrigger* trigger : mKind.triggers)
            triggers->AddListener(*trigger);
    }
    if (mKind.type == eSkill::PassiveSkillTriggerBulletCollectionAddBuff) {
        en.SkillData()->IsAddBulletWithBuff = true;
    }
}

void PassiveSkill::CastBase(PVPEntity& en, PVPDatas& datas) {
    // The base version is named explicitly. A plain call to Cast would go through the override to
    // the kind's function, which calls CastBase again, without end.
    PVPSkillBase::Cast(en, datas);
    // A render configuration takes precedence: its effects are passed with id 0, and the effect
    // ids in the row are used only when there is none. Both run from the hero to itself.
    if (const ConfigSkillRenderItem* render = GetRenderConfig()) {
        for (const SkillFxConfig& fx : render->FxList)
            PVPEventCreateAttackEffect::CreateAttackEffect(&en, &en, *this, 0, &fx);
    } else {
        for (const int id : Config().effect)
            PVPEventCreateAttackEffect::CreateAttackEffect(&en, &en, *this, id, nullptr);
    }
}

} // namespace Orvan
