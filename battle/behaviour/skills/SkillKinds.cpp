/*
 * Turns a skill's kind into a new object of the matching class. A constant table pairs each
 * `eSkill` with a function that builds the class, and `Make` searches it and calls what it finds.
 * The two function templates differ only in whether the range given by the caller is applied.
 * Nothing is cached, so every call gives a separate skill that its holders own through the shared
 * pointer.
 */
#include "battle/behaviour/skills/SkillKinds.h"

#include "battle/behaviour/skills/kinds/AffectSkills.h"
#include "battle/behaviour/skills/kinds/SelfSkills.h"
#include "battle/behaviour/skills/kinds/ShotSkills.h"
#include "battle/behaviour/skills/kinds/SkillIncludeSkill.h"
#include "battle/behaviour/skills/kinds/SummonSkills.h"
#include "battle/behaviour/skills/kinds/SweepSkills.h"

namespace Orvan {

namespace {

// A plain function pointer keeps the table `constexpr` and gives all classes one signature. Both
// templates below must therefore take the same arguments, even where one goes unused.
struct SkillKind {
    eSkill type;
    std::shared_ptr<PVESkill> (*make)(int skillId, float range);
};

// `T` must derive from `PVESkill` and be constructible from an id alone, or its line in the table
// doesn't compile.
template <class T> std::shared_ptr<PVESkill> MakeSkillKind(int skillId, float range) {
    const auto skill = std::make_shared<T>(skillId);
    // The range arrives after construction, so a constructor can't count on it. Work that depends
    // on the range has to wait until later.
    skill->SetAttackRange(range);
    return skill;
}

// Reaches nobody, whatever its row says.
template <class T> std::shared_ptr<PVESkill> MakeWithoutRange(int skillId, float) {
    // The second parameter has no name because it is dropped on purpose. The skill keeps whatever
    // range its constructor left, so a range rate given to `GetSkill` has no effect on these
    // kinds.
    return std::make_shared<T>(skillId);
}

// The class of every kind. A new one is one line here.
constexpr SkillKind kSkillKinds[] = {
    {eSkill::RangedAttack, MakeSkillKind<SkillRangedAttack>},
    {eSkill::InfectAttack, MakeSkillKind<SkillInfectAttack>},
    {eSkill::SkillRepeat, MakeSkillKind<SkillRepeat>},
    {eSkill::ManyBullet, MakeSkillKind<SkillManyBullet>},
    {eSkill::MultipleBullet, MakeSkillKind<SkillMultipleBullet>},
    {eSkill::MultipleAOE, MakeSkillKind<SkillMultipleAOE>},
    {eSkill::Laser, MakeSkillKind<SkillLaser>},
    {eSkill::IncludeOther, MakeSkillKind<SkillIncludeSkill>},

    {eSkill::ScrapeByDirection, MakeSkillKind<SkillScrapeByDirection>},
    {eSkill::ScrapeHorizontal, MakeSkillKind<SkillScrapeHorizontal>},
    {eSkill::ScrapeByTargetPosition, MakeSkillKind<SkillScrapeByTargetDirection>},
    {eSkill::EightDirScrape, MakeSkillKind<SkillScrapeEightDir>},
    {eSkill::FanSplit, MakeSkillKind<SkillFanSplit>},
    {eSkill::FanScrapeByTargetDirection, MakeSkillKind<SkillFanScrapeByTargetDirection>},
    {eSkill::ScrapeByTarget, MakeSkillKind<SkillScrapeByTarget>},
    {eSkill::BoomerangScrape, MakeSkillKind<SkillBoomerangScrape>},
    {eSkill::SpinningBall, MakeSkillKind<SkillSpinningBall>},
    {eSkill::ScrapeByFaceToDirection, MakeSkillKind<SkillScrapeByFaceToDirection>},

    {eSkill::MonsterSummon, MakeWithoutRange<SkillSummon>},
    {eSkill::SummonAndFly, MakeWithoutRange<SkillFlyAndSummon>},
    {eSkill::TriggerSummonMonster, MakeWithoutRange<SkillTriggerSummonMonster>},
    {eSkill::SummonGate, MakeWithoutRange<SkillSummonGate>},
    {eSkill::SummonObstacle, MakeSkillKind<SkillSummonObstacle>},
    {eSkill::SummonAlly, MakeSkillKind<SkillSummonAlly>},
    {eSkill::BulletSpawn, MakeSkillKind<SkillSpawn>},
    {eSkill::BulletSpawnAtPos, MakeSkillKind<SkillSpawnAtPos>},
    {eSkill::AffectOnGrid, MakeWithoutRange<SkillSpawnAffectOnGrid>},
    {eSkill::SummonAffect, MakeWithoutRange<SkillSummonAffect>},
    {eSkill::CreateAffectAtBirthPoint, MakeWithoutRange<SkillCreateAffectAtBirthPoint>},

    {eSkill::ExecuteBuff, MakeSkillKind<SkillBuff>},
    {eSkill::Resurrection, MakeSkillKind<SkillResurrection>},
    {eSkill::SkillMonsterBreathing, MakeSkillKind<SkillMonsterBreathing>},
    {eSkill::MonsterDevour, MakeSkillKind<SkillDevour>},
    {eSkill::Sacrifice, MakeSkillKind<SkillSacrifice>},
    {eSkill::FindLifeLink, MakeWithoutRange<SkillLifeLink>},
    {eSkill::SelfDestroy, MakeWithoutRange<SkillSelfDestroy>},
};

} // namespace

std::shared_ptr<PVESkill> SkillKinds::Make(eSkill type, int skillId, float range) {
    // A plain search from the top, so the order of the table matters only if a kind stood there
    // twice: the first line would win.
    const auto kind = std::find_if(std::begin(kSkillKinds), std::end(kSkillKinds),
                                   [type](const SkillKind& candidate) { return candidate.type == type; });
    // The end is checked before `kind` is used. A kind without a line gives null, which
    // `SkillMgr::GetSkill` passes on to its own caller.
    return kind == std::end(kSkillKinds) ? nullptr : kind->make(skillId, range);
}

} // namespace Orvan
