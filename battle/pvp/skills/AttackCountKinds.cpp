/*
 * Holds what skills do at every so many casts, as a table with one row of function pointers for
 * each type. AttackCountKind::Of finds the row, and the code that handles casts and hits calls the
 * moments that the row fills in. Functions for a hit work on a CountedHit and may change its
 * damage, redirect its bullet or give buffs; those for a cast act on the caster or start a sub
 * skill. The second attack is the one that runs later, from a timer.
 */
#include "battle/pvp/skills/AttackCountKinds.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/damage/PVPBulletUtil.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

bool HasDebuff(const PVPEntity& entity) {
    const ComBuff* buffs = entity.GetBuff();
    return buffs && buffs->HasDebuff();
}

// The share of its HP by which the defender counts as weak.
float HpLimit(const CountedHit& hit) {
    // consumehp is a percentage, while GetHpRatio is compared as a fraction: 30 becomes 0.3.
    return hit.skill.Config().consumehp / 100;
}

void ChangeTarget(PVPSkillBase&, PVPEntity& caster, PVPDatas&) {
    caster.IsIgnoreAttackRange = true;
    caster.TargetData().SetMoveTargetId(0);
}

void RemoveAllyDebuff(PVPSkillBase&, PVPEntity& caster, PVPDatas& datas) {
    BuffUtil::RemoveRandomAllyDebuff(caster, datas);
}

void KeepBuffsOnDamage(PVPSkillBase& skill, PVPEntity& caster, PVPDatas&) {
    // While a skill is already kept here, a later one changes nothing, so the buff list and the
    // skill that gives the buffs come from the same cast.
    if (caster.SkillBuffOnDamage) return;
    caster.ListBuffOnDamage = skill.Config().buffArr;
    caster.SkillBuffOnDamage = KeepSkill(&skill);
}

void CastAnotherSkill(PVPSkillBase& skill, PVPEntity&, PVPDatas&) {
    skill.RunSubSkill();
}

void CastAnotherSkillByProbability(PVPSkillBase& skill, PVPEntity&, PVPDatas&) {
    UtilBattle::LogDebug("[DoDamage] _doForAtkCountTriggerAtCast ", skill.SkillConfigId);
    // A draw equal to the chance fails.
    if (PVPRndUtil::GetNumber() < skill.Config().probabilitySubSkill) skill.RunSubSkill();
}

// Compares HP points, not shares: a caster at 500 of 500 counts as weaker than a target at 600 of
// 6000. Equal HP does not count.
bool IsWeaker(PVPEntity& caster, PVPEntity& target) {
    return caster.Hp() < target.Hp();
}

// Null, and an error, without any.
const LaterAttackConfig* GetSecondAttackConfig(const PVPSkillBase& skill) {
    const ConfigSkillRenderItem* render = skill.GetRenderConfig();
    if (render && !render->LaterAttackConfigs.empty()) return &render->LaterAttackConfigs.front();
    Logger::LogError("技能" + ToText(skill.SkillConfigId) + "没有二段攻击表现配置");
    return nullptr;
}

void DoSecondAttack(PVPSkillBase& skill, PVPDatas& datas) {
    const LaterAttackConfig* config = GetSecondAttackConfig(skill);
    if (!config || !skill.SourceEntity) return;
    // Both values are needed: the first selects the targets and the second goes to the creation of
    // the bullets.
    if (skill.CDPointDataCount() < 2) return;
    PVPEntity& owner = *skill.SourceEntity;
    // Targets are chosen at the moment of the second attack, not when it was planned, and are put
    // in the skill's own list.
    PVPSkillMgr::SelectTargetsByCastSkill(skill.TargetList, skill.GetCDPointValue(0), owner, datas);
    for (const int id : skill.TargetList) {
        PVPBulletUtil::CreateBullet(owner, id, skill.GetCDPointValue(1), skill, ePVPBulletType::Attack,
                                    config->Bullet.Point, &config->Bullet, datas, 0)
            ->IsSecondAttack = true;
    }
    // Each effect is made once for the whole attack, not for each target, and is aimed at the
    // first one. Without a first target it is still created, but gets no target position.
    PVPEntity* first = skill.TargetList.empty() ? nullptr : datas.Get(skill.TargetList.front());
    for (const SkillFxConfig& fx : config->FxList) {
        PVPEntityEffect* effect = PVPEffects::GetEffectAttrFxConfig(fx);
        if (!effect) return;
        PVPEffects::CreateBattleEffect(effect, &owner, first, {}, &skill, skill.RenderFactor);
        if (first) effect->BaseData().TargetPosition = first->Position();
        effect->AttackerId = owner.ID();
    }
}

// Checks for the configuration at once, so nothing is scheduled without one, and leaves the attack
// itself to a timer of the caster.
void PlanSecondAttack(PVPSkillBase& skill, PVPEntity& caster, PVPDatas& datas) {
    const LaterAttackConfig* config = GetSecondAttackConfig(skill);
    if (!config) return;
    // The skill is kept alive by the closure, and the death count is copied now so that
    // IsBrokenOff can compare it with the caster's state when the timer fires. The caster and the
    // battle data are held by reference and have to outlive the timer.
    const auto attack = [kept = KeepSkill(&skill), &caster, deaths = caster.DeathCount,
                         &datas](const Value&) {
        if (!kept->IsBrokenOff(caster, deaths)) DoSecondAttack(*kept, datas);
    };
    BattleModel::Instance().RunFrameWithSelfTimer(UtilBattle::GetFrameByTime(config->delayTime), attack, {},
                                                  caster);
}

void KnockBack(CountedHit& hit) {
    const auto* bullet = Config::ConfigMgr::GetBulletConfig().GetItem(hit.bullet.ConfigId);
    // A knock of 0 means that the bullet does not push, and a defender immune to control is left
    // where it is.
    if (bullet && bullet->knock != 0 && !hit.defender.ImmumeControl()) {
        hit.defender.KnockData().SetKnockCfgID(bullet->knock, hit.attacker, hit.defender);
    }
}

void ClearBounce(PVPEntityBullet& bullet) {
    // Serves as the dodge function too and can be handed other bullets, which it ignores.
    auto* bounce = As<PVPEntityBulletBounce>(&bullet);
    if (!bounce) return;
    bounce->BounceEnd = true;
    bounce->BaseData().SetDisappear(bounce->Now());
}

// Sends the same bullet on to another foe after a hit, or ends it. With a BounceCount of 2 and
// foes A, B and C, the hit on A leads to B and leaves 1, the hit on B leads to C and leaves 0, and
// the hit on C ends the flight.
void CheckBounce(CountedHit& hit) {
    auto* bullet = As<PVPEntityBulletBounce>(&hit.bullet);
    if (!bullet) return;
    std::vector<int>& attacked = bullet->ListAttacked;
    attacked.push_back(hit.defender.ID());
    const PVPEntity* next = nullptr;
    if (bullet->BounceCount > 0) {
        --bullet->BounceCount;
        for (const PVPEntity* foe : PVPTargetMgr::GetFoes(hit.attacker, hit.datas)) {
            // The first foe that can be selected and was not attacked yet is taken, so the order
            // of GetFoes decides, not the distance.
            if (!PVPTargetMgr::IsCanBeSelectAsTarget(*foe) ||
                std::ranges::find(attacked, foe->ID()) != attacked.end())
                continue;
            // Noted when chosen, before the bullet arrives. The hit then adds the same id once
            // more, which does no harm because the list is only searched.
            attacked.push_back(foe->ID());
            next = foe;
            break;
        }
    }
    if (!next) return ClearBounce(*bullet);
    const Vec3 from = hit.defender.Position(), to = next->Position();
    // From here the bullet starts over at the defender it just hit. Position, target, flight time
    // and the marks for disappearing and exploding all have to be renewed, or it would carry the
    // end of its last flight into the next.
    bullet->PlaceAt(from, hit.datas);
    bullet->BaseData().TargetPosition = to;
    bullet->AttackData().DefenseId = next->ID();
    bullet->CalMoveFrame(UtilMath::Distance(from, to), 0);
    bullet->BaseData().SetAsNotDisapear();
    bullet->BulletData()->IsExplose = false;
    bullet->ResetTarget(from, to);
    UtilBattle::LogDebug("【bullet】 frame  ", hit.datas.Now(), " bounce ", bullet->ID(), " to ", next->ID());
}

void TurnSheep(CountedHit& hit) {
    const PVPSkillBase& skill = hit.skill;
    // All four values of the row go to InitSheepData, so a shorter row changes nobody.
    if (skill.CDPointDataCount() < 4) return;
    PVPEntity& defender = hit.defender;
    PVPComSheep& sheep = *defender.CheckAndAddComp<PVPComSheep>();
    sheep.SourceSkill = KeepSkill(&hit.skill);
    // The triggers are added before TurnSheep, so they are in place when the shape changes.
    defender.AddTrigger<TriggerChangeShape>();
    defender.AddTrigger<TriggerShapeChangeBack>();
    sheep.InitSheepData(skill.GetCDPointValue(0), skill.GetCDPointValue(1), skill.GetCDPointValue(2),
                        skill.GetCDPointValue(3), 1, defender);
    sheep.TurnSheep(defender);
}

void AddHitBuffs(CountedHit& hit) {
    hit.skill.CheckHitBuff(hit.attacker, hit.defender, hit.datas);
}

void AddBuffIfTargetHasDebuff(CountedHit& hit) {
    // The attacker is passed as the receiver as well: the debuff on the defender is the condition,
    // and the buff goes to the one who hit.
    if (HasDebuff(hit.defender)) hit.skill.CheckHitBuff(hit.attacker, hit.attacker, hit.datas);
}

void ResetDebuffDuration(CountedHit& hit) {
    if (ComBuff* buffs = hit.defender.GetBuff()) buffs->ResetDebuffDuration(hit.defender);
}

void ForceCrit(CountedHit& hit) {
    ++hit.attacker.ForceCritCount; // for this hit
}

void ForceCritIfTargetHasDebuff(CountedHit& hit) {
    if (HasDebuff(hit.defender)) ForceCrit(hit);
}

void HealWeakestAlly(CountedHit& hit) {
    hit.skill.AddHpToWeakestAllyByAtk(hit.attacker, hit.datas);
}

void AddBuffOrAddDamage(CountedHit& hit) {
    // A defender exactly at the limit still counts as weak here. The bonus is a multiple of the
    // damage: with atkCountSkill 2, a hit of 100 becomes 300. Above the limit the skill's buff is
    // given instead.
    if (hit.defender.GetHpRatio() <= HpLimit(hit)) {
        hit.damage += hit.damage * hit.skill.Config().atkCountSkill;
    } else {
        BuffMgr::AddBuffByCastTarget(hit.skill.SkillConfigId, hit.attacker, hit.defender, &hit.skill,
                                     hit.datas);
    }
}

void AddDamageToWeak(CountedHit& hit) {
    // A defender exactly at the limit does not count as weak here, unlike in AddBuffOrAddDamage.
    if (hit.defender.GetHpRatio() >= HpLimit(hit) || hit.skill.CDPointDataCount() < 2) return;
    // The second value is a percentage on top: 50 turns 100 damage into 150. The first value of
    // the same row selects who gets the buffs in AddBuffWhenKillEnemy.
    const float share = static_cast<float>(hit.skill.GetCDPointValue(1)) / 100;
    hit.damage += TruncToInt(share * static_cast<float>(hit.damage));
}

void AddBuffWhenKillEnemy(PVPSkillBase& skill, PVPEntity& attacker, const PVPEntity& defender,
                          PVPDatas& datas) {
    // Has to run after the damage was applied, since it asks whether the defender is dead.
    if (!defender.IsDead() || !skill.IsHasCDPointData()) return;
    const int filter = skill.GetCDPointValue(0);
    for (PVPEntity* target : PVPTargetMgr::Instance().GetTargets(attacker, filter, datas, false)) {
        for (const int id : skill.Config().buffArr)
            BuffMgr::AddBuff(id, attacker, *target, &skill, datas);
    }
}

// Not the same as leaving addBuffs null: a function here takes the place of the usual hit buffs,
// and this one gives none, so they are not added a second time.
void NoBuffs(PVPSkillBase&, PVPEntity&, const PVPEntity&, PVPDatas&) {} // they come with the damage

void AddDamageOnSameTarget(CountedHit& hit) {
    constexpr int kMost = 10;
    // Each hit in a row adds 4 percent, up to ten of them: 5 hits give a factor of about 1.2,
    // while 10 or 25 give about 1.4.
    const auto hits = static_cast<float>(std::min(hit.skill.SameTargetCount, kMost));
    hit.damage = TruncToInt((hits * 0.04f + 1) * static_cast<float>(hit.damage));
}

void KeepBuffByLockonTarget(PVPSkillBase& skill, PVPEntity& owner, PVPDatas& datas) {
    ComBuff* buffs = owner.GetBuff();
    if (!buffs) return;
    // With an AtkCountTrigger of 3, two hits in a row still clear the buff, and from the third on
    // it is looked after. In this kind atkCountSkill is passed on for the buff, not used as a
    // damage factor.
    if (skill.SameTargetCount < skill.AtkCountTrigger) {
        buffs->ClearLockonBuff(owner, datas);
    } else {
        buffs->CheckHasLocckBuff(skill.Config().atkCountSkill, owner, datas);
    }
}

void DecreaseActiveSkillCD(PVPSkillBase& skill, PVPEntity& attacker) {
    if (PVPSkillBase* active = attacker.ActiveSkill())
        active->DecreaseCD(static_cast<float>(skill.AtkCountTrigger) * 0.01f, attacker);
}

// Fields that a row leaves out stay null or false, which callers read as nothing to do. Designated
// initializers must follow the order in which AttackCountKind declares its fields.
constexpr AttackCountKind kAttackCountKinds[] = {
    {.type = eAttackCountTrigger::Knock, .atHit = KnockBack},
    {.type = eAttackCountTrigger::HitBuff, .atHit = AddHitBuffs, .addBuffs = NoBuffs},
    {.type = eAttackCountTrigger::CastAnotherSkill, .atCast = CastAnotherSkill, .hasSubSkill = true},
    {.type = eAttackCountTrigger::CastAnotherSkillWithCount, .hasSubSkill = true},
    {.type = eAttackCountTrigger::CastAnotherSkillByProbability,
     .atCast = CastAnotherSkillByProbability,
     .hasSubSkill = true},
    {.type = eAttackCountTrigger::CastAnotherSkillByDefHP, .isFollowed = IsWeaker, .hasSubSkill = true},
    {.type = eAttackCountTrigger::ChangeTargetConfigID, .atCast = ChangeTarget},
    {.type = eAttackCountTrigger::IncreaseDamageOnSameTarget,
     .atEveryHit = AddDamageOnSameTarget,
     .isDodgeCounted = true},
    {.type = eAttackCountTrigger::Bounce, .atHit = CheckBounce, .atDodge = ClearBounce},
    {.type = eAttackCountTrigger::KeepBuffByLockonTarget, .atSameTarget = KeepBuffByLockonTarget},
    {.type = eAttackCountTrigger::ForceCrit, .atHit = ForceCrit},
    {.type = eAttackCountTrigger::ForceCritIfTargetHasDebuff, .atHit = ForceCritIfTargetHasDebuff},
    {.type = eAttackCountTrigger::AddBuffOnDamage, .atCast = KeepBuffsOnDamage},
    {.type = eAttackCountTrigger::AddAllyBuffByHitTarget, .isAllyBuffAtHit = true},
    {.type = eAttackCountTrigger::SecondAttack, .atCast = PlanSecondAttack},
    {.type = eAttackCountTrigger::AddHpToWeakestAllyByAtk, .atHit = HealWeakestAlly},
    {.type = eAttackCountTrigger::RemoveRandomAllyDebuff, .atCast = RemoveAllyDebuff},
    {.type = eAttackCountTrigger::TurnSheep, .atHit = TurnSheep},
    {.type = eAttackCountTrigger::AddBuffOrAddDamage, .atHit = AddBuffOrAddDamage, .addBuffs = NoBuffs},
    {.type = eAttackCountTrigger::AddBuffWhenKillEnemy,
     .atHit = AddDamageToWeak,
     .addBuffs = AddBuffWhenKillEnemy},
    {.type = eAttackCountTrigger::DecreaseActiveSkillCDWhenKillEnemy, .atKill = DecreaseActiveSkillCD},
    {.type = eAttackCountTrigger::ResetDebuffDuration, .atHit = ResetDebuffDuration},
    {.type = eAttackCountTrigger::AddBuffIfTargetHasDebuff,
     .atEveryHit = AddBuffIfTargetHasDebuff,
     .addBuffs = NoBuffs},
};

} // namespace

const AttackCountKind& AttackCountKind::Of(eAttackCountTrigger type) {
    // Types without a row share this empty one, so callers get a valid reference and test the
    // single functions, not the result.
    static constexpr AttackCountKind kNone;
    const auto* kind = std::ranges::find(kAttackCountKinds, type, &AttackCountKind::type);
    return kind == std::end(kAttackCountKinds) ? kNone : *kind;
}

} // namespace Orvan
