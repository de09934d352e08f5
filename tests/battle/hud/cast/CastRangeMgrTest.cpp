/*
 * Plays skill casts from the player's finger to the skill's target, with the battle, its views and
 * the touch gestures running together. Most tests press on the tower in the middle of the screen,
 * move the finger over the ground and let go, then check where the skill was aimed and that the
 * pause, the black block, the range and the cancel panel are gone. Others end the drag in some
 * other way, run it under the tutorial, or tap instead of dragging. Casts and messages to the
 * scripts are read from host.calls, which collects them until a test clears it.
 */
#include "battle/hud/cast/CastRangeMgr.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/hud/cast/GuideBattle.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/SkillCasts.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "battle/view/MainCamera.h"
#include "battle/view/models/RenderComAnimate.h"
#include "battle/view/pve/EntityTower.h"
#include "battle/view/quality/BlackBlockController.h"
#include "core/modules/EventKeys.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/TouchGestures.h"
#include "ui/UiFixture.h"
#include "ui/guide/GuideMgr.h"

#include "../../view/pve/WatchedLevel.h"

namespace Orvan {
namespace {

constexpr float kPixels = 64; // of the screen in a unit of the ground

// A tower in the middle of the screen, whose skill reaches 3 units far, and a monster. The camera looks
// straight down.
class CastRangeMgrTest : public UiFixture, protected WatchedBattle {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        StartViews(loader);
        camera->GetTransform().SetPosition({0, 10, 0});
        camera->GetTransform().SetRotation(Quaternion::LookRotation({0, -1, 0}, Vec3::Forward));
        // The mask has each of its bits set, so a touch may pick objects on whatever layer the
        // tests put them.
        SceneRoot::Instance().AddComp<TouchGestures>(RootTag::Event)->pickLayers = -1;
        TouchMgr::Instance().Init();
        UseRows<Config::ConfigCfgTarget>(R"({1:{"conTypes":[3,0,1],"num":1}})");
        UseRows<Config::ConfigCfgBullet>(R"({1:{"res":1,"moveSpeed":1,"aoeRangeType":1,"aoeRangeWidth":1}})");
        // The skills differ only in maskTime. Skill 1 is the one that SetUp gives to the tower;
        // skill 2, with its half second of mask, serves the test of a cast that stops the battle.
        UseRows<Config::ConfigCfgSkill>(R"({
            1:{"type":2,"skillType":9,"skillTriggerType":7,"castType":1,"target":1,"buttleId":1,
               "attackRange":3,"waitTime":10,"implementTime":0.5},
            2:{"type":2,"skillType":9,"skillTriggerType":7,"castType":1,"target":1,"buttleId":1,
               "attackRange":3,"waitTime":10,"implementTime":0.5,"maskTime":0.5}})");
        // Tower and monster share one model. The animator in it gives the monster something that a
        // drag can force to stop.
        for (const char* path : {"tower", "monster"})
            loader.AddTemplate(path, R"({"name": "model", "children": [{"name": "turn",
                "components": [{"type": "Orvan.Animator", "clips": ["run"], "lengths": [1]}]}]})");
        loader.AddTemplate("Battle/Pendant/ActiveSkillRange.prefab",
                           R"({"name": "range", "children": [{"name": "Range"}, {"name": "AOEArea"},
                                                            {"name": "FanSplit"}]})");
        loader
            .AddTemplate("Battle/Pendant/skill_area.prefab", R"({"name": "area", "children": [
                {"name": "RectPlane", "components": [{"type": "Orvan.MeshRenderer"}]}]})")
            .Prefab()
            ->GetComponentInChildren<Renderer>(true)
            ->sharedMaterials = {Material::Create(Shader::Find("Custom/Color"))};
        loader.AddTemplate("UI/BattlePanel/pnl_SkillDescView.prefab", R"({"name": "skill", "rect": {}})");
        loader.AddTemplate("UI/BattlePanel/SkillCastCancel.prefab", R"({"name": "cancel", "rect": {},
            "children": [{"name": "img_Select", "rect": {}}, {"name": "img_NotSelect", "rect": {}},
                {"name": "rect_cancel", "rect": {"anchoredPosition": [-400, 0], "sizeDelta": [100, 100]}}]})");
        // Both interfaces are served by the same singleton. They stay installed beyond a single
        // test, so TearDown has to take them out again.
        IGuideBattle::Install(&GuideBattle::Instance());
        ITutorial::Install(&GuideBattle::Instance());
        Battle().Init();
        tower = &MakeTower();
        BattleSkills::AddActiveSkillByTower(*tower, 1, 0, 0, 0, 1, 1);
        // This is enough energy for the skill. With none, a press on the tower begins no drag, so
        // tests that cast more than once fill it up again.
        tower->SetCurEnergy(10);
        Put<AttributeTower>(*tower, "tower");
        animation = AddMonster();
        Step(2);
        // What the scripts heard while the battle was built must not count, since IsCast searches
        // this list.
        host.calls.clear();
    }

    // The views end first, while the tutorial interfaces that SetUp installed are still there.
    void TearDown() override {
        EndViews();
        IGuideBattle::Install(nullptr);
        ITutorial::Install(nullptr);
        UiFixture::TearDown();
    }

    // The monster stands at Pixel(5, 4), about 6.4 units from the tower and so outside the skill's
    // reach of 3. The returned reference is to its view's animation, whose ForceStop tells whether
    // a drag holds it still.
    static Ref<RenderComAnimateBase> AddMonster() {
        AttributeEnemy& monster = MakeMonster(100);
        monster.SetPosition(5, 0, 4);
        Battle().AddEntity(monster);
        return Views().SafeGetEntityBy(monster.ID())->ComAnimation;
    }

    static CastRangeMgr& Casting() { return CastRangeMgr::Instance(); }
    // Seen from straight above, x on the ground runs along the screen's x and z along its y.
    // Pixel(1, 2) is thus 64 pixels right of the middle and 128 above it.
    static Vec2 Pixel(float x, float z) { return kMiddle + Vec2{x, z} * kPixels; }

    // Presses on the tower and moves the finger in a second step, because the drag has to exist
    // before the movement can belong to it. The finger stays down, so the caller ends the drag. A
    // failed ASSERT leaves only this helper, not the test that called it.
    void Drag(Vec2 to) {
        Input::Touch(0, kMiddle);
        Step();
        ASSERT_TRUE(Casting().IsCanDrag());
        EXPECT_TRUE(BattleProxy::Instance().IsPause());
        EXPECT_TRUE(BlackBlockController::block->ActiveSelf());
        EXPECT_TRUE(animation->ForceStop);
        Input::Touch(0, to);
        Step();
    }

    static void Lift() {
        Input::Lift(0);
        Step();
    }

    // Checks the opposite of what Drag found, and that the cancel panel and the range can't be
    // found any more. The monster's animation may have gone with its battle, which counts as
    // released.
    void ExpectNothingLeft() const {
        EXPECT_FALSE(Casting().IsCanDrag());
        EXPECT_FALSE(BattleProxy::Instance().IsPause());
        EXPECT_FALSE(BlackBlockController::block->ActiveSelf());
        EXPECT_FALSE(SceneObject::Find("rect_cancel"));
        EXPECT_FALSE(SceneObject::Find("range"));
        EXPECT_TRUE(!animation || !animation->ForceStop);
    }

    // Looks for exactly one message, so a test that casts twice must clear host.calls in between
    // or the second cast makes this false.
    bool IsCast() const {
        return std::count(host.calls.begin(), host.calls.end(),
                          "Notify.CtrlCsToLua " + ToText(ConstCtrl::GuideEventOver)) == 1;
    }

    // Brings the tutorial to the point where it waits for the skill: the tower is its target in
    // the scene, with a touch area of 60 by 60, and (2, 0, 0) is the point it wants. In pixels
    // that point is Pixel(2, 0).
    GuideMgr& StartGuide() {
        GuideMgr& guide = GuideMgr::Instance();
        guide.Init(MakeTable());
        guide.SetGuideState(static_cast<int>(GuideMgr::eGuideState::Step));
        guide.SetBgRaycast(true);
        camera->GetTransform().SetParent(&SceneObject::Create("CamRoot")->GetTransform());
        MainCamera::Instance().Init();
        guide._doSearching(ToText(tower->ID()), GuideMgr::SCENE, "", "");
        guide._doSceneTarget();
        guide._doSceneNormal(0, 0);
        guide._setTouchSize(60, 60);
        guide.SetAppointedGuidePos(2, 0, 0, false);
        return guide;
    }

    // The skill keeps its target after the cast, so this can be read once the finger is lifted.
    Vec3 AimedAt() const { return tower->CurActiveSkill()->ActivePos; }

    Ref<AttributeTower> tower;
    Ref<RenderComAnimateBase> animation; // the monster's
};

TEST_F(CastRangeMgrTest, CastsWhereTheFingerIsLifted) {
    // The point is about 2.24 units away, within the reach of 3, so the aim must be the finger's
    // own place.
    Drag(Pixel(1, 2));
    EXPECT_TRUE(SceneObject::Find("rect_cancel"));
    EXPECT_NEAR(Vec3::Distance(SceneObject::Find("AOEArea")->GetTransform().Position(), {1, 0, 2}), 0, 0.01);
    Lift();
    EXPECT_TRUE(IsCast());
    EXPECT_NEAR(Vec3::Distance(AimedAt(), {1, 0, 2}), 0, 0.01);
    ExpectNothingLeft();
}

TEST_F(CastRangeMgrTest, ARangeThatComesLateShowsWhereTheFingerRests) {
    // Assets now wait until Arrive hands them over, so the whole drag happens before there is a
    // range to move. No Step follows the arrivals: the range has to take the finger's place as it
    // is loaded.
    loader.isSlow = true;
    Drag(Pixel(1, 2));
    while (loader.Waiting() > 0)
        loader.Arrive();
    EXPECT_NEAR(Vec3::Distance(SceneObject::Find("AOEArea")->GetTransform().Position(), {1, 0, 2}), 0, 0.01);
    Lift();
    ExpectNothingLeft();
}

// Away from the appointed point, the tutorial shows the range in place of the player's own.
TEST_F(CastRangeMgrTest, RangesThatComeLateShowOnlyTheShapesOfTheSkill) {
    StartGuide();
    loader.isSlow = true;
    Drag(Pixel(2, 0) + Vec2{0, 201});
    while (loader.Waiting() > 0)
        loader.Arrive();
    // Counts the parts by name. Both copies of the range come from a template with three children,
    // so counts of 1 and 0 show that each copy hides the shapes that it doesn't need.
    std::map<std::string, int> shown;
    for (const Transform* part :
         SceneRoot::Instance().GetRoot(RootTag::Entity)->GetComponentsInChildren<Transform>())
        ++shown[part->GetSceneObject().name];
    EXPECT_EQ(shown["range"], 2) << "where it should go, and where the finger is";
    EXPECT_EQ(shown["Range"], 1);
    EXPECT_EQ(shown["AOEArea"], 1);
    EXPECT_EQ(shown["FanSplit"], 0);
    Lift();
    ExpectNothingLeft();
}

TEST_F(CastRangeMgrTest, MonstersThatComeInADragStandStillToo) {
    Drag(Pixel(1, 2));
    // This one joins after the drag has stopped the others, so the hold has to be applied again in
    // a later step of the drag and not only at its start.
    const Ref<RenderComAnimateBase> late = AddMonster();
    Input::Touch(0, Pixel(1, 1));
    Step();
    EXPECT_TRUE(late->ForceStop);
    Lift();
    EXPECT_FALSE(late->ForceStop);
    ExpectNothingLeft();
}

TEST_F(CastRangeMgrTest, CastsNoFartherThanItReaches) {
    // The finger goes 4.5 units out. The direction is kept and the distance cut to 3, which gives
    // (0, 0, 3).
    Drag(Pixel(0, 4.5f));
    Lift();
    EXPECT_TRUE(IsCast());
    EXPECT_NEAR(Vec3::Distance(AimedAt(), {0, 0, 3}), 0, 0.01);
    ExpectNothingLeft();
}

TEST_F(CastRangeMgrTest, NothingIsLeftOfADragWithoutACast) {
    // Each entry ends the drag before the finger is lifted, or makes the lifting a cancel. The
    // first point, 400 pixels left of the middle, is the centre of rect_cancel. The tower's death
    // has to come last, because the rounds share one tower.
    const std::pair<const char*, std::function<void()>> ends[] = {
        {"released on the panel",
         [] {
             Input::Touch(0, kMiddle + Vec2{-400, 0});
             Step();
             EXPECT_TRUE(SceneObject::Find("img_Select"));
         }},
        {"the game loses the focus",
         [] { Facade::Channel(NotifyCtrl).DispatchCSAndLua<bool>(ConstCtrl::OnApplicationPause, true); }},
        {"the scripts cast the skill", [this] { SkillCasts::CastActiveSkillWithFacePos(*tower, {}); }},
        {"it plays by itself", [] { LevelSetup::SetIsGuaji(true); }},
        {"the tower dies", [this] { Battle().DeleteEnity(*tower); }}};
    for (const auto& [name, end] : ends) {
        SCOPED_TRACE(name);
        // An earlier round may have used up the energy, and without it Drag couldn't begin.
        tower->SetCurEnergy(10);
        Drag(Pixel(1, 2));
        end();
        Lift();
        // Also false when the scripts cast the skill themselves: the message that IsCast looks for
        // belongs to a cast by the player's drag.
        EXPECT_FALSE(IsCast());
        ExpectNothingLeft();
        // Automatic play would otherwise go on into the next round and keep the player from
        // dragging.
        LevelSetup::SetIsGuaji(false);
    }
}

TEST_F(CastRangeMgrTest, TheBattleEndsInADrag) {
    Drag(Pixel(1, 2));
    Battle().Clear();
    // Checked before the finger is lifted, as the end of the battle has to clean up by itself. The
    // later Lift then finds no drag and must not cast.
    ExpectNothingLeft();
    Lift();
    EXPECT_FALSE(IsCast());

    Battle().Init(); // the next one gets the panel out of the pool
    Step();
    const SceneObject& layer = ViewMgr::Instance().GetCanvasRect(ROOT_ABOVE_MAIN).GetSceneObject();
    const SceneObject* area = UtilGameObject::FindChild(&layer, "rect_cancel");
    ASSERT_TRUE(area);
    const Transform* panel = area->GetTransform().Parent();
    // Moving the panel between parents must leave it neither scaled nor shifted, or the cancel
    // area would no longer lie where the finger is tested against it.
    EXPECT_EQ(panel->LocalScale(), Vec3::One);
    EXPECT_EQ(panel->LocalPosition(), Vec3());
}

TEST_F(CastRangeMgrTest, OtherFingersAndUnreadyTowersDontCast) {
    Drag(Pixel(1, 2));
    // The drag belongs to finger 0. Neither the touch of finger 1 nor its lifting may end the drag
    // or cast the skill.
    Input::Touch(1, Pixel(-2, 0));
    Step();
    Input::Lift(1);
    Step();
    EXPECT_TRUE(Casting().IsCanDrag());
    Lift();
    EXPECT_TRUE(IsCast());

    tower->SetCurEnergy(0);
    Input::Touch(0, kMiddle);
    Step();
    EXPECT_FALSE(Casting().IsCanDrag());
    Lift();
}

TEST_F(CastRangeMgrTest, TheRangeFollowsItsFingerWhileAnotherRests) {
    // It is down before the finger that drags, so the first touch in the list is the wrong one.
    // The range has to follow the finger that began the drag.
    Input::Touch(1, Pixel(-5, 0)); // that of the hand that holds the device
    Step();
    Drag(Pixel(1, 2));
    EXPECT_NEAR(Vec3::Distance(SceneObject::Find("AOEArea")->GetTransform().Position(), {1, 0, 2}), 0, 0.01);
    Lift();
    EXPECT_TRUE(IsCast());
    ExpectNothingLeft();
}

TEST_F(CastRangeMgrTest, ATapShowsTheRangeOfTheTowerInFrontOfMonsters) {
    BattleSkills::AddNormalSkill(*tower, 1, 1, -1, -1);
    // Without energy the press can't begin a drag, so it remains a tap.
    tower->SetCurEnergy(0);
    tower->RangeData = std::make_shared<RangeDisplayData>();
    Ref<AttributeTower> shown;
    Facade::AddViewListener<AttributeTower*>(ConstView::ShowTowerRange,
                                             [&](int, AttributeTower* one) { shown = one; });
    // Starts with the tower in shown, so a false result means that the listener was told of
    // something else, as when the range is to be hidden.
    const auto tap = [&](Vec2 place) {
        shown = tower;
        Tap(place);
        return shown == tower;
    };
    EXPECT_TRUE(tap(kMiddle));
    EXPECT_FALSE(tap(Pixel(-4, -3))) << "the ground";
    EXPECT_FALSE(tap(Pixel(5, 4)));
    EXPECT_TRUE(BattleProxy::Instance().Datas.IsSetedFocusID()) << "the monster is marked";
    Battle().PauseBattle();
    EXPECT_FALSE(tap(kMiddle));
    Battle().ResumeBattle();
}

TEST_F(CastRangeMgrTest, AFingerFindsTheMonsterBehindTheScenery) {
    SceneObject* tree = SceneObject::Create("tree");
    tree->AddComponent<BoxCollider>();
    // The tree has the monster's x and z but stands 5 units higher, so from above it is hit first.
    // The ASSERT makes sure of this, since otherwise the search would never have to look past the
    // first collider.
    tree->GetTransform().SetPosition({5, 5, 4});
    const Vec2 place = camera->WorldToScreen({5, 5, 4}).ToVec2();
    ASSERT_EQ(&UtilBattle::GetHits(place).front().collider->GetSceneObject(), tree);
    const AttributeEntity* found = UtilBattle::GetFirstHitEntity(place);
    ASSERT_TRUE(found);
    EXPECT_EQ(found->ConfigId(), 7);
    EXPECT_FALSE(UtilBattle::GetFirstHitEntity(Pixel(-4, -3)));
}

TEST_F(CastRangeMgrTest, ScriptsHearWhereAnAreaWasPlaced) {
    // Touches the ground once and takes the calls out of the host, so each answer rests only on
    // the messages of its own touch.
    const auto isTold = [this] {
        Input::Touch(0, Pixel(-3, -2));
        Step();
        Lift();
        return std::ranges::any_of(std::exchange(host.calls, {}), [](const std::string& call) {
            return call.starts_with("Notify.ViewCsToLua " + ToText(ConstView::BattleSkillTouchEnd));
        });
    };
    EXPECT_FALSE(isTold());
    SkillCasts::SelectAssembleSkill(2, 2, static_cast<int>(eRangeType::Circle));
    EXPECT_TRUE(isTold());
    SkillCasts::CancelSelectAssembleSkill();
    EXPECT_FALSE(isTold());

    SkillCasts::ShowAssembleSkillRange(2, 2, static_cast<int>(eRangeType::Rect));
    const auto* gestures = SceneRoot::Instance().GetRoot(RootTag::Event)->GetComponent<TouchGestures>();
    // Showing a range takes the gestures out of UI mode. Cancelling has to bring it back at once,
    // even though the finger is still down.
    EXPECT_FALSE(gestures->isUiMode);
    Input::Touch(0, Pixel(-3, -2));
    Step();
    Input::Touch(0, Pixel(-2, -2));
    Step();
    const SceneObject* shape = SceneObject::Find("area/RectPlane");
    ASSERT_TRUE(shape);
    EXPECT_EQ(shape->GetComponent<Renderer>()->GetMaterial()->Get<Color>("_Color"), (Color{0, 0, 1, 1}));
    SkillCasts::CancelSelectAssembleSkill(); // with the finger down
    EXPECT_FALSE(SceneObject::Find("area"));
    EXPECT_TRUE(gestures->isUiMode);
    Lift();
}

// The tutorial wants the skill at one point. Its touch area lies over the tower.
TEST_F(CastRangeMgrTest, TheTutorialAllowsOnlyTheAppointedPoint) {
    GuideMgr& guide = StartGuide();
    const EntityBattle& view = *BattleRender::Instance().SafeGetEntityBy(tower->ID());
    // The distant point comes first because the energy isn't filled up in between: a drag that the
    // tutorial refuses must leave the skill ready for the next.
    for (const float distance : {201.0f, 199.5f}) {
        Drag(Pixel(2, 0) + Vec2{0, distance});
        const bool isNear = distance < GuideMgr::DISTANCE_APPOINTED_POS;
        Lift();
        Step();
        EXPECT_EQ(IsCast(), isNear) << distance;
        EXPECT_EQ(view.View->layer, ConstLayer::FxLayer) << "it stays above the tutorial's mask";
        ExpectNothingLeft();
    }
    // The finger was lifted 199.5 pixels away, some 3.1 units on the ground, yet the skill goes to
    // the appointed point itself and not to the finger.
    EXPECT_NEAR(Vec3::Distance(AimedAt(), {2, 0, 0}), 0, 0.02);
    guide._clearSceneTarget();
    EXPECT_EQ(view.View->layer, ConstLayer::Attacker);

    host.calls.clear();
    tower->SetCurEnergy(10);
    Drag(Pixel(2, 0));
    // Stopping the tutorial in the middle of a drag ends the drag too, so the later Lift has
    // nothing to cast.
    guide._doStop();
    ExpectNothingLeft();
    Lift();
    EXPECT_FALSE(IsCast());
}

// The scripts lift the tower whenever the player doesn't drag.
TEST_F(CastRangeMgrTest, AfterASkillThatStopsTheBattleTheTowerIsBelowTheMaskAgain) {
    BattleSkills::AddActiveSkillByTower(*tower, 2, 0, 0, 0, 1, 1);
    tower->SetCurEnergy(10);
    const SceneObject& view = BattleRender::Instance().SafeGetEntityBy(tower->ID())->GetSceneObject();
    // Collects the layer of each part, inactive ones included, because a part may have a layer of
    // its own that the root wouldn't show.
    const auto layers = [&view] {
        std::vector<int> found;
        for (const Transform* part : view.GetComponentsInChildren<Transform>(true))
            found.push_back(part->GetSceneObject().layer);
        return found;
    };
    const std::vector<int> before = layers();
    Battle().StartBattle();
    GuideMgr& guide = StartGuide();
    Drag(Pixel(2, 0));
    // The tutorial lets go of the tower during the drag, then takes it and lets go again while the
    // cast holds the battle. None of this may put the layers back early, nor make the skill
    // remember the raised layers as the ones to restore.
    guide._clearSceneTarget();
    Lift();
    ASSERT_TRUE(BattleProxy::Instance().IsPause());
    guide._doSceneTarget();
    guide._clearSceneTarget();
    guide._doStop();
    EXPECT_NE(layers(), before) << "the skill shows it";
    Step(20);
    EXPECT_FALSE(BattleProxy::Instance().IsPause());
    EXPECT_EQ(layers(), before);
}

// As when a script forgets to begin the step.
TEST_F(CastRangeMgrTest, APressBesideTheTutorialsTowerLeavesNothingBehind) {
    GuideMgr& guide = StartGuide();
    guide.SetGuideState(static_cast<int>(GuideMgr::eGuideState::Stop));
    // The area now reaches 300 pixels to each side, so a tap 250 pixels from the middle falls
    // inside it, though it is almost 4 units away from the tower.
    guide._setTouchSize(600, 600);
    Tap(kMiddle + Vec2{250, 0});
    EXPECT_FALSE(Casting().IsCanDrag());
    EXPECT_FALSE(BattleProxy::Instance().IsPause());
}

} // namespace
} // namespace Orvan
