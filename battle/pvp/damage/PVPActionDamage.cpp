/*
 * Settles what a bullet does when it strikes: it is marked exploded, its effect is shown, and each
 * target left in its hit list gets one Hit. Resolve takes a hit through fixed steps, from reach
 * and dodge over base damage, marks, crit and debuffs to guard and shield, and then to the loss of
 * hp with the healing, deaths and strikes back that follow. The amount is handed from step to step
 * as a whole number, while skill, buffs and the defender's AttackData are shared state that later
 * steps read. Amounts passed on to be noted are positive for healing and negative for losses.
 */
#include "battle/pvp/damage/PVPActionDamage.h"

#include <algorithm>
#include <cmath>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/damage/PVPBulletUtil.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/events/PVPNotices.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Trigger = eAttackCountTrigger;
using UtilBattle::LogDebug;

namespace {

// Rounds down at each use, so factors must not be merged or reordered lightly. Twice 1.5 on 5
// gives 7 and then 10, whereas 2.25 at once gives 11.
int Times(float factor, int damage) {
    return FloorToInt(factor * static_cast<float>(damage));
}

// A skill with a tip delay has its text shown later by the render control, with the delay turned
// into frames. Without a delay, or without a skill, the entity takes the tip itself.
void AddTip(PVPEntity& entity, int damage, eDamageTextType text, PVPSkillBase* skill) {
    if (skill && skill->DamageTipDelay > 0) {
        PVPRenderCtrl::Instance().ShowPVPDamgeText(UtilBattle::GetFrameByTime(skill->DamageTipDelay), entity,
                                                   text, damage, skill);
    } else {
        entity.AddDamageTip(entity.ID(), damage, text, skill, eTipType::Damage);
    }
}

// One hit while it is worked out. The steps stand in the order in which they happen: triggers, buffs and
// draws in them see what the earlier ones have done.
struct Hit {
    PVPEntity& attacker;
    PVPEntity& defender;
    PVPComAttack& attack; // the bullet's
    PVPEntityBullet& bullet;
    PVPSkillBase& skill;
    const Config::ConfigItemCfgSkill& row;
    const Config::ConfigItemCfgBullet& bulletRow;
    PVPDatas& datas;

    bool isCrit = false;
    eDamageTextType text = eDamageTextType::PVPNormal;

    void Resolve();
    bool IsReached();
    bool IsDodged();
    int GetBaseDamage();
    int AddMarks(int damage);
    void AddBuffsOnDamage();
    int AddCrit(int damage);
    int AddForDebuffs(int damage) const;
    bool IsGuarded(int damage);
    int AbsorbByShield(int damage);
    void HealAttacker();
    void HealDefender(int dealt);
    void CheckDeath(bool wasDead);
    void StrikeBack(int damage);
    void SuckBlood(int damage, bool isCritHit);
    void ShowDamage(int damage);
    void RunTriggers(int dealt);

    void Note(PVPEntity& target, int value, bool isFromSelf = false) const {
        PVPDamageUtil::Instance().Note(&attacker, &target, value, &skill, isFromSelf);
    }

    void Log(std::string_view step, int damage) const {
        if (!ConstPVP::LOGBattle) return;
        UtilBattle::Log(fmt::format("【damage】 {}frame {} {} {} {}", step, datas.Now(), attacker.ID(),
                                    defender.ID(), damage),
                        eLogType::PVP);
    }

    // A share of the value, by the skill's row.
    int PercentOf(float value) const { return TruncToInt(row.consumehp / 100 * value); }
};

bool Hit::IsReached() {
    // Lowered once for each target and ahead of the checks, so a hit that comes to nothing is
    // counted off as well.
    --skill.BulletCount;
    if (defender.IsDead()) {
        LogDebug("[DoDamage] origIsDead", true);
        // A target that died before the hit is treated like a dodge by the attack count trigger.
        // The two refusals below leave that trigger alone.
        skill.DoForAtkCountTriggerAtDodge(bullet);
        return false;
    }
    if (defender.IsNotSelectable()) {
        LogDebug("[DoDamage] IsNotSelectable");
        return false;
    }
    if (!defender.IsHurtable()) {
        defender.AddTip(eTipType::InvinsibleText);
        LogDebug("[DoDamage] InvinsibleText");
        return false;
    }
    return true;
}

bool Hit::IsDodged() {
    // The dodge is worked out even for an attacker or skill that ignores it, and is overruled
    // further down.
    bool isDodge = PRandom::CalcPVPDodge(attacker, defender);
    LogDebug("[DoDamage] CalcPVPDodge ", isDodge);
    if (skill.IsTriggered(Trigger::BeAttackedAddHpByLostHp)) {
        LogDebug("[DoDamage] CheckBeAttackedAddHpByLostHp");
        // Stands before the verdict, so the attacker is healed by a dodged hit, too. With
        // consumehp 20, 1000 hp at most and 400 left, it gets 20% of the missing 600, which is
        // 120.
        Note(attacker, PercentOf(static_cast<float>(attacker.MaxHp() - attacker.Hp())));
    }
    if (attacker.IsIgnoreDodge() || skill.IsIgnoreDodge()) isDodge = false;
    LogDebug("[DoDamage] IsIgnoreDodge ", isDodge);
    skill.MarkSameTarget(defender, isDodge);
    LogDebug("[DoDamage] MarkSameTarget ", isDodge);
    PVPComAttack& taken = defender.AttackData();
    // Written for dodged hits as well, so the defender's data names the last attacker who reached
    // it, not the last one who hurt it.
    taken.IsNormalSkill = skill.IsNormalSkill();
    taken.IsProbabilitySkill = skill.IsProbabilitySkill();
    taken.AttackId = attacker.ID();
    if (!isDodge) return false;
    LogDebug("[DoDamage] is_dodge end ", isDodge);
    AddTip(defender, 0, eDamageTextType::Dodge, &skill);
    skill.DoForAtkCountTriggerAtDodge(bullet);
    return true;
}

int Hit::GetBaseDamage() {
    const Trigger type = skill.AtkCountTriggerType;
    // A negative ExtraAtk counts as 0 and cannot weaken the attack.
    int atk = attacker.PhysicalAttack() + std::max(bullet.ExtraAtk, 0);
    if (type == Trigger::AddAtkByCurHp) {
        // AtkCountTrigger is a share in ten-thousandths here: 500 with 2000 hp left adds 100 to
        // the attack.
        atk +=
            TruncToInt(static_cast<float>(skill.AtkCountTrigger) / 10000 * static_cast<float>(attacker.Hp()));
    }
    const bool isReal = skill.IsTriggered(Trigger::DoRealDamage);
    // The mark is added and the ally buffs are checked before the damage is worked out, so that
    // the formula meets the new state. Moving these below it would put their effect off to a later
    // hit.
    if (type == Trigger::AddDamageMark) ++defender.DamageMark;
    skill.CheckAddAllyBuffByHitTarget(attacker, datas);
    const int damage = PVPDamageUtil::Damage(skill.GetDamageType(), atk, attacker, defender, isReal);
    return PVPActionDamage::AlterDamageBySkill(attack.SkillId, damage);
}

int Hit::AddMarks(int damage) {
    if (skill.AtkCountTriggerType == Trigger::IgniteDamageMark) {
        // Uses no more marks than the trigger asks for and adds an extra share when that number is
        // reached. With a trigger of 5, consumehp 10 and deducthp 50, seven marks count as five:
        // 0.5 + 0.5 = 1, so 200 becomes 400. The two surplus marks are cleared with the rest.
        const int marks = std::min(skill.AtkCountTrigger, defender.DamageMark);
        float factor = row.consumehp * static_cast<float>(marks) / 100;
        if (marks >= skill.AtkCountTrigger) factor += static_cast<float>(row.deducthp) / 100;
        damage += Times(factor, damage);
        defender.DamageMark = 0;
        defender.OnIgniteMark(&skill);
    }
    damage = Times(bullet.GetDamageRatio(bulletRow), damage);
    if (skill.DamageFormula == eDamageFormula::IncreaseHpByHpPercent) {
        // The less hp the attacker has left, the harder it hits. A damage of 1000 becomes 10 at
        // full hp, 826 at half and 1097 close to 0.
        const double ratio = Clamp01(attacker.GetHpRatio());
        damage = Times(static_cast<float>(1.01 - ratio * ratio) / 0.92f, damage);
    } else if (skill.DamageFormula == eDamageFormula::AddDamageMark) {
        defender.SetAddDamageMark(skill.GetSkillDamageFactor());
    }
    if (defender.AddDamageMark() > 0) {
        constexpr int kMostLevels = 20;
        // The level rises before it is used, so the first marked hit counts as level 1. It goes on
        // growing past 20, and only the copy used for the power is capped.
        defender.SetAddDamageMarkLevel(defender.AddDamageMarkLevel() + 1);
        const int level = std::min(defender.AddDamageMarkLevel(), kMostLevels);
        // The power doubles with every four levels and ends at 32. At level 4 it is 2, so a mark
        // of 0.5 adds 0.5 * 1000 * 2 / 10 = 100 to a damage of 1000.
        const auto power =
            static_cast<float>(std::exp2(level * 0.25)); // rounded at once: see the damage formula
        damage += RoundEvenToInt(defender.AddDamageMark() * static_cast<float>(damage) * power / 10);
    }
    return damage;
}

void Hit::AddBuffsOnDamage() {
    if (!defender.ListBuffOnDamage) return;
    // Drawn before the source skill is looked at, so a number is used up even when there is none.
    // Changing this order would shift the later draws.
    const int drawn = PVPRndUtil::GetDamageNumber();
    const PVPSkillRef source = defender.SkillBuffOnDamage;
    // A number equal to the probability still succeeds: 30 lets numbers up to 30 through.
    if (!source || ComPVPSkills::GetSkillProbability(defender, *source) < drawn) return;
    for (const int id : source->Config().buffArr)
        BuffMgr::AddBuff(id, attacker, defender, nullptr, datas);
}

// A forced crit replaces the draw and is used up even when the hit has no damage. The crit factor
// is applied only to a positive damage.
int Hit::AddCrit(int damage) {
    if (attacker.ForceCritCount >= 1) {
        --attacker.ForceCritCount;
        isCrit = true;
    } else {
        isCrit = PRandom::CalcPVPCrit(attacker, defender);
    }
    // The defender is told of a crit only if there was damage, while isCrit keeps the bare result.
    // A crit factor of 0 or less still leaves this flag set, but changes neither amount nor text.
    defender.AttackData().IsCritical = isCrit && damage > 0;
    if (!isCrit || damage <= 0 || attack.CritFactor <= 0) return damage;
    text = skill.IsNormalSkill()        ? eDamageTextType::PVPCrit
           : skill.IsProbabilitySkill() ? eDamageTextType::PVPProbabilityCrit
                                        : eDamageTextType::PVPSkillCrit;
    damage = Times(attack.CritFactor, damage);
    Log("CritFactor ", damage);
    return damage;
}

// Each rise builds on the rounded result of the one before. With rates of 0.2, 0.1 and 0.05 and
// two debuffs, 100 grows to 120, then 132, then by 1 + 0.05 * 2 to 145. The last rate needs no
// test for debuffs, because a count of 0 makes its factor 1.
int Hit::AddForDebuffs(int damage) const {
    const ComBuff* buffs = defender.GetBuff();
    if (damage <= 0 || !buffs) return damage;
    if (row.DebuffDamageIncreaseRate > 0 && buffs->HasDebuffHP()) {
        damage += Times(row.DebuffDamageIncreaseRate, damage);
        Log("DebuffDamageIncreaseRate ", damage);
    }
    if (attacker.DebuffDamageRate() > 0 && buffs->HasDebuff()) {
        damage = Times(attacker.DebuffDamageRate() + 1, damage);
        Log("DebuffDamageRate ", damage);
    }
    if (const float rate = attacker.DebuffDamageRateWithCheckCount(); rate > 0) {
        damage = Times(rate * static_cast<float>(buffs->GetDebuffCount()) + 1, damage);
        Log("DebuffDamageRateWithCheckCount ", damage);
    }
    return damage;
}

// Wards off only hits that are too big, and those entirely. With an OverloadShield of 0.25 and
// 1000 hp at most, 250 goes through and 251 is stopped. Resolve then ends, so neither hp loss nor
// strike back follows.
bool Hit::IsGuarded(int damage) {
    const float shield = defender.OverloadShield();
    if (shield <= 0 || shield * static_cast<float>(defender.MaxHp()) >= static_cast<float>(damage))
        return false;
    AddTip(defender, 0, eDamageTextType::Guard, &skill);
    defender.SetOverloadShieldCount(defender.OverloadShieldCount() + 1);
    return true;
}

// Returns what the shield leaves over: a shield of 80 against 200 absorbs 80 and lets 120 through.
// The absorbed part gets its own text and is noted here, because only the rest goes on to
// OnGotBulletHit.
int Hit::AbsorbByShield(int damage) {
    const int shield = defender.DamageShield();
    if (damage < 1 || shield < 1) return damage;
    const int absorbed = std::min(shield, damage);
    AddTip(defender, absorbed, eDamageTextType::PVPNormal, &skill);
    defender.AddDamageShield(static_cast<float>(-damage));
    PVPDamageUtil::Instance().NoteGotDamage(&defender, -absorbed);
    return damage - absorbed;
}

void Hit::HealAttacker() {
    if (!skill.IsAddHp || !skill.IsTriggerAtkCount()) return;
    if (skill.AtkCountTriggerType == Trigger::AttackAddHpByHP) {
        LogDebug("[DoDamage] AttackAddHpByHP");
        // Cleared as the heal is given, so a skill that hits several targets heals its attacker
        // once and not again until the flag is set anew.
        skill.IsAddHp = false;
        Note(attacker, PercentOf(static_cast<float>(attacker.MaxHp())));
    } else if (skill.AtkCountTriggerType == Trigger::AttackAddHpByAtkValue) {
        LogDebug("[DoDamage] AttackAddHpByAtkValue");
        skill.IsAddHp = false;
        Note(attacker, PercentOf(static_cast<float>(attacker.PhysicalAttack())));
    }
}

void Hit::HealDefender(int dealt) {
    if (dealt <= 0 || defender.Hp() <= 0) return;
    // One heal excludes the other. A defender that heals when attacked comes first, and only
    // without such a heal can the skill return a share of the dealt damage to the attacker.
    if (const int heal = defender.HealByAttacked(); heal >= 1) {
        LogDebug("[DoDamage] healByBeAttack");
        Note(defender, heal);
    } else if (skill.IsTriggered(Trigger::AddHpByDamage)) {
        LogDebug("[DoDamage] AddHpByDamage");
        Note(attacker, PercentOf(static_cast<float>(dealt)));
    }
}

// Gives a beaten defender its ways out in turn: first the deadly hit skill, then, for a role, a
// revival. The hp is asked again in between, so the die skill is cast only when both have failed.
// A death in this hit is credited to the attacker and ends the step before bombs are dealt with.
void Hit::CheckDeath(bool wasDead) {
    if (defender.Hp() < 1) {
        PVPSkillMgr::CastDeadlyHitSkill(defender, datas);
        auto* role = AsKind<PVPEntityRole>(&defender);
        if (defender.Hp() < 1 && !(role && role->TryRevive())) PVPSkillMgr::CastDieSkill(defender, datas);
    }
    if (!wasDead && defender.IsDead()) return PVPEffects::AddKill(attacker, defender);
    if (bulletRow.bomb.empty()) return;
    ComHitBomb* bombs = defender.CheckAndAddComp<ComHitBomb>();
    defender.AddTrigger<TriggerGotHit>();
    bombs->Attack = &attacker; // this hit counts for the first bomb, too
    bombs->TryAddHitBomb(attacker, defender, skill, bulletRow.bomb);
}

void Hit::StrikeBack(int damage) {
    const auto strike = [&](float rate, int value) {
        // The amount is made negative, as AntiAttack expects a loss: a rate of 0.5 on 151 gives
        // -75.
        PVPActionDamage::AntiAttack(-TruncToInt(rate * static_cast<float>(value)), attacker, &skill);
    };
    // The rebound follows the damage of the hit, the strike back below the defender's own attack.
    // Both come after the death check, so a defender that has just fallen still answers.
    if (defender.Rebound() > 0) strike(defender.Rebound(), damage);
    if (damage <= 0 || defender.AntiAttackRate() <= 0) return;
    const int drawn = PVPRndUtil::GetDamageNumber();
    // Here an equal number fails: a probability of 30 needs a number below 30. It is drawn only if
    // the defender has a rate to strike back with.
    if (defender.AntiAttackProbability() > static_cast<float>(drawn)) {
        strike(defender.AntiAttackRate(), defender.PhysicalAttack());
    }
}

// The plain and the crit share are added up. The crit share is limited to a quarter of the
// attacker's full hp: a rate of 0.5 on 1000 damage would give 500, but with 1200 hp at most it
// gives 300.
void Hit::SuckBlood(int damage, bool isCritHit) {
    if (damage <= 0) return;
    const auto amount = static_cast<float>(damage);
    if (const float rate = attacker.SuckBloodRate(); rate > 0) {
        LogDebug("[DoDamage] SuckBloodRate");
        Note(attacker, TruncToInt(rate * amount), true);
    }
    if (const float rate = attacker.SuckBloodRateCrit(); isCritHit && rate > 0) {
        LogDebug("[DoDamage] SuckBloodRateCrit");
        const float most = static_cast<float>(attacker.MaxHp()) * 0.25f;
        Note(attacker, TruncToInt(std::min(std::trunc(rate * amount), most)), true);
    }
}

void Hit::ShowDamage(int damage) {
    if (damage == 0 || !PVPController::IsRender) return;
    const int count = attack.SplitDamageCount;
    if (count < 2) return AddTip(defender, damage, text, &skill);
    constexpr int kInterval = 10;
    const int part = damage / count;
    for (int i = 1; i <= count; ++i) {
        // The last part takes what the division left over, so the parts add up to the whole. A
        // damage of 100 in three parts shows 33, 33 and 34 after 10, 20 and 30 frames.
        const int shown = i == count ? damage - part * (count - 1) : part;
        PVPRenderCtrl::Instance().ShowPVPDamgeText(kInterval * i, defender, text, shown, nullptr);
    }
}

void Hit::RunTriggers(int dealt) {
    // A hit that the shield took in full does not count as being hurt, though the triggers further
    // down run for it as well.
    if (dealt > 0) {
        defender.QueueTrigger<PassiveHurtTrigger>();
        if (defender.Side() == eBattleSide::Attack) {
            PVPNotices::ToView(ConstView::OnPVPRoleGetDamage, defender.ID(), defender.ConfigId);
        }
    }
    if (defender.IsDead()) {
        for (const auto& [id, hero] : datas.Opponents(defender))
            hero->QueueTrigger<PassiveEnemyDeadTrigger>();
    }
    skill.DoForAtkCountTriggerAtDamageEnd(attacker, defender);
    skill.DoAddBuff(attacker, defender, false, datas);
    // Must come before the call below, which is not told the bullet and has to find its index in
    // the skill.
    skill.SetTriggerEffectIndex(eTriggerTimeType::Damage, bullet.Index);
    skill.RunTriggerEffect(eTriggerTimeType::Damage, defender, datas);
    if (ComBuff* buffs = defender.GetBuff()) buffs->OnTrigger(eTriggerTimeType::Damage, datas);
}

void Hit::Resolve() {
    // Reach is asked first, so no dodge is worked out against a target that cannot be hit.
    if (!IsReached() || IsDodged()) return;
    PVPController& controller = PVPController::Instance();
    PVPRenderCtrl::Instance().TryAddHalfPauseMaskOnDamage(&skill, attacker, defender.ID(), datas);

    int damage = GetBaseDamage();
    PVPBulletUtil::CheckBulletSpecialEffect(attacker, defender, bulletRow, skill, datas);
    damage = AddMarks(damage);
    AddBuffsOnDamage();
    damage = skill.DoForAtkCountTriggerAtDamage(attacker, defender, bullet, damage, datas);
    const bool isHit = damage > 0;
    damage = AddCrit(damage);
    // Taken after the buffs and triggers above, which may have killed the defender already, so
    // that CheckDeath credits only a death that comes after this point.
    const bool wasDead = defender.IsDead();
    if (ComHitBomb* bombs = defender.GetComp<ComHitBomb>()) bombs->Attack = &attacker;
    attacker.CheckHitTargetLogic(defender, bullet.SouceSkill);
    damage = AddForDebuffs(damage);
    // Energy raises the damage evenly: a rate of 0.01 with 50 energy multiplies it by 1.5.
    damage = Times(row.skillEnergyDamagePercent * attacker.SkillEnergy() + 1, damage);
    damage = PVPDamageUtil::GetDamageAfterShareDamage(attacker, defender, damage, &skill);
    Log("", damage);
    if (IsGuarded(damage)) return;

    defender.AttackData().Damage = damage; // trigger effects may change it
    skill.RunTriggerEffect(eTriggerTimeType::DamageCalc, defender, datas);
    damage = defender.AttackData().Damage;
    // From here on two amounts are in use. Hp, healing by damage, the shown text and the hurt
    // trigger go by what passed the shield, while strike back and blood sucking go by the full
    // damage.
    const int dealt = AbsorbByShield(damage);
    defender.OnGotBulletHit(attacker, -dealt, &skill);
    HealAttacker();
    HealDefender(dealt);
    LogDebug("[DoDamage] defenseItem ", defender.Hp(), " defenseItem id ", defender.ID());
    CheckDeath(wasDead);
    StrikeBack(damage);
    SuckBlood(damage, isCrit && isHit);
    // The attacker may have fallen to the strike back. If both are down, only its own fall is
    // reported.
    if (attacker.Hp() < 1) {
        controller.CheckIsLastDead(defender, attacker);
    } else if (defender.Hp() < 1) {
        controller.CheckIsLastDead(attacker, defender);
    }
    PVPEffects::CreateHit(&skill, attacker, defender, attack);
    ShowDamage(dealt);
    RunTriggers(dealt);
}

} // namespace

bool PVPActionDamage::Run(PVPEntityBullet& bullet, PVPDatas& datas) {
    OnStartDamage(bullet, datas);
    OnDamage(bullet, datas);
    return true;
}

void PVPActionDamage::OnStartDamage(PVPEntityBullet& bullet, PVPDatas&) {
    bullet.BulletData()->IsExplose = true;
}

void PVPActionDamage::OnDamage(PVPEntityBullet& bullet, PVPDatas& datas) {
    const PVPSkillRef skill = bullet.SouceSkill;
    if (!skill) return;
    if (skill->SkillTriggerType == eSkillTriggerType::Active && bullet.Side() == eBattleSide::Attack) {
        PVPEffects::PlayCamShake(skill->CamShakeIdForHit, skill->CamShakeDelayForHit);
    }
    PVPComAttack& attack = bullet.AttackData();
    PVPEntity* attacker = datas.Get(attack.AttackId);
    if (!attacker) return;
    // Stands before the look at the hit list, so a bullet that hits nobody still explodes visibly.
    PVPEffects::CreateExplodeEffect(bullet, bullet.BaseData().TargetPosition, attack.BulletId, skill.get());

    const auto& targets = attack.GetDamageList();
    if (targets.empty()) return;
    // Goes by index, reads the size anew each time and holds a reference of its own to the target,
    // so a list that changes during a hit breaks neither the loop nor the target in use. Empty
    // places are skipped.
    for (std::size_t i = 0; i < targets.size(); ++i) {
        const Ref<AttributeBase> target = targets[i];
        if (!target) continue;
        LogDebug("[CheckHitTargetLogic] ", target->ID());
        DoDamage(*attacker, static_cast<PVPEntity&>(*target), attack, bullet, datas);
    }
    // Random buffs are given once for the whole list, after the hits. A skill of the HitRandomBuff
    // kind has to reach its attack count first.
    if (skill->AtkCountTriggerType != Trigger::HitRandomBuff || skill->IsTriggerAtkCount()) {
        BuffMgr::AddRndBuffByCastTarget(attack.SkillId, *attacker, targets, skill.get(), datas);
    }
}

void PVPActionDamage::DoDamage(PVPEntity& attacker, PVPEntity& defender, PVPComAttack& attack,
                               PVPEntityBullet& bullet, PVPDatas& datas) {
    // Stands in for a missing row, since Hit holds a reference and needs something to refer to.
    // The local skill reference keeps the skill alive for the same reason. The bullet must have a
    // skill, which OnDamage has checked.
    static const Config::ConfigItemCfgBullet none;
    const PVPSkillRef skill = bullet.SouceSkill;
    const auto* bulletRow = Config::ConfigMgr::GetBulletConfig().GetItem(bullet.ConfigId);
    Hit{attacker, defender, attack, bullet, *skill, skill->Config(), bulletRow ? *bulletRow : none, datas}
        .Resolve();
}

void PVPActionDamage::AntiAttack(int damage, PVPEntity& attacker, PVPSkillBase* skill) {
    // The text shows the bare amount, whereas the negative value goes to Note. The attacker is
    // named as both source and target of this loss.
    AddTip(attacker, std::abs(damage), eDamageTextType::PVPNormal, skill);
    LogDebug("[DoDamage] AntiAttack");
    PVPDamageUtil::Instance().Note(&attacker, &attacker, damage, skill, false);
}

int PVPActionDamage::AlterDamageBySkill(int skillId, int damage) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    // Only the first factor of the row counts. Without a row or without factors the damage stays
    // as it is.
    return row && !row->skillDamage.empty() ? Times(row->skillDamage.front(), damage) : damage;
}

} // namespace Orvan
