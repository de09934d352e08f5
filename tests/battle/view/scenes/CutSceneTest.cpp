/*
 * Plays the cut scene that introduces a hero tower and checks that the battle gets everything back
 * afterwards. Introduce names the scene and puts the hero into a running battle; events in the
 * scene's clip then call the controller, which moves the views, pauses the battle and waits at
 * each dialogue until the scripts answer through CutSceneDramaCallBack. The tests end the scene in
 * different ways, by its last event, a skip, a failed load or a cleared battle, and ExpectOver
 * holds the checks shared by the regular endings. Messages to the scripts are read from the calls
 * that FakeHost records.
 */
#include "battle/view/scenes/CommonCutSceneController.h"

#include "battle/pve/LevelSetup.h"
#include "battle/pve/entities/AttributeEndPoint.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/view/pve/WatchedLevel.h"
#include "core/modules/EventKeys.h"
#include "support/FakeScripts.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::UnorderedElementsAre;

// LookOf finds the child "turn" by its name, and the 2 seconds of "act" decide how long the
// performance test has to run.
constexpr const char* kModel = R"({"name": "model", "children": [{"name": "turn", "components": [
    {"type": "Orvan.Animator", "clips": ["stand", "run", "act"], "lengths": [1, 1, 2]}]},
    {"name": "bottom"}]})";

// The clip lasts 20 seconds, but its event at 3 seconds ends the scene. The stage's place (5, 0,
// 5) and its turn of 30 degrees are what the hero's view must show while the scene plays.
constexpr const char* kScene = R"({"name": "scene", "components": [
    {"type": "Orvan.Animator", "clips": ["show"], "lengths": [20], "state": "show"},
    {"type": "Orvan.ClipEvents", "events": [
        {"clip": "show", "time": 0.2, "method": "GuaYingXiong"},
        {"clip": "show", "time": 0.2, "method": "HideEndPoint"},
        {"clip": "show", "time": 0.2, "method": "YinCangQiTaYingXiong"},
        {"clip": "show", "time": 0.5, "method": "ZouLu"},
        {"clip": "show", "time": 1, "method": "DuiHuaHeZanTing"},
        {"clip": "show", "time": 2, "method": "DuiHuaDouZanTing"},
        {"clip": "show", "time": 3, "method": "JieSu"}]},
    {"type": "Orvan.CommonCutSceneController",
     "HeroHangePoint": {"$object": "stage", "$component": "Orvan.Transform"}}],
    "children": [{"name": "stage", "localPosition": [5, 0, 5], "localEuler": [0, 30, 0]}]})";

class CutSceneTest : public WatchedLevel {
protected:
    void SetUp() override {
        WatchedLevel::SetUp();
        mLoader.AddTemplate("tower", kModel);
        mLoader.AddTemplate("scene", kScene);
        // This one loads but carries no controller, unlike "missing", for which there is no
        // template at all.
        mLoader.AddTemplate("broken", R"({"name": "broken"})");
        mLoader.AddTemplate(AttributeEndPoint::EnptyFlagPath, kModel);
        LevelSetup::SetMap(1);
        for (const float x : {-10.0f, 10.0f})
            LevelSetup::AddAttackPath(1, x, 0, 0);
        LevelSetup::AddWall(50, {1}, 1);
        LevelSetup::AddEndPoint(1, {10, 0, 0}, 50);
        // With a ShowUp of 0 this tower brings no cut scene; it is the bystander that has to be
        // moved away and brought back.
        mOther = PutTower({2, 0, 0}, 0);
        State().SetSpeed(1);
        Battle().StartBattle();
        Frames(3);
    }

    // ShowUp is set before Put, so the battle meets the tower with the value already in place.
    static AttributeTower* PutTower(const Vec3& place, int showUp) {
        AttributeTower& tower = MakeTower(1, place);
        tower.ShowUp = showUp;
        return &Put<AttributeTower>(tower, "tower");
    }

    // The scene's name must be in the state before the tower arrives, since the arrival of a tower
    // with a ShowUp of 4 is what starts the scene.
    void Introduce(const std::string& scene) {
        State().CutSceneResName = scene;
        mHero = PutTower({-2, 0, 0}, 4);
    }

    // Engine and battle advance by the same time, so clip times can be counted in frames: the
    // event at 1 second comes with the tenth.
    static void Frames(int count) { // a tenth of a second each
        for (int i = 0; i < count; ++i) {
            EngineLoop::Step(0.1f);
            Tick(1, 0.1f);
        }
    }

    // The place of the view, which can differ from the entity's own PosCurrent while a scene
    // plays.
    static Vec3 PlaceOf(const AttributeEntity& entity) {
        return Views().GetEntityBy(entity)->GetTransform().Position();
    }

    // Where the part of its model that turns looks.
    static float LookOf(const AttributeEntity& entity) {
        const Transform* turn = Views().GetEntityBy(entity)->View->GetTransform().Find("turn");
        // Rounding removes the small errors of the conversion to Euler angles, so the tests can
        // compare with whole degrees.
        return std::round(turn->Euler().y);
    }

    // Shadows hang below a root of their own rather than below the views, so they have to be
    // checked separately.
    static std::vector<Vec3> Shadows() {
        const Transform& root = SceneRoot::Instance().GetRoot(RootTag::Shadow)->GetTransform();
        std::vector<Vec3> places;
        for (int i = 0; i < root.ChildCount(); ++i)
            places.push_back(root.Child(i)->Position());
        return places;
    }

    // Cuts the fixed start off each matching call, blank included, so that only the dialogue's
    // number is left, such as "1".
    std::vector<std::string> Dialogues() const {
        const std::string call = fmt::format("Notify.CtrlCsToLua {} ", ConstCtrl::CutSceneWaitDrama);
        std::vector<std::string> numbers;
        for (const std::string& line : mScripts.calls)
            if (line.starts_with(call)) numbers.push_back(line.substr(call.size()));
        return numbers;
    }

    void ExpectOver() {
        EXPECT_FALSE(State().IsPause());
        // Two frames must advance the battle's clock by exactly 2; a speed left changed or a pause
        // left on would show here.
        const int now = State().Now();
        Frames(2);
        EXPECT_EQ(State().Now(), now + 2) << "the battle runs as fast as before";
        EXPECT_EQ(PlaceOf(*mHero), mHero->PosCurrent());
        EXPECT_EQ(LookOf(*mHero), 270);
        EXPECT_FALSE(mHero->ShowingUp);
        EXPECT_EQ(PlaceOf(*mOther), mOther->PosCurrent());
        const AttributeEndPoint& wall = *State().Datas.EndPointsMgr.EndPointList.front();
        EXPECT_EQ(PlaceOf(wall), wall.PosCurrent());
        EXPECT_FALSE(CommonCutSceneController::Instance);
        const std::string end = fmt::format("Notify.ViewCsToLua {} False", ConstView::FinishCutScene);
        // Exactly one message in all recorded calls, so a test that gets here more than once has
        // to clear the calls in between.
        EXPECT_EQ(std::ranges::count(mScripts.calls, end), 1);
    }

    FakeHost mScripts;
    Ref<AttributeTower> mHero, mOther;
};

TEST_F(CutSceneTest, ASkipDuringADialogueGivesTheBattleBack) {
    Introduce("scene");
    // At 1.5 seconds the events at 0.2 seconds have moved everybody and the first dialogue, at 1
    // second, holds the scene.
    Frames(15);
    EXPECT_TRUE(State().IsPause());
    EXPECT_EQ(PlaceOf(*mHero), Vec3(5, 0, 5));
    EXPECT_EQ(LookOf(*mHero), 30) << "as the stage lies";
    EXPECT_EQ(PlaceOf(*mOther), Vec3(999, 999, 0));
    EXPECT_THAT(Shadows(), UnorderedElementsAre(Vec3(5, 0, 5), Vec3(999, 999, 0)));
    EXPECT_THAT(Dialogues(), ElementsAre("1"));
    // Two more seconds would carry a running clip past the second dialogue, so the unchanged list
    // shows that the clip stands still.
    Frames(20);
    EXPECT_THAT(Dialogues(), ElementsAre("1")) << "it waits for the scripts";
    IBattleViews::Get().CutSceneDramaCallBack();
    Frames(15);
    EXPECT_THAT(Dialogues(), ElementsAre("1", "2"));

    // The skip ends the scene while the second dialogue waits. The call after it finds the scene
    // over and must not send the end message again.
    CommonCutSceneController::ClickSkip();
    CommonCutSceneController::FinishCutScene();
    ExpectOver();
}

TEST_F(CutSceneTest, ItEndsByItself) {
    Introduce("scene");
    // Each round reaches a dialogue after 10 frames, waits through the other 5 and is then
    // answered. The last 15 frames carry the clip from 2 seconds past the end event at 3.
    for (int i = 0; i < 2; ++i) {
        Frames(15);
        IBattleViews::Get().CutSceneDramaCallBack();
    }
    Frames(15);
    ExpectOver();
}

TEST_F(CutSceneTest, WithoutASceneTheTowerIsJustThere) {
    for (const char* scene : {"", "missing", "broken"}) {
        SCOPED_TRACE(scene);
        // ExpectOver counts the end messages, so those of the previous round must go.
        mScripts.calls.clear();
        Introduce(scene);
        ExpectOver();
        Battle().DeleteEnity(*mHero);
    }
}

TEST_F(CutSceneTest, ASceneThatFailsToLoadGivesTheBattleBack) {
    State().CutSceneResName = "scene";
    // A slow loader keeps the load pending, which shows that the battle pauses as soon as the
    // scene is asked for and not when it appears.
    mLoader.isSlow = true;
    CommonCutSceneController::PlayCutScene();
    EXPECT_TRUE(State().IsPause());
    mLoader.Fail();
    EXPECT_FALSE(State().IsPause());
}

TEST_F(CutSceneTest, TheHeroIdlesAfterItsPerformance) {
    Introduce("scene");
    Frames(1);
    const auto* animator = Views().GetEntityBy(*mHero)->GetSceneObject().GetComponentInChildren<Animator>();
    CommonCutSceneController::Instance->BiaoYan();
    EXPECT_EQ(animator->State(), "act");
    // "act" lasts 2 seconds, so 22 frames run 0.2 seconds past its end.
    Frames(22);
    EXPECT_EQ(animator->State(), "stand");
}

TEST_F(CutSceneTest, TheOthersComeBackWhenTheHeroHasGone) {
    Introduce("scene");
    Frames(5);
    EXPECT_EQ(PlaceOf(*mOther), Vec3(999, 999, 0));
    // The hero goes while the scene still plays; the skip has to cope with that and still bring
    // the others back.
    Battle().DeleteEnity(*mHero);
    CommonCutSceneController::ClickSkip();
    EXPECT_EQ(PlaceOf(*mOther), mOther->PosCurrent());
}

TEST_F(CutSceneTest, ABattleThatIsClearedTakesTheSceneAlong) {
    Introduce("scene");
    Frames(5);
    Battle().Clear();
    // One frame lets the destruction of the scene take effect.
    Frames(1);
    EXPECT_FALSE(CommonCutSceneController::Instance);
    EXPECT_FALSE(State().IsPause());
    EXPECT_THAT(Names(RootTag::Entity), testing::IsEmpty());
}

} // namespace
} // namespace Orvan
