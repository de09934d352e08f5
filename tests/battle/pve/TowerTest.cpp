/*
 * Tests a tower's skills, energy, shapes and aim, along with the pause that a player's cast brings
 * and the casts of an artifact. The towers' skills target the tower itself and do no harm, so
 * waits, cast counts and energy are what the tests read. Energy changes by hand or by a cast and
 * does not recover, which keeps the sums exact. A cast by the player halts the battle through
 * state that outlives a single battle, so several tests end or rebuild one while a cast is under
 * way.
 */
#include "Level.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/ArtifactSkills.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/entities/AttributeAlly.h"
#include "battle/pve/entities/AttributeArtifactSkill.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

// Towers whose skills do nothing but be cast.
class TowerTest : public Level {
protected:
    void SetUp() override {
        Level::SetUp();
        UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[6],"num":1}})"); // itself
        // 1, 2: normal attacks. 3: active, for 50 energy, with a pause of 10 frames. 4: an artifact's.
        UseRows<Config::ConfigCfgSkill>(R"({
            1:{"type":4,"target":1,"waitTime":1,"implementTime":0.5},
            2:{"type":4,"target":1,"waitTime":1,"implementTime":0.5},
            3:{"type":4,"target":1,"skillType":9,"waitTime":50,"implementTime":0.1,"castType":3,
               "skillTriggerType":7,"attackRange":100,"maskTime":0.334},
            4:{"type":4,"target":1,"waitTime":10,"implementTime":0.1,"skillTriggerType":1500}})");
        Build(10);
        Battle().StartBattle();
    }

    AttributeTower& PutTower() {
        AttributeTower& tower = MakeTower();
        // Without recovery, the energy a test reads is what it gave minus the 50 of each cast.
        tower.SetEnergyRecovorPerFrame(0);
        tower.SetMaxEnergy(100);
        BattleSkills::AddSkillById(tower, 3, 1);
        Battle().AddEntity(tower);
        return tower;
    }

    int ShowBubble(const BattleBubbleData& data) override {
        mBubbles.push_back(data.Txt);
        return HeadlessViews::ShowBubble(data);
    }

    void OnNotify(int key) override {
        // The flag is taken down before the battle is cleared, so a notification that comes during
        // Clear cannot clear it a second time.
        if (key == ConstCtrl::BattleCheckEnd && std::exchange(mIsToEnd, false)) Battle().Clear();
    }

    std::vector<std::string> mBubbles;
    bool mIsToEnd = false; // the scripts clear the battle when they are asked
};

TEST_F(TowerTest, SkillsFollowANewAttackSpeed) {
    AttributeTower& tower = PutTower();
    BattleSkills::AddSkillById(tower, 1, 1);
    const float before = tower.NormalSkill()->WaitFrame;
    tower.SetAttackSpeed(2);
    EXPECT_FLOAT_EQ(tower.NormalSkill()->WaitFrame, before / 2);
}

TEST_F(TowerTest, AWaitThatIsClearedIsOver) {
    AttributeTower& tower = PutTower();
    BattleSkills::AddSkillById(tower, 1, 1);
    Tick(50); // one cast
    PVESkill& skill = *tower.NormalSkill();
    EXPECT_TRUE(skill.IsWaitTime());
    // The wait of 1 s, or 30 ticks, is still running here. Once it is cleared, 2 ticks are enough
    // for the second cast.
    BattleSkills::ClearSkillCD(tower, 1);
    EXPECT_FALSE(skill.IsWaitTime());
    Tick(2);
    EXPECT_EQ(skill.CastCount, 2);
}

TEST_F(TowerTest, ABubbleTellsOnceThatASkillHasItsEnergy) {
    AttributeTower& tower = PutTower();
    const auto bubbles = std::make_shared<BubbleData>();
    bubbles->BubbleUnits.resize(1);
    bubbles->BubbleUnits[0].text = "ready";
    tower.SetSkillBubble(bubbles);
    tower.SetCurEnergy(40);
    tower.AddEnergy(9);
    EXPECT_TRUE(mBubbles.empty());
    // 40 + 9 = 49 is one short of the skill's 50, and this point reaches it. The 5 after it find
    // the skill ready already and must not bring a second bubble.
    tower.AddEnergy(1);
    tower.AddEnergy(5);
    EXPECT_THAT(mBubbles, ElementsAre("ready"));
    // 55 + INT_MAX does not fit an int, so the sum has to be limited without overflowing on the
    // way.
    tower.AddEnergy(INT_MAX);
    EXPECT_EQ(tower.CurEnergy(), 100);
    tower.SetCurEnergy(50);
    tower.AddEnergy(-500);
    EXPECT_EQ(tower.CurEnergy(), 0);
    // The greatest energy would be 100 - 140, below zero. The setter limits from above and keeps
    // the -50, and adding to it must change nothing.
    tower.SetBuffData(eAttribute::PVEMaxEnergy, -140);
    tower.SetCurEnergy(-50);
    tower.AddEnergy(5);
    EXPECT_EQ(tower.CurEnergy(), -50) << "it can hold none";
}

TEST_F(TowerTest, EnergySinksWithItsGreatest) {
    AttributeTower& tower = PutTower();
    for (const auto& [more, left] : {std::pair{50.0f, 150}, {0.0f, 100}, {-40.0f, 60}, {-140.0f, 0}}) {
        tower.SetBuffData(eAttribute::PVEMaxEnergy, more);
        // Has to come after the bonus, since with a limit of 100 the setter would cut 150 down.
        if (more > 0) tower.SetCurEnergy(150);
        // The ticks bring energy down to a limit that has sunk: 100 + 0 gives 100, 100 - 40 gives
        // 60, and 100 - 140 counts as 0. The setter below must stop at the same limits.
        Tick(2);
        EXPECT_EQ(tower.CurEnergy(), left);
        tower.SetCurEnergy(500);
        EXPECT_EQ(tower.CurEnergy(), left);
    }
}

TEST_F(TowerTest, APlaceOpensOneCastHoweverOftenItIsAskedFor) {
    State().AddBirthPoint(0, 0, 0);
    AttributeTower& tower = PutTower();
    PVESkill& skill = *tower.FirstActiveSkill();
    skill.TriggerType = eSkillCastType::SkillPoint;
    skill.Points = {0};
    // Asking must neither use the place up nor save up further casts: after three questions one
    // cast is open, and that cast uses it up.
    for (int i = 0; i < 3; ++i)
        EXPECT_TRUE(tower.IsActiveSkillValidNow()); // as displays do in each frame
    SkillCasts::CastActiveSkillWithFacePos(tower, {});
    EXPECT_FALSE(tower.IsActiveSkillValidNow());
}

TEST_F(TowerTest, AnotherShapeHasAnotherAttackForAWhile) {
    AttributeTower& tower = PutTower();
    BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
    // The second argument is the time in seconds and the third the skill of the new shape. The
    // attack is still the other one after 59 ticks and the old one is back after 60.
    tower.ChangeShape(0, 2, 2);
    Tick(59);
    EXPECT_EQ(tower.NormalSkill()->SkillConfigId, 2);
    EXPECT_EQ(State().Datas.OtherQueue.Count(), 0);
    Tick();
    EXPECT_EQ(tower.NormalSkill()->SkillConfigId, 1);
    EXPECT_EQ(State().Datas.OtherQueue.Count(), 1) << "an effect, also when nobody watches";

    BattleSkills::AddNormalSkill(tower, 2, 1, -1, -1); // its own from now on
    tower.ChangeShape(0, 2, 2);
    Tick(60);
    // Skill 2 is now both the tower's own and that of the shape. When the shape ends, its skill
    // must go without taking the tower's own along.
    EXPECT_EQ(tower.Skills->NormalSkillList()->size(), 2u);
}

TEST_F(TowerTest, ItsOwnShapeComesBackWithTheAttackSpeedOfThatTime) {
    AttributeTower& tower = PutTower();
    BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
    const float before = tower.NormalSkill()->WaitFrame;
    tower.ChangeShape(0, 1, 2);
    // Skill 1 is put aside at this moment and misses the change. On its return its wait must be
    // worked out for the new speed.
    tower.SetAttackSpeed(2);
    Tick(30);
    EXPECT_FLOAT_EQ(tower.NormalSkill()->WaitFrame, before / 2);
}

TEST_F(TowerTest, ACastOfAFormerShapeFollowsTheAttackSpeed) {
    AttributeTower& tower = PutTower();
    BattleSkills::AddNormalSkill(tower, 1, 1, -1, -1);
    for (int i = 0; i < 50 && !tower.NormalSkill()->IsExecuteTime(); ++i)
        Tick();
    // Stretches the cast under way a hundredfold: its 0.5 s would become 50 s. Unless it follows
    // the speed set after the change of shape, it would still be running after 60 ticks and the
    // new shape's attack would not get its turn.
    tower.SetAttackSpeed(0.01f);
    tower.ChangeShape(0, 100, 2);
    tower.SetAttackSpeed(1);
    Tick(60);
    EXPECT_GT(tower.NormalSkill()->CastCount, 0);
}

TEST_F(TowerTest, MayShootAtOnceAtWhoeverStandsAhead) {
    AttributeTower& tower = PutTower();
    // Angle 0 looks along -z, where the angle jumps between 0 and 360, so tiny steps to both sides
    // are tried. An offset of 0.5 over a distance of 5 is about 5.7 degrees, still below the 6
    // checked.
    for (const float aside : {0.0f, 1e-6f, -1e-6f, 0.5f, -0.5f}) {
        tower.TurnAngle = 0;
        tower.SetPosDst(tower.PosCurrent() + Vec3{aside, 0, -5});
        tower.Turn();
        EXPECT_LT(tower.DstAngle(), 6) << aside;
    }
}

TEST_F(TowerTest, AimsAtTheMapsCentreAsAnywhere) {
    AttributeTower& tower = PutTower();
    tower.SetPosition(5, 0, 0);
    // The origin is a target like any other and must not be taken for having none. Seen from x 5
    // it lies along -x, which is angle 90.
    tower.SetPosDst({});
    Tick(20);
    EXPECT_NEAR(tower.TurnAngle, 90, 0.01f);
    EXPECT_TRUE(tower.IsAngleOkNow());
}

TEST_F(TowerTest, ThePlayersCastStopsTheBattleForAMoment) {
    AttributeTower& tower = PutTower();
    Tick(2);
    tower.AddEnergy(60);
    SkillCasts::OnCastActiveSkill(tower, {});
    // 60 - 50 = 10. The skill's mask time of 0.334 s stops the battle for 10 frames, so it still
    // stands after 9 ticks and runs again after 11.
    EXPECT_EQ(tower.CurEnergy(), 10);
    EXPECT_TRUE(State().IsPause());
    Tick(9);
    EXPECT_TRUE(State().IsPause());
    State().IsNpcDead = true;
    Tick(2);
    EXPECT_FALSE(State().IsPause());
    EXPECT_TRUE(State().IsNpcDead) << "the scripts ask for it later";
    EXPECT_FALSE(SkillMgr::IsSkillPause);

    // A battle that ends in the middle of it leaves nothing behind.
    tower.AddEnergy(60);
    SkillCasts::OnCastActiveSkill(tower, {});
    Battle().Clear();
    EXPECT_FALSE(SkillMgr::IsSkillPause);
    Build(10);
    Battle().StartBattle();
    Battle().PauseBattle();
    // Twice as long as the cast's pause, so a countdown left over from the cleared battle would
    // have ended by now.
    Tick(20);
    EXPECT_TRUE(State().IsPause()) << "the old cast must not end the new battle's pause";
}

TEST_F(TowerTest, ACastInWhichTheBattleEndsStopsNoOther) {
    AttributeTower& tower = PutTower();
    tower.AddEnergy(60);
    AttributeEnemy& monster = AddMonster();
    Tick(2);
    monster.LoseAllHp();
    Tick();
    // Armed after the monster's death has been dealt with, so that the question about the end
    // comes from the cast itself and the battle is cleared in the middle of it. The cast must then
    // not begin a pause that nobody would end.
    mIsToEnd = true;
    SkillCasts::OnCastActiveSkill(tower, {});
    EXPECT_FALSE(mIsToEnd);
    EXPECT_FALSE(State().IsPause());
    EXPECT_FALSE(SkillMgr::IsSkillPause);
}

TEST_F(TowerTest, TowersCastByThemselves) {
    AttributeTower &first = PutTower(), &second = PutTower();
    const auto energy = [&] { return std::vector<int>{first.CurEnergy(), second.CurEnergy()}; };
    State().SetIsAutoFight(true);
    first.AddEnergy(60);
    second.AddEnergy(60);
    Tick(20);
    EXPECT_THAT(energy(), ElementsAre(60, 60)) << "there is no monster";
    AddMonster().SetMoveSpeed(0);
    Tick(20);
    EXPECT_THAT(energy(), ElementsAre(10, 10));

    // In idle mode one at a time, three seconds apart.
    State().SetIsAutoFight(false);
    LevelSetup::SetIsGuaji(true);
    first.AddEnergy(60);
    second.AddEnergy(60);
    // Starts the three seconds now. Nobody casts in the first 90 ticks; soon after, the first
    // tower pays 50 of its 70, and the second has to wait for another 90.
    BattleModel::Instance().LastAutoCastTimeInGuaJiScene = BattleModel::Instance().Now;
    Tick(90);
    EXPECT_THAT(energy(), ElementsAre(70, 70));
    Tick(20);
    EXPECT_THAT(energy(), ElementsAre(20, 70));
    Tick(90);
    EXPECT_THAT(energy(), ElementsAre(20, 20));
}

TEST_F(TowerTest, AnArtifactIsCastSoManyTimes) {
    BattleModel& clock = BattleModel::Instance();
    BattleSkills::AddArtifactSkill(4, 1, 1);
    ArtifactSkills::SetArtifactSkillSecondCDValue(20);
    ArtifactSkills::AddCanCastNum(1);
    std::vector<int> frames;
    // Moves the clock by hand, so nothing but the artifact runs. A cast shows in the drop of the
    // number of casts left.
    for (clock.Now = 0; clock.Now < 2000; ++clock.Now) {
        const int left = ArtifactSkills::GetCanCastNum();
        ArtifactSkills::CastArtifact();
        if (ArtifactSkills::GetCanCastNum() < left) frames.push_back(clock.Now);
    }
    // The skill's wait of 10 s puts the first cast at frame 300, and the second cooldown of 20 s
    // adds 600. With both casts spent there is none at 1500.
    EXPECT_THAT(frames, ElementsAre(300, 900));
    EXPECT_EQ(ArtifactSkills::GetArtifactSkillMaxCD(), 600);
}

TEST_F(TowerTest, TurnsTheShortWayOncePerTick) {
    AttributeTower& tower = PutTower();
    const auto turn = [&tower](float from, float to) {
        const float angle = (AttributeTower::ForwardAngle + to) * DegToRad;
        tower.SetPosDst(tower.PosCurrent() + Vec3{std::sin(angle), 0, std::cos(angle)});
        tower.TurnAngle = from;
        tower.Turn();
        return tower.TurnAngle;
    };
    // About 0.229 of the way. From 350 to 10 the short way is 20 degrees, so one turn leads to
    // about 354.6 and the opposite one to about 5.4, not the long way round through 180.
    const float part = 10 / 340.0f + 0.2f;
    EXPECT_NEAR(turn(350, 10), 350 + 20 * part, 0.01f);
    EXPECT_NEAR(turn(10, 350), 10 - 20 * part, 0.01f);
    EXPECT_NEAR(turn(90, 90), 90, 0.01f);
    const float once = turn(0, 100);
    // Double speed must show in a single turn, while a paused battle leaves the angle alone.
    State().SetSpeed(2);
    EXPECT_GT(turn(0, 100), 1.5f * once);
    Battle().PauseBattle();
    EXPECT_EQ(turn(0, 100), 0);
}

TEST_F(TowerTest, TurnsOnUntilItFacesItsTarget) {
    AttributeTower& tower = PutTower();
    tower.SetPosDst({5, 0, 0});
    // Turn sets IsModify again as long as there is some way left, so the loop ends by itself on
    // arrival; 100 keeps it finite if it never does. A target along +x is angle 270, not -90.
    for (int frames = 0; frames < 100 && std::exchange(tower.IsModify, false); ++frames)
        tower.Turn();
    EXPECT_NEAR(tower.TurnAngle, 270, 0.01f);
}

} // namespace
} // namespace Orvan
