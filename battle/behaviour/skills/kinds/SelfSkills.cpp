/*
 * Skills that act on entities directly, without a bullet: buffs, raising, hiding, devouring,
 * linking and self-destruction. SkillBuff stores target ids in SelectTarget, and Cast turns them
 * back into entities; the skills built on it run its steps and add their own. The devouring skills
 * accept any selection and search around the caster only during the cast. Visibility and
 * hurtability are changed on the caster itself, so they depend on the matching later call to
 * restore them.
 */
#include "battle/behaviour/skills/kinds/SelfSkills.h"

#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillBuff)
ORVAN_DEFINE(SkillResurrection)
ORVAN_DEFINE(SkillMonsterBreathing)
ORVAN_DEFINE(SkillDevour)
ORVAN_DEFINE(SkillSacrifice)
ORVAN_DEFINE(SkillLifeLink)
ORVAN_DEFINE(SkillSelfDestroy)

namespace {

void ShowAttack(AttributeEntity& caster, AttributeEntity* target, PVESkill& skill) {
    EffectCreation::CreateAttackEffect(caster, target, skill);
}

// Those around the caster that the skill's target row allows.
TargetResult FindAround(AttributeEntity& caster, BattleDatas& datas, const PVESkill& skill) {
    return NewTargetMgr::GetTargets(caster, datas, skill.TargetConfigId, skill.TargetNumber,
                                    skill.AttackRange(), skill.AttackRange(), eRangeType::Circle,
                                    caster.PosCurrent(), false);
}

} // namespace

bool SkillBuff::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    if (IsActiveSkillSelectTheTarget(owner)) return true;
    // Emptied first, as each search adds to the list and old ids would otherwise pile up.
    ClearAttackTargets();
    for (const AttributeEntity* target : FindAround(owner, datas, *this))
        AttackTargets.push_back(target->ID());
    return !AttackTargets.empty();
}

void SkillBuff::SetOrientation(AttributeEntity& owner) {
    owner.SetPosDst(owner.PosCurrent());
}

bool SkillBuff::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    // The index and the size read anew each round remain usable even if giving a buff changes
    // AttackTargets, where iterators might not.
    for (std::size_t i = 0; i < AttackTargets.size(); ++i) {
        AttributeEntity* target = datas.GetEntity(AttackTargets[i]);
        // Time can pass between selection and cast, so an id may lead to nobody or to somebody who
        // has died.
        if (target && !target->IsDead())
            BuffMgr::AddBuffByCastTarget(SkillConfigId, caster, *target, this, datas);
    }
    ShowAttack(caster, AttackTarget(), *this);
    return false;
}

bool SkillResurrection::Cast(AttributeEntity& caster, BattleDatas& datas) {
    // Buffs come first and pass over the dead, so those raised below get none from this cast.
    SkillBuff::Cast(caster, datas);
    for (const int id : AttackTargets)
        if (auto* monster = AsKind<AttributeEnemy>(datas.GetEntity(id))) monster->Resurrect();
    return false;
}

void SkillMonsterBreathing::CastBefore(AttributeEntity& owner, BattleDatas& datas) {
    SkillBuff::CastBefore(owner, datas);
    // Hidden from here until CastAfter; a cast that skipped that call would leave the owner
    // invisible.
    owner.SetVisible(false);
}

void SkillMonsterBreathing::CastAfter(AttributeEntity& owner, BattleDatas& datas) {
    SkillBuff::CastAfter(owner, datas);
    owner.SetVisible(true);
}

bool SkillDevour::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    const auto* row = Config::ConfigMgr::GetDamage().GetItem(Config().damageId);
    // Without a damage row there is no share to take, so nobody is drawn in.
    if (!row) return false;
    for (AttributeEntity* victim : FindAround(caster, datas, *this))
        if (auto* monster = AsKind<AttributeEnemy>(victim)) monster->InitSacrifice(caster, row->DevourPer);
    return false;
}

bool SkillSacrifice::Cast(AttributeEntity& caster, BattleDatas& datas) {
    // A missing damage row ends only the base cast; the protection and the effect below still
    // follow.
    SkillDevour::Cast(caster, datas);
    if (IsCasted()) caster.SetIsHurtable(false); // a cast at once has no end that would take it back
    ShowAttack(caster, &caster, *this);
    return false;
}

void SkillSacrifice::Clear(AttributeEntity& caster, BattleDatas& datas) {
    SkillDevour::Clear(caster, datas);
    // A monster that is being sacrificed itself stays unhurtable; any other caster can be hurt
    // again.
    const auto* monster = AsKind<AttributeEnemy>(&caster);
    if (!monster || !monster->IsSacrificed()) caster.SetIsHurtable(true);
}

bool SkillLifeLink::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    AttributeEntity* nearest = UtilBattle::GetClosestMonster(9999, caster.PosCurrent(), &caster);
    auto* monster = AsKind<AttributeEnemy>(&caster);
    // Only the caster's own link is set here, and only if it is a monster and another was found.
    // The effect is shown either way.
    if (nearest && monster) monster->SetLifeLinkTarget(AsKind<AttributeEnemy>(nearest));
    ShowAttack(caster, nullptr, *this);
    return false;
}

bool SkillSelfDestroy::Cast(AttributeEntity& caster, BattleDatas& datas) {
    PVESkill::Cast(caster, datas);
    // Summoning comes before the death, because Summon reads the caster's place, side and path.
    // Both fields must be set; summonId is merely tested, while Summon gets this skill's own id.
    if (Config().selfDestroySkill != 0 && Config().summonId != 0) SkillSummon::Summon(caster, SkillConfigId);
    caster.LoseAllHp(this);
    return false;
}

} // namespace Orvan
