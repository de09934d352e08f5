/*
 * Scales the damage of one hit by the formula that its skill's row names. The values of the hit
 * are packed into one record and handed to a function picked from a table by index. The functions
 * draw on counters kept by the skill, the bullet, the tower and the attacker, so a result depends
 * on earlier hits as well. An artifact skill takes neither the table nor the incoming damage.
 */
#include "battle/behaviour/damage/PVEDamageUtil.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/entities/AttributeBullet.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/Const.h"
#include "battle/shared/components/ComAttack.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// Holds references only, so it must not outlive the call it is built for.
struct Hit {
    const AttributeEntity& atk;
    AttributeEntity& def;
    const AttributeBullet* bullet;
    PVESkill& skill;
    int damage;
    float firmDamage;

    float Single() const { return static_cast<float>(damage); }
    double Double() const { return damage; }
    // How many monsters the attacker hits at once, and how many casts its tower has made in a row.
    int Targets() const { return atk.Attack ? atk.Attack->MultiAttackFactor() : 0; }
    int Combo() const { return skill.OwnerTower() ? skill.OwnerTower()->SkillComboCount : 1; }
};

float Log(int value, double base) {
    return static_cast<float>(std::log(static_cast<double>(value)) / std::log(base));
}

// Rounded to float on the way; a true double logarithm could push a result over the next whole
// number.
double LogDouble(int value, double base) {
    return static_cast<double>(Log(value, base));
}

// More with every hit on the same target.
int BySameTarget(const Hit& hit) {
    // Without a bullet only a laser has a count; a bullet's own count replaces it. Three hits with
    // damage 100 give 1.12 * 100 = 112, and ten or more give 1.4 times.
    int count = hit.skill.Config().type == static_cast<int>(eSkill::Laser) ? hit.skill.SameTargetHitCount : 0;
    if (hit.bullet) count = hit.bullet->SameTargetHitCount;
    if (count < 1) return hit.damage;
    return TruncToInt((static_cast<float>(std::min(count, 10)) * 0.04f + 1) * hit.Single());
}

// Less when it hits few.
template <int Base> int ByTargets(const Hit& hit) {
    // The + 1 keeps the logarithm off zero. With base 10 one target leaves about 0.36 of the
    // damage and six or more leave all of it; base 17 needs ten.
    return TruncToInt(std::min(1.2f * Log(hit.Targets() + 1, Base), 1.0f) * hit.Single());
}

int AroundFive(int count, const Hit& hit) {
    // Five is neutral: 3 gives 0.6 times the damage, 10 or more give double, and 0 gives nothing.
    return TruncToInt(((std::min(count, 10) - 5) * 0.2 + 1) * hit.Double());
}

int BySameTargetAroundFive(const Hit& hit) {
    return hit.bullet ? AroundFive(hit.bullet->SameTargetHitCount, hit) : hit.damage;
}

int ByTargetsAroundFive(const Hit& hit) {
    return AroundFive(hit.Targets(), hit);
}

int ByHitsOnTarget(const Hit& hit) {
    // Recorded before it is read, so that this hit counts too. A first hit adds nothing, since its
    // logarithm is 0.
    hit.skill.AddHitCountRecord(hit.def.ID());
    return hit.damage + TruncToInt(hit.Single() * 4.45f * Log(hit.skill.GetHitCount(hit.def.ID()), 10));
}

// More on a weak target.
int ByLostHp(const Hit& hit) {
    // With damage 100 at half the hit points: 0.85 * 100 / 0.92 = 92, plus `firmDamage`, which the
    // factor leaves alone.
    const float ratio = hit.def.HpRatio();
    const double factor = 1.1 - static_cast<double>(ratio * ratio);
    return TruncToInt(factor * hit.Double() / 0.92 + static_cast<double>(hit.firmDamage));
}

// More on a strong one.
int ByHp(const Hit& hit) {
    const float lost = 1 - hit.def.HpRatio();
    return TruncToInt((1.1f - lost * lost) / 0.92f * hit.Single());
}

int ByCombo2(const Hit& hit) {
    return hit.damage + TruncToInt(LogDouble(hit.Combo(), 2) * (hit.Double() * 0.44));
}

int ByCombo10(const Hit& hit) {
    return hit.damage + TruncToInt(LogDouble(hit.Combo(), 10) * (hit.Double() * 4.45));
}

int ByMoreTargets(const Hit& hit) {
    const int targets = std::max(hit.Targets(), 1); // the last explosion may have hit no monster
    return hit.damage + TruncToInt(LogDouble(targets, 10) * (hit.Double() * 1.1));
}

int ByFirstHits(const Hit& hit) {
    // Damage 100 becomes 100, 186 and 237 for counts 1, 2 and 3.
    const double more = LogDouble(std::min(hit.skill.SameTargetHitCount, 3), 2.5) * 1.15;
    return hit.damage + TruncToInt(std::min(1.38, more) * hit.Double());
}

// By the row's `formulatype`.
constexpr int (*kFormulas[])(const Hit&) = {
    nullptr,        BySameTarget, ByTargets<10>, ByTargets<17>, BySameTargetAroundFive, ByTargetsAroundFive,
    ByHitsOnTarget, ByLostHp,     ByCombo2,      ByCombo10,     ByMoreTargets,          ByHp,
    ByFirstHits,
};

} // namespace

int PVEDamageUtil::CheckDamageFormulation(AttributeEntity& atk, AttributeEntity& def,
                                          const AttributeBullet* bullet, PVESkill& skill, int damage,
                                          float firmDamage) {
    if (atk.Is(EntityKind::ArtifactSkill)) return GetArtifactSkillDamage(skill.Config(), atk);
    // A negative type turns into a huge index, so the one comparison below covers both ends.
    const auto type = static_cast<std::size_t>(skill.Config().formulatype);
    if (type >= std::size(kFormulas) || !kFormulas[type]) return damage;
    return kFormulas[type]({atk, def, bullet, skill, damage, firmDamage});
}

int PVEDamageUtil::GetArtifactSkillDamage(const Config::ConfigItemCfgSkill& skill, const AttributeBase& en) {
    const auto level = static_cast<float>(TruncToInt(en.GetBasicAddBuffData(eAttribute::RefineLevel)));
    return RoundEvenToInt(Const::SKILL_ARTIFACT_RATE_PVE_A *
                              std::pow(level, Const::SKILL_ARTIFACT_RATE_PVE_B) +
                          static_cast<float>(skill.realDamage));
}

} // namespace Orvan
