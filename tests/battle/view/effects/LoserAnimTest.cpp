/*
 * Tests the sequence that LoserAnimMgr plays: effects travel from the end point to the towers,
 * fill their energy and finally call a script function. Each test places towers, calls Play and
 * runs time with Frames, which moves the engine and the battle by the same 0.1 seconds. The
 * manager is one shared instance, so the tests also check what ends it and what it leaves behind.
 */
#include "battle/view/effects/LoserAnimMgr.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/view/pve/WatchedLevel.h"
#include "support/FakeScripts.h"

namespace Orvan {
namespace {

class LoserAnimTest : public WatchedLevel {
protected:
    void SetUp() override {
        WatchedLevel::SetUp();
        // The waitTime of 60 is the energy at which the tests take a tower to be full.
        UseRows<Config::ConfigCfgSkill>(R"({5:{"type":2,"skillType":1,"waitTime":60}})");
        for (const char* part : {"", "_end_point", "_target"}) {
            mLoader.AddTemplate(
                fmt::format("Battle/Pendant/LoserAnim/loser_anim_effect{}.prefab", part),
                R"({"name": "effect", "components": [{"type": "Orvan.AnimationCurveCom", "Curve": [[0, 1, 0, 0]]}]})");
        }
        mLoader.AddTemplate("tower", R"({"name": "model"})");
        mLoader.AddTemplate(AttributeEndPoint::EnptyFlagPath, R"({"name": "flag"})");
        LevelSetup::SetMap(1);
        for (const float x : {-10.0f, 10.0f})
            LevelSetup::AddAttackPath(1, x, 0, 0);
        LevelSetup::AddWall(50, {1}, 1);
        // The end point lies at x = 10, so a tower at 6 is 4 away and one at -30 is 40 away.
        LevelSetup::AddEndPoint(1, {10, 0, 0}, 50);
    }

    static AttributeTower& PutTower(float x) {
        AttributeTower& tower = MakeTower(1, {x, 0, 0});
        BattleSkills::AddActiveSkillByTower(tower, 5, 0, 0, 0, 1, 1);
        return Put<AttributeTower>(tower, "tower");
    }

    static void Frames(int count) {
        for (int i = 0; i < count; ++i) {
            EngineLoop::Step(0.1f);
            Tick(1, 0.1f);
        }
    }

    ScriptFunction Count() {
        return MakeFunction([this](const ValueList&) {
            ++mCalls;
            return Value();
        });
    }

    LoserAnimMgr& defeat = LoserAnimMgr::Instance();
    int mCalls = 0;
};

TEST_F(LoserAnimTest, FillsEveryTowerThenCallsBackOnce) {
    const AttributeTower &near = PutTower(6), &far = PutTower(-30);
    defeat.Play(Count());
    Frames(17); // the burst at the wall
    const std::vector<SceneObject*> effects = [] {
        // Instances carry their path as their name, not the "effect" of the template. Matching the
        // end of the path leaves out the _end_point and _target prefabs.
        std::vector<SceneObject*> all;
        const Transform& root = SceneRoot::Instance().GetRoot(RootTag::Entity)->GetTransform();
        for (int i = 0; i < root.ChildCount(); ++i)
            if (root.Child(i) && root.Child(i)->GetSceneObject().name.ends_with("loser_anim_effect.prefab"))
                all.push_back(&root.Child(i)->GetSceneObject());
        return all;
    }();
    ASSERT_FALSE(effects.empty());
    EXPECT_NEAR(effects.back()->GetTransform().Position().y, 13, 0.01f) << "40 away";
    // This makes 45 frames, or 4.5 seconds: the near tower is full and the far one isn't. The
    // callback waits for the slowest tower, which is full by frame 57.
    Frames(28);
    EXPECT_EQ(near.CurEnergy(), 60);
    EXPECT_LT(far.CurEnergy(), 60);
    EXPECT_EQ(mCalls, 0);
    Frames(12);
    EXPECT_EQ(far.CurEnergy(), 60);
    EXPECT_EQ(mCalls, 1);
    EXPECT_FALSE(defeat.IsPlaying());
}

TEST_F(LoserAnimTest, CallsBackWithoutATowerAndMayBeginAnewThen) {
    // The callback calls Play again. The manager must have finished its own run before it calls,
    // or its clean-up would end the new one.
    defeat.Play(MakeFunction([this](const ValueList&) {
        ++mCalls;
        defeat.Play(Count());
        return Value();
    }));
    Frames(20);
    EXPECT_EQ(mCalls, 1);
    EXPECT_TRUE(defeat.IsPlaying());
    Frames(20);
    EXPECT_EQ(mCalls, 2);
}

TEST_F(LoserAnimTest, ClearingEndsItAtAnyTime) {
    // These are 0.5, 2, 3.5 and 4.8 seconds: once before the burst that the first test sees at
    // 1.7, and three times after it.
    for (const int frames : {5, 20, 35, 48}) {
        SCOPED_TRACE(frames);
        AttributeTower& tower = PutTower(-30);
        mCalls = 0;
        defeat.Play(Count());
        Frames(frames);
        defeat.Clear();
        // Clear doesn't swallow the callback: it has been made by the time Clear returns, and the
        // 60 frames after it add no second one.
        EXPECT_EQ(mCalls, 1);
        const int energy = tower.CurEnergy();
        Frames(60);
        EXPECT_EQ(tower.CurEnergy(), energy);
        EXPECT_EQ(mCalls, 1);
        // Each round needs its own single tower, so the old one leaves the battle.
        Battle().DeleteEnity(tower);
    }
}

TEST_F(LoserAnimTest, NothingOfItReachesTheNextBattle) {
    PutTower(-30);
    defeat.Play(Count());
    Frames(5);
    // Clearing the battle ends the sequence too, but without the callback. The 60 frames that
    // follow are longer than a full run, so anything left over would reach the new tower.
    Battle().Clear();
    const AttributeTower& next = PutTower(6);
    Frames(60);
    EXPECT_FALSE(defeat.IsPlaying());
    EXPECT_EQ(next.CurEnergy(), 0);
    EXPECT_EQ(mCalls, 0);
}

} // namespace
} // namespace Orvan
