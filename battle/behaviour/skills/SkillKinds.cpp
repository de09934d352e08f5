#include "battle/behaviour/skills/SkillKinds.h"

#include "battle/behaviour/skills/kinds/AffectSkills.h"
#include "battle/behaviour/skills/kinds/SelfSkills.h"
#include "battle/behaviour/skills/kinds/ShotSkills.h"
#include "battle/behaviour/skills/kinds/SkillIncludeSkill.h"
#include "battle/behaviour/skills/kinds/SummonSkills.h"
#include "battle/behaviour/skills/kinds/SweepSkills.h"

namespace Orvan {

namespace {

struct Kind {
    eSkill type;
    std::shared_ptr<PVESkill> (*make)(int skillId, float range);
};

template <class T> std::shared_ptr<PVESkill> Make(int skillId, float range) {
    const auto skill = std::make_shared<T>(skillId);
    skill->SetAttackRange(range);
    return skill;
}

// Reaches nobody, whatever its row says.
template <class T> std::shared_ptr<PVESkill> MakeWithoutRange(int skillId, float) {
    return std::make_shared<T>(skillId);
}

// The class of every kind. A new one is one line here.
constexpr Kind kKinds[] = {
    {eSkill::RangedAttack, Make<SkillRangedAttack>},
    {eSkill::InfectAttack, Make<SkillInfectAttack>},
    {eSkill::SkillRepeat, Make<SkillRepeat>},
    {eSkill::ManyBullet, Make<SkillManyBullet>},
    {eSkill::MultipleBullet, Make<SkillMultipleBullet>},
    {eSkill::MultipleAOE, Make<SkillMultipleAOE>},
    {eSkill::Laser, Make<SkillLaser>},
    {eSkill::IncludeOther, Make<SkillIncludeSkill>},

    {eSkill::ScrapeByDirection, Make<SkillScrapeByDirection>},
    {eSkill::ScrapeHorizontal, Make<SkillScrapeHorizontal>},
    {eSkill::ScrapeByTargetPosition, Make<SkillScrapeByTargetDirection>},
    {eSkill::EightDirScrape, Make<SkillScrapeEightDir>},
    {eSkill::FanSplit, Make<SkillFanSplit>},
    {eSkill::FanScrapeByTargetDirection, Make<SkillFanScrapeByTargetDirection>},
    {eSkill::ScrapeByTarget, Make<SkillScrapeByTarget>},
    {eSkill::BoomerangScrape, Make<SkillBoomerangScrape>},
    {eSkill::SpinningBall, Make<SkillSpinningBall>},
    {eSkill::ScrapeByFaceToDirection, Make<SkillScrapeByFaceToDirection>},

    {eSkill::MonsterSummon, MakeWithoutRange<SkillSummon>},
    {eSkill::SummonAndFly, MakeWithoutRange<SkillFlyAndSummon>},
    {eSkill::TriggerSummonMonster, MakeWithoutRange<SkillTriggerSummonMonster>},
    {eSkill::SummonGate, MakeWithoutRange<SkillSummonGate>},
    {eSkill::SummonObstacle, Make<SkillSummonObstacle>},
    {eSkill::SummonAlly, Make<SkillSummonAlly>},
    {eSkill::BulletSpawn, Make<SkillSpawn>},
    {eSkill::BulletSpawnAtPos, Make<SkillSpawnAtPos>},
    {eSkill::AffectOnGrid, MakeWithoutRange<SkillSpawnAffectOnGrid>},
    {eSkill::SummonAffect, MakeWithoutRange<SkillSummonAffect>},
    {eSkill::CreateAffectAtBirthPoint, MakeWithoutRange<SkillCreateAffectAtBirthPoint>},

    {eSkill::ExecuteBuff, Make<SkillBuff>},
    {eSkill::Resurrection, Make<SkillResurrection>},
    {eSkill::SkillMonsterBreathing, Make<SkillMonsterBreathing>},
    {eSkill::MonsterDevour, Make<SkillDevour>},
    {eSkill::Sacrifice, Make<SkillSacrifice>},
    {eSkill::FindLifeLink, MakeWithoutRange<SkillLifeLink>},
    {eSkill::SelfDestroy, MakeWithoutRange<SkillSelfDestroy>},
};

} // namespace

std::shared_ptr<PVESkill> SkillKinds::Make(eSkill type, int skillId, float range) {
    const auto kind = std::find_if(std::begin(kKinds), std::end(kKinds),
                                   [type](const Kind& candidate) { return candidate.type == type; });
    return kind == std::end(kKinds) ? nullptr : kind->make(skillId, range);
}

} // namespace Orvan
