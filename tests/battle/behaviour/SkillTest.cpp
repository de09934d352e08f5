/*
 * Builds skills from JSON table rows and checks when they may be cast, how one hands casts to
 * another, and which monsters their areas cover. The cast tests drive the shared battle clock
 * frame by frame for a tower that targets itself, while the area tests place monsters and query
 * the skill directly. The clock runs on between drives within a test, so a test that counts from
 * the beginning again sets it back to 0.
 */
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/Directions.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/Level.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// A tower that casts skills of the kind that gives itself buffs, and monsters that stand still.
class SkillTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        Build(10);
        BattleModel::Instance().Now = 0;
        mTower = &MakeTower();
        UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[6],"num":1}})"); // itself
    }

    static std::shared_ptr<PVESkill> Make(int id) { return SkillMgr::Instance().GetSkill(id); }

    // The frames at which the skill is cast when it's always driven.
    std::vector<int> CastFrames(PVESkill& skill, int until) {
        std::vector<int> frames;
        // The loop variable is the battle's own clock, so the skill sees each frame pass. The
        // limit is an absolute frame, and the clock stays there afterwards, so a second call
        // continues from it.
        for (int& now = BattleModel::Instance().Now; now < until; ++now) {
            BattleDatas& datas = State().Datas;
            // A cast whose execution is over has to be cleared first, or the next line would go on
            // skipping the skill as still cast.
            if (skill.IsCasted() && !skill.IsExecuteTime()) skill.Clear(*mTower, datas);
            if (skill.IsCasted() || !skill.TryCastCheck(*mTower, datas, 0)) continue;
            skill.Execute(*mTower, datas);
            frames.push_back(now);
        }
        return frames;
    }

    AttributeEnemy& Put(const Vec3& position) {
        AttributeEnemy& monster = MakeMonster();
        monster.SetPosition(position);
        State().AddEntity(monster);
        return monster;
    }

    AttributeTower* mTower = nullptr;
};

TEST_F(SkillTest, ACastWaitsForTheOneBefore) {
    UseRows<Config::ConfigCfgSkill>(R"({
        1:{"type":4,"target":1,"waitTime":1,"implementTime":0.334},
        2:{"type":4,"target":1,"waitTime":1,"implementTime":0.334,"skillstartTime":-1},
        3:{"type":4,"target":1,"waitTime":1,"implementTime":0.334,"skillstartTime":1,"limitOfReleaseTimes":2},
        4:{"type":4,"target":1,"waitTime":1,"implementTime":0.334,"cdType":2}})");
    // There are 30 frames to a second. A wait of 1 ends at frame 30; then the execution of 0.334
    // takes 10 frames and the wait begins anew, so casts lie 40 apart. A start time of -1 drops
    // the first wait, and 1 adds another 30 frames to it.
    EXPECT_THAT(CastFrames(*Make(1), 150), ElementsAre(30, 70, 110));
    BattleModel::Instance().Now = 0;
    EXPECT_THAT(CastFrames(*Make(2), 80), ElementsAre(0, 40));
    BattleModel::Instance().Now = 0;
    EXPECT_THAT(CastFrames(*Make(3), 300), ElementsAre(60, 100)) << "twice at most";

    const auto energy = Make(4);
    EXPECT_THAT(CastFrames(*energy, 400), IsEmpty()) << "it needs a tower's energy";
    energy->SetOwnerTower(mTower);
    mTower->SetMaxEnergy(100);
    mTower->SetCurEnergy(59);
    // An energy of 59 is refused, and 70 leaves 10 after the cast, so the price is 60. The clock
    // is not set back here: this call covers frames 400 to 499, and the next one casts on its
    // first frame.
    EXPECT_THAT(CastFrames(*energy, 500), IsEmpty());
    mTower->SetCurEnergy(70);
    EXPECT_THAT(CastFrames(*energy, 600), ElementsAre(500));
    EXPECT_EQ(mTower->CurEnergy(), 10);
}

TEST_F(SkillTest, ATowerSlowedDownToNothingAttacksNoFaster) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":4,"target":1,"waitTime":0.5,"implementTime":0.5}})");
    const auto skill = Make(1);
    skill->SetOwnerTower(mTower);
    EXPECT_THAT(CastFrames(*skill, 50), ElementsAre(15, 45));
    // Dividing a wait by these speeds would make it endless or negative, and a negative wait would
    // be over at once.
    for (const float speed : {0.0f, -0.5f}) {
        mTower->SetAttackSpeed(speed);
        skill->RefreshAttackSpeed();
        EXPECT_THAT(CastFrames(*skill, BattleModel::Instance().Now + 500), IsEmpty()) << speed;
    }
}

TEST_F(SkillTest, EveryThirdCastIsTheOtherSkills) {
    UseRows<Config::ConfigCfgSkill>(R"({
        1:{"type":4,"target":1,"waitTime":1,"atkCountType":10,"atkCountTrigger":3,"atkCountSkill":2},
        2:{"type":4,"target":1},
        3:{"type":4,"atkCountType":7,"atkCountSkill":3},
        4:{"type":3}, 5:{"type":1}})");
    const auto skill = Make(1);
    ASSERT_TRUE(skill->OtherSkill);
    // The third and sixth of the seven casts go to the other skill, hence its 2, while the first
    // skill counts them all, passed on or not.
    for (int i = 0; i < 7; ++i)
        skill->CastInTurn(*mTower, State().Datas);
    EXPECT_EQ(skill->CastCount, 7);
    EXPECT_EQ(skill->OtherSkill->CastCount, 2);
    EXPECT_TRUE(Make(3)) << "a row that names itself comes to an end";
    EXPECT_FALSE(Make(4));
    EXPECT_FALSE(Make(5));
}

TEST_F(SkillTest, AnAreaCoversWhoeverItTouches) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":22,"buttleId":1,"attackRange":10},
        2:{"type":29,"buttleId":1}, 3:{"type":2,"attackRange":3,"buttleId":2}})");
    UseRows<Config::ConfigCfgBullet>(
        R"({1:{"isAOE":1,"aoeRangeType":1,"aoeRangeWidth":4}, 2:{"aoeRangeType":1}})");
    AttributeEnemy& ahead = Put({10, 0, 1});
    AttributeEnemy& aside = Put({10, 0, 3});
    AttributeEnemy& behind = Put({-5, 0, 0});
    AttributeEnemy& above = Put({0, 0, 8});
    ahead.SetHitRadius(0.5f);
    aside.SetHitRadius(0.5f);
    const Plane line = Plane::Through({}, Vec3::Forward), side = Plane::Through({}, Vec3::Right);
    const auto sweep = Make(1), fan = Make(2), shot = Make(3);
    // A width of 4 reaches 2 to either side of the line. One monster lies 1 from it and is hit;
    // the next lies 3 away and, with its hit radius of 0.5, still comes no nearer than 2.5. The
    // flag picks the side of the second plane.
    EXPECT_THAT(sweep->GetEnemiesInScrapeDirection({}, line, side, true), ElementsAre(&ahead));
    EXPECT_THAT(sweep->GetEnemiesInScrapeDirection({}, line, side, false), ElementsAre(&behind));
    EXPECT_THAT(sweep->GetEnemiesInScrapeHorizontal(1.5f), ElementsAre(&ahead, &aside, &behind));
    EXPECT_THAT(sweep->GetEnemiesInEightScrapeDirection({}), ElementsAre(&ahead, &behind, &above));
    EXPECT_THAT(sweep->GetEnemiesInRangeBySkillPos({0, 0, 5}), ElementsAre(&above));
    EXPECT_THAT(sweep->GetEnemiesInSplitFan({}, side, {1, 0, 0}, true), IsEmpty()) << "another kind";
    EXPECT_THAT(fan->GetEnemiesInSplitFan({}, side, {1, 0, 0}, true), ElementsAre(&ahead, &aside));
    EXPECT_FALSE(shot->HasAnyInRange(*mTower)) << "without an area it is the skill's own reach";
    shot->SetAttackRange(6);
    EXPECT_THAT(shot->GetEnemiesInRange(*mTower), ElementsAre(&behind));
    behind.SetAsDead();
    EXPECT_THAT(shot->GetEnemiesInRange(*mTower), IsEmpty());
}

TEST(Directions, AFanSpreadsAroundItsMiddle) {
    const auto angles = [](int count) {
        std::vector<float> all;
        for (int i = 0; i < count; ++i)
            all.push_back(FanAngle(i, count));
        return all;
    };
    EXPECT_THAT(angles(3), ElementsAre(30, 0, -30));
    // Shots are 30 degrees apart. An even count has no symmetric middle, so it starts at 0 and
    // alternates, which leaves four shots leaning to the negative side.
    EXPECT_THAT(angles(4), ElementsAre(0, -30, 30, -60));
    EXPECT_NEAR(TurnOnGround(Vec3::Forward, 90).x, 1, 1e-6f);
}

} // namespace
} // namespace Orvan
