/*
 * Works out what a hit costs in a PVP battle, takes it from the target and keeps sums per hero.
 * Damage reckons a hit from attack, defence and camps and leaves HP alone; FixedDamageByDef and
 * GetDamageAfterShareDamage adjust a figure, and the latter also hurts the sharer at once.
 * AddDamageToEntity turns damage into a negative HP value for Note, which changes the HP first and
 * then adds to the sums. Those live in the one shared instance and grow until Reset.
 */
#include "battle/pvp/damage/PVPDamageUtil.h"

#include <algorithm>
#include <cmath>

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/kinds/HeroBuffs.h"
#include "core/log/Logger.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// Damage that a clone deals or takes counts for the hero it was made from.
PVPEntity& Counted(PVPEntity& en) {
    // Climbs from parent to parent, so a clone of a clone still counts for the hero at the root.
    // The chain must not lead back to itself, or the recursion would not end.
    const auto* clone = en.GetComp<PVPComClone>();
    return clone && clone->CloneParent ? Counted(*clone->CloneParent) : en;
}

void Add(PVPDamageUtil::Sums& attacks, PVPDamageUtil::Sums& defenses, const PVPEntity& en, int value) {
    if (en.ConfigId == 0) return;
    int& sum = (en.Side() == eBattleSide::Attack ? attacks : defenses)[en.ConfigId];
    // Added as unsigned because signed overflow is undefined: one more than 2147483647 wraps to a
    // negative sum instead.
    sum = static_cast<int>(static_cast<unsigned>(sum) + static_cast<unsigned>(value));
}

float GetRestraintRate(const PVPEntity& attacker, const PVPEntity& defender) {
    const auto* row = Config::ConfigMgr::GetCConfigCfgRestraint().GetItem(attacker.GetCamp());
    // Camps count from 1 and the row's columns from 0, so a defender of camp 3 reads
    // damageRate[2]. Camp 0 gives -1, which becomes a huge index, fails the size check and ends at
    // the neutral rate 1.
    const auto camp = static_cast<std::size_t>(defender.GetCamp() - 1);
    if (row && camp < row->damageRate.size()) return row->damageRate[camp];
    Logger::LogError("error restraint " + ToText(attacker.GetCamp()) + " " + ToText(defender.GetCamp()));
    return 1;
}

} // namespace

PVPDamageUtil& PVPDamageUtil::Instance() {
    static PVPDamageUtil instance;
    return instance;
}

void PVPDamageUtil::Reset() {
    // A sum that is added to the class must be listed here too, or it would carry over into the
    // next battle.
    for (Sums* sums : {&mAttacksDamageDic, &mDefensesDamageDic, &_healAttackDic, &_healDefensesDic,
                       &mAttacksSumGotDamageDic, &mDefensesSumGotDamageDic}) {
        sums->Clear();
    }
}

void PVPDamageUtil::Note(PVPEntity* atk, PVPEntity* def, int value, ISkillAdpator* skill, bool isFromSelf) {
    if (def) {
        UtilBattle::LogDebug("[DoDamage] Note old ", def->Hp(), " ", def->ID());
        def->AddHp(value, skill, isFromSelf);
        UtilBattle::LogDebug("[DoDamage] Note ", def->Hp(), " ", def->ID());
    }
    // A healer gets the credit only for its own side; with no healer, or one of the other side,
    // the healed entity gets it.
    if (value > 0 && def) NoteHeal(atk && atk->Side() == def->Side() ? *atk : *def, value);
    // A value of 0 has gone through AddHp by now but enters no sum and queues no trigger.
    if (value >= 0) return;
    if (def) def->QueueTrigger<PassiveGetAttackTrigger>();
    NoteDamage(atk, value);
    NoteGotDamage(def, value);
}

void PVPDamageUtil::NoteHeal(PVPEntity& en, int value) {
    Add(_healAttackDic, _healDefensesDic, Counted(en), value);
}

void PVPDamageUtil::NoteDamage(PVPEntity* en, int value) {
    if (!en) return Logger::LogError("记录的攻击者为空的!");
    PVPEntity& hero = Counted(*en);
    // This gets the loss as a negative number, while the sums below store it as a positive one.
    PVPRenderCtrl::Instance().AddHalfPauseDamage(hero, value);
    Add(mAttacksDamageDic, mDefensesDamageDic, hero, -value);
}

void PVPDamageUtil::NoteGotDamage(PVPEntity* en, int value) {
    if (!en) return Logger::LogError("记录的受击者为空的!");
    Add(mAttacksSumGotDamageDic, mDefensesSumGotDamageDic, Counted(*en), -value);
}

int PVPDamageUtil::GetTotalDamage(eBattleSide side) const {
    unsigned total = 0;
    for (const auto& [id, damage] : side == eBattleSide::Attack ? mAttacksDamageDic : mDefensesDamageDic)
        total += static_cast<unsigned>(damage);
    return static_cast<int>(total);
}

PVPDamageUtil::Sums PVPDamageUtil::GetDamageList() const {
    Sums all = mDefensesDamageDic;
    // Sums of a shared id are not added up: 300 from the defence and 500 from the attack side give
    // 500.
    for (const auto& [id, damage] : mAttacksDamageDic)
        all.Set(id, damage);
    return all;
}

void PVPDamageUtil::AddDamageToEntity(PVPEntity& attacker, PVPEntity& defender, int damage, bool isShowUI,
                                      ISkillAdpator* skill, bool isFromSelf) {
    // Only real losses are stopped here. Heals, which come as negative damage, still reach an
    // entity that can't be hurt.
    if (damage > 0 && !defender.IsHurtable()) return;
    UtilBattle::LogDebug("[DoDamage] AddDamageToEntity");
    Instance().Note(&attacker, &defender, -damage, skill, isFromSelf);
    if (damage <= 0 || !isShowUI) return;
    defender.AddDamageTip(defender.ID(), damage, eDamageTextType::PVPNormal, skill,
                          defender.AttackData().IsFromBuff ? eTipType::Buff : eTipType::Damage);
}

int PVPDamageUtil::GetDamageByAtkAndDef(int defense, int atk, float penetration, float unHurt,
                                        bool isRealDamage, float changeRatio) {
    // A negative base with a broken exponent would make pow return NaN, so defence starts at 0.
    // Real damage ignores defence and unHurt, yet changeRatio and penetration still count.
    if (isRealDamage || defense < 0) defense = 0;
    if (isRealDamage) unHurt = 0;
    // Of floats, and rounded to one at once, so that all machines agree.
    const auto power =
        static_cast<float>(std::pow(static_cast<double>(defense), static_cast<double>(0.2747f)));
    // The cap of 0.8 holds for the defence part alone; changeRatio comes on top and can lift the
    // whole to 1 or press it down to 0.
    const float reduction = Clamp01(std::clamp(changeRatio, -1.0f, 1.0f) + std::min(power * 0.0458f, 0.8f));
    const float pen = std::max((penetration - unHurt) * 0.0001f + 1, 0.0f);
    // Even a full reduction or an attack of 0 leaves 1 point here, before the camp rate is
    // applied.
    return FloorToInt(std::max((1 - reduction) * static_cast<float>(atk) * pen, 1.0f));
}

int PVPDamageUtil::Damage(eAttackDamageType type, int atk, PVPEntity& attacker, PVPEntity& defender,
                          bool isRealDamage) {
    if (attacker.Is(EntityKind::PVPArtifactSkill)) return GetArtifactSkillDamage(attacker);
    if (type == eAttackDamageType{}) { // a sub skill has no owner whose type it could have
        if (const auto* hero = AsKind<PVPEntityRole>(attacker.Source)) type = hero->DamageType;
    }
    // While the defender has a damage shield, the hit is reckoned as real damage.
    const bool isReal = isRealDamage || defender.DamageShield() > 0;
    const float rate = GetRestraintRate(attacker, defender);
    const auto hit = [&](int defense, int ratio) {
        return GetDamageByAtkAndDef(defense, atk, attacker.Penetration(), defender.UnHurt(), isReal,
                                    static_cast<float>(defender.GetBasicAddBuffData(ratio)));
    };
    const auto physical = [&] {
        return hit(defender.PhysicalDefense(), eAttribute::PhysicalDefenseChangeRatio);
    };
    const auto magic = [&] { return hit(defender.MagicDefense(), eAttribute::MagicDefenseChangeRatio); };
    int base = 0;
    switch (type) {
    case eAttackDamageType::PhysicalAttack:
        base = physical();
        break;
    case eAttackDamageType::MagicAttack:
        base = magic();
        break;
    case eAttackDamageType::PhyCombineMag:
        // Each half uses the whole attack, so 1000 against no reduction makes 2000, not 1000.
        base = physical() + magic();
        break;
    default:
        // The base stays 0, so a type without a case costs nothing.
        Logger::LogError("错误的伤害类型" + ToText(static_cast<int>(type)));
    }
    return FloorToInt(rate * static_cast<float>(base));
}

int PVPDamageUtil::GetArtifactSkillDamage(PVPEntity& attacker) {
    // Attack, defence and camp rate play no part for artifacts; their skill and refine level
    // decide alone.
    const PVPSkillBase* skill = attacker.SkillData()->GetFirstSkill(eSkillTriggerType::ArtifactSkill);
    return skill ? GetArtifactSkillDamage(skill->SkillConfigId, attacker) : 0;
}

int PVPDamageUtil::GetArtifactSkillDamage(int skillId, const PVPEntity& entity) {
    const auto* row = Config::ConfigMgr::GetSkillConfig().GetItem(skillId);
    // Kept at 0 or above, as pow gives NaN for a negative base with a broken exponent.
    const int level = std::max(TruncToInt(entity.GetBasicAddBuffData(eAttribute::RefineLevel)), 0);
    const auto power = static_cast<float>(
        std::pow(static_cast<double>(level), static_cast<double>(Const::SKILL_ARTIFACT_RATE_PVP_B)));
    const float fixed = row ? static_cast<float>(row->realDamage) : 0;
    return RoundEvenToInt(power * Const::SKILL_ARTIFACT_RATE_PVP_A + fixed);
}

// Hurts the sharer right away but only returns the defender's part, which the caller still has to
// apply. Of 1000 damage at a rate of 0.25 the sharer is charged 250, adjusted for its own career
// and vulnerability, and 750 is returned.
int PVPDamageUtil::GetDamageAfterShareDamage(PVPEntity& attacker, PVPEntity& defender, int damage,
                                             ISkillAdpator* skill) {
    auto* sharer = static_cast<PVPEntity*>(BuffShareDamage::Current(defender.Side()));
    // Heals are not shared, and neither the defender itself nor a dead sharer takes a part.
    const bool isShared = damage > 0 && sharer && sharer != &defender && !sharer->IsDead();
    if (!isShared) return FixedDamageByDef(attacker, defender, damage);
    // Without the limit a rate of 1.2 would leave -200 of 1000, and negative damage heals.
    const float rate = std::min(sharer->ShareDamageRate(), 1.0f); // of several buffs
    const int share = TruncToInt(rate * static_cast<float>(damage));
    AddDamageToEntity(attacker, *sharer, FixedDamageByDef(attacker, *sharer, share), true, skill, false);
    return damage - share;
}

// A damage of 1000 with vulnerability 1.5 and a career rate of 0.25 becomes 1000 * 1.5 * 1.25 =
// 1875. Zero and heals pass unchanged.
int PVPDamageUtil::FixedDamageByDef(const PVPEntity& attacker, const PVPEntity& defender, int damage) {
    if (damage <= 0) return damage;
    auto value = static_cast<float>(damage);
    // Vulnerability is a whole factor, where 0 means none; the career rate below is an extra on
    // top of 1.
    if (defender.Vulnerability() > 0) value *= defender.Vulnerability();
    float rate = 0;
    switch (defender.Career()) {
    case eCareer::Fire:
        rate = attacker.CareerFireDamageRate();
        break;
    case eCareer::Earth:
        rate = attacker.CareerEarthDamageRate();
        break;
    case eCareer::Wind:
        rate = attacker.CareerWindDamageRate();
        break;
    case eCareer::Water:
        rate = attacker.CareerWaterDamageRate();
        break;
    }
    return TruncToInt(rate > 0 ? value * (rate + 1) : value);
}

} // namespace Orvan
