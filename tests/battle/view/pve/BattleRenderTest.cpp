/*
 * Puts towers, monsters and effects into a battle that is being watched and checks what the scene
 * then shows: models, layers, colours, sizes, turns and animation states. A test creates an
 * attribute object, hands it to Put to get a view, changes the attributes or calls Views(), and
 * lets UpdateRender or an engine step carry the change into the scene. The fake loader has two
 * modes: models come at once, or with isSlow they queue until Arrive delivers one, which lets a
 * test change or delete an entity in between. Many tests also look at what goes back to
 * ModelPoolMgr, because the next entity draws the same model object from there and must find it as
 * it was at first.
 */
#include "WatchedLevel.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/view/effects/AnimBehaviours.h"
#include "battle/view/pve/EntityTower.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilClick.h"
#include "engine/device/Device.h"
#include "engine/scene/Animator.h"
#include "engine/scene/Renderer.h"
#include "engine/scene/Tween.h"
#include "support/ConsoleLog.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// The parts are looked up by name: turn carries the animator and is what a tower rotates, the two
// weapon nodes take the bow and the quiver. Both clips last 1, which the attack speed test relies
// on.
constexpr const char* kBody = R"({"name": "body", "children": [
    {"name": "turn", "components": [{"type": "Orvan.Animator", "clips": ["stand", "attack"], "lengths": [1, 1]}]},
    {"name": "_weaponLeft"}, {"name": "_weaponRight"}, {"name": "top"}, {"name": "bottom"}
]})";

class BattleRenderTest : public WatchedLevel {
protected:
    // The base comes first because it prepares the loader that is used right after it. The two
    // Role paths are the monster shapes 5 and 6 that the shape tests ask for.
    void SetUp() override {
        WatchedLevel::SetUp();
        Device::quality = 0; // no shadows
        for (const char* path : {"tower", "monster", "Battle/Role/5.prefab", "Battle/Role/6.prefab"})
            AddModel(path);
        mLoader.AddTemplate("bow", R"({"name": "bow"})");
        mLoader.AddTemplate("quiver", R"({"name": "quiver"})");
    }

    // Device::quality is static and outlives the test, so it has to go back to 3 here or later
    // tests would run with 0.
    void TearDown() override {
        Device::quality = 3;
        WatchedLevel::TearDown();
    }

    // With a renderer, to see its colours.
    void AddModel(const std::string& path) {
        // The renderer is added to the prefab itself, so copies made from it later have one too.
        // It has to happen before the first entity asks for the path.
        SceneObject* model = mLoader.AddTemplate(path, kBody).Prefab();
        model->AddComponent<Renderer>()->sharedMaterials = {Material::Create(nullptr)};
    }

    // Weapons and ShowUp are set before Put, so they are already there when the view is made. The
    // bow, under "0", ends up at _weaponLeft and the quiver, under "1", at _weaponRight.
    AttributeTower& PutTower(int showUp = 0) {
        AttributeTower& tower = MakeTower(1, {3, 0, 0});
        tower.ShowUp = showUp;
        tower.AddWeapon("0", "bow");
        tower.AddWeapon("1", "quiver");
        return Put<AttributeTower>(tower, "tower");
    }

    static AttributeEnemy& PutMonster() { return Put<AttributeEnemy>(MakeMonster(100), "monster"); }

    // A material that was never coloured has no _ColorBlend. Clear stands in for it, so a test can
    // simply compare the alpha with 0.
    static Color Tint(const AttributeEntity& entity) {
        const Material* material = Views().GetEntityBy(entity)->View->GetComponent<Renderer>()->GetMaterial();
        return material->Has("_ColorBlend") ? material->Get<Color>("_ColorBlend") : Color::Clear;
    }
};

// Covers the loading order of body and weapons, a deletion in the middle of it, and the final
// release of what was loaded. LoadModel counts the models still being loaded: it is 1 while the
// first tower lacks its weapons, and must fall to 0 even though the second tower never gets
// finished.
TEST_F(BattleRenderTest, ModelsArriveInPartsAndGoBack) {
    mLoader.isSlow = true;
    AttributeTower& tower = PutTower();
    AttributeEnemy& monster = PutMonster();
    mLoader.Arrive();
    mLoader.Arrive(); // both bodies; the tower waits for its bow
    const EntityBattle& view = *Views().GetEntityBy(tower);
    EXPECT_FALSE(view.IsFinish);
    EXPECT_TRUE(monster.IsFinishRender);
    EXPECT_EQ(UtilClick::LoadModel, 1);

    Battle().DeleteEnity(monster);
    AttributeTower& gone = PutTower();
    mLoader.Arrive(); // the bow
    mLoader.Arrive(); // the body of the second tower, which goes while its bow is on its way
    Battle().DeleteEnity(gone);
    // Arrivals can ask for more, as a body asks for its weapons, so the queue is drained until
    // nothing waits instead of a fixed number of times.
    while (mLoader.Waiting() > 0)
        mLoader.Arrive();
    EngineLoop::Step(0.1f);

    EXPECT_EQ(UtilClick::LoadModel, 0);
    // Views are named after the entity's ID, so this shows that neither the deleted monster nor
    // the second tower left an object under the root.
    EXPECT_THAT(Names(RootTag::Entity), ElementsAre(std::to_string(tower.ID())));
    EXPECT_TRUE(view.IsFinish);
    EXPECT_TRUE(view.View->GetTransform().Find("_weaponLeft/bow"));
    EXPECT_TRUE(view.View->GetTransform().Find("_weaponRight/quiver"));
    EXPECT_TRUE(ModelPoolMgr::Instance().ContainKey("monster"));
    EXPECT_TRUE(ModelPoolMgr::Instance().ContainKey("tower")) << "the second one's";

    // Models in the pool still hold on to their assets. Only after the last tower is deleted and
    // the pool cleared can the counts reach 0; one left above it would mean that some path through
    // the loading kept a reference.
    Battle().DeleteEnity(tower);
    ModelPoolMgr::Instance().Clear();
    EngineLoop::Step(0.1f);
    for (const char* path : {"tower", "monster", "bow", "quiver"})
        EXPECT_EQ(mLoader.Load(path)->RetainCount(), 0) << path;
}

TEST_F(BattleRenderTest, TheLogSaysOnceWhatATowersModelLacks) {
    // The animator sits on the root here and there is no turn child, so the model can play clips
    // but has nothing to rotate.
    mLoader.AddTemplate("stump", R"({"name": "stump", "components": [
        {"type": "Orvan.Animator", "clips": ["stand", "attack"], "lengths": [1, 1]}]})");
    const ConsoleLog log;
    // Three towers share the model, and two of them ask for the missing clip. The part is
    // therefore missed three times and the clip twice, yet each message may appear once. The first
    // tower's clip exists and adds no line of its own.
    for (const char* clip : {"attack", "atack", "atack"}) {
        AttributeTower& tower = Put<AttributeTower>(MakeTower(1, {3, 0, 0}), "stump");
        tower.Skills->AnimationName = clip;
        tower.SetAnimation(eAnimationState::Attack);
        Battle().UpdateRender(tower);
    }
    EXPECT_THAT(log, ElementsAre("stump has no part turn, so this tower follows no target",
                                 "the model stump has no clip atack for its skill"));
}

TEST_F(BattleRenderTest, AMonsterAmongTheSimpleTowersLooksLikeAMonster) {
    AttributeEnemy& monster = MakeMonster(100);
    // Set before Put, so the view is created while the category says tower and the object is an
    // AttributeEnemy. It must still finish like any monster's.
    monster.Category = eEntityCategory::SimpleTower; // scripts may
    Put<AttributeEnemy>(monster, "monster");
    Battle().UpdateRender(monster);
    EXPECT_TRUE(Views().GetEntityBy(monster)->IsFinish);
}

TEST_F(BattleRenderTest, ABattleMayEndWhileATowerEnters) {
    struct Ender {
        // Clears the whole battle from inside a notification, while the code that put the tower is
        // still running. That code has to cope with its entity being gone when the call returns,
        // and the test ignores the returned references for the same reason.
        void End(std::int32_t, AttributeEntity*) { Battle().Clear(); }
    } ender;
    auto& commands = Facade::Channel(NotifyCtrl);
    commands.AddListener<AttributeEntity*>(ConstCtrl::BattleActiveSkillRefresh, {&ender, &Ender::End});
    PutTower();
    PutTower(4); // in a cut-scene
    // The listener holds the address of the local ender, so it must be gone before the test ends.
    commands.RemoveListener<AttributeEntity*>(ConstCtrl::BattleActiveSkillRefresh, {&ender, &Ender::End});
    EXPECT_THAT(Names(RootTag::Entity), IsEmpty());
    // Two towers entered, but there is one of each model: the second tower took what the first had
    // given back.
    EXPECT_THAT(Names(RootTag::Pool), ElementsAre("bow", "quiver", "tower"));
}

TEST_F(BattleRenderTest, AnAttackLastsAsLongAsItsSkillSays) {
    AttributeTower& tower = PutTower();
    tower.Skills->AnimationName = "attack";
    // Factor 0.5 times animation time 2 is 1, exactly the length of the attack clip in kBody. The
    // expected speed of 2 is thus the same number as the battle speed set below.
    tower.Skills->AnimationRenderFactor = 0.5f;
    tower.Skills->CurrentConfigAnimTime = 2;
    State().SetSpeed(2);
    tower.SetAnimation(eAnimationState::Attack);
    Battle().UpdateRender(tower);
    const auto* animator = Views().GetEntityBy(tower)->View->GetComponentInChildren<Animator>();
    EXPECT_EQ(animator->State(), "attack");
    EXPECT_FLOAT_EQ(animator->Speed(), 2);
}

// Two monsters with the same model show whether a colour stays with its owner. The flash must rise
// on one alone and fade by itself, while the forced colour has to survive a change of shape, the
// other monster's removal and the way back.
TEST_F(BattleRenderTest, OneHitFlashesAndAForcedColourStays) {
    AttributeEnemy &hit = PutMonster(), &burning = PutMonster();
    // DefaultHit is shared by whoever is hit. The last line of the test checks that its target
    // alpha is still 250/255, since a flash that wrote its progress into it would spoil the
    // following ones.
    hit.ColorData = ShaderData::DefaultHit;
    hit.ColorData->ResetHitColor();
    Views().SetColorAutoRestore(hit);
    EngineLoop::Step(0.2f);
    // At 0.2 s the flash is at its height, 250/255 or about 0.98; at 0.4 s it has gone back to 0.
    EXPECT_NEAR(Tint(hit).a, 250 / 255.0f, 0.01f);
    EXPECT_EQ(Tint(burning).a, 0);
    EngineLoop::Step(0.2f);
    EXPECT_NEAR(Tint(hit).a, 0, 0.01f);

    // A duration of 4 is far longer than the steps of 0.2 s that follow, so the red cannot run out
    // before the last check.
    const auto red = std::make_shared<ShaderData>(ShaderData{.ColTo = Color::Red, .Duration = 4});
    burning.ColorForce().push_back(red);
    Views().ForceSetColor(burning);
    EngineLoop::Step(0.2f);
    EXPECT_EQ(Tint(burning), Color::Red);
    Views().OnChangeShape(burning, 5);
    EXPECT_EQ(Views().GetEntityBy(burning)->View->name, "Battle/Role/5.prefab");
    Battle().DeleteEnity(hit);
    EngineLoop::Step(0.2f);
    EXPECT_EQ(Tint(burning), Color::Red);
    Views().RecoverShape(burning);
    EngineLoop::Step(0.2f);
    EXPECT_EQ(Tint(burning), Color::Red);
    EXPECT_EQ(ShaderData::DefaultHit->ColTo.a, 250 / 255.0f);
}

// The colour is put into the entity's list before it has a view, and nobody calls ForceSetColor
// afterwards. The view has to look at the list itself, both when the model comes at once and when
// it comes late.
TEST_F(BattleRenderTest, AColourFromBeforeTheModelCameIsShown) {
    for (const bool isSlow : {false, true}) {
        mLoader.isSlow = isSlow;
        Settings::IsStarter = false; // the scripts begin a battle as they start
        AttributeEnemy& burning = MakeMonster(100);
        burning.ColorForce().push_back(
            std::make_shared<ShaderData>(ShaderData{.ColTo = Color::Red, .Duration = 4}));
        Put<AttributeEnemy>(burning, "monster");
        while (mLoader.Waiting() > 0)
            mLoader.Arrive();
        // Static as well: it must be true again before the assertion, which may leave the test.
        Settings::IsStarter = true;
        EngineLoop::Step(0.2f);
        ASSERT_TRUE(burning.IsFinishRender) << isSlow;
        EXPECT_EQ(Tint(burning), Color::Red) << isSlow;
    }
}

// A state change swaps the material on the renderer. The flash must work before and after the
// swap, and the next user of the pooled model must get neither the angry material nor the colour.
TEST_F(BattleRenderTest, AnAngryMonsterFlashesAndLeavesItsModelAsItWas) {
    SceneObject* model = mLoader.AddTemplate("wanderer", kBody).Prefab();
    auto* renderer = model->AddComponent<Renderer>();
    renderer->sharedMaterials = {Material::Create(nullptr)};
    auto* config = model->AddComponent<StateChangeConfig>();
    config->TargetRenderer = renderer;
    config->AlterMat = Material::Create(nullptr);
    // _Mood is merely a marker: the ordinary material lacks it, so Has("_Mood") tells which of the
    // two the renderer carries.
    config->AlterMat->Set("_Mood", Color::Red);
    const auto put = []() -> AttributeEnemy& { return Put<AttributeEnemy>(MakeMonster(100), "wanderer"); };
    const auto isAngry = [](const AttributeEntity& entity) {
        return Views().GetEntityBy(entity)->View->GetComponent<Renderer>()->GetMaterial()->Has("_Mood");
    };
    AttributeEnemy& monster = put();
    // Stops 0.2 s into the flash, near its peak of 0.98, and returns the alpha there. Each caller
    // therefore goes on while the model is still coloured.
    const auto flash = [&monster] {
        monster.ColorData = ShaderData::DefaultHit;
        monster.ColorData->ResetHitColor();
        Views().SetColorAutoRestore(monster);
        EngineLoop::Step(0.2f);
        return Tint(monster).a;
    };
    EXPECT_GT(flash(), 0.9f);
    // The first flash hasn't faded yet at this point, so the swap happens in the middle of it.
    Views().ChangeState(monster);
    EXPECT_TRUE(isAngry(monster));
    EXPECT_GT(flash(), 0.9f);
    const Ref<SceneObject> used = Views().GetEntityBy(monster)->View;
    Battle().DeleteEnity(monster);
    AttributeEnemy& next = put();
    // Proves that the very same object was drawn from the pool; without that, the two checks below
    // would say nothing about its clean-up.
    EXPECT_EQ(Views().GetEntityBy(next)->View, used);
    EXPECT_FALSE(isAngry(next));
    EXPECT_EQ(Tint(next).a, 0);
}

// Three requests overlap while loading is slow. The answer to the first is out of date when it
// comes, and must not replace the monster's own model.
TEST_F(BattleRenderTest, OnlyTheLastShapeComesAndToWhereTheMonsterIs) {
    AttributeEnemy& monster = PutMonster();
    const EntityBattle& view = *Views().GetEntityBy(monster);
    const Ref<SceneObject> own = view.View;
    mLoader.isSlow = true;
    Views().OnChangeShape(monster, 5);
    Views().RecoverShape(monster);
    Views().OnChangeShape(monster, 6);
    // The monster moves while no new model is there yet, so the late one has to take the position
    // of the moment it arrives and not that of the request.
    monster.SetPosCurrent({4, 0, 2});
    Battle().UpdateRender(monster);
    mLoader.Arrive();
    EXPECT_EQ(view.View, own);
    mLoader.Arrive();
    EXPECT_EQ(view.View->name, "Battle/Role/6.prefab");
    EXPECT_EQ(view.View->GetTransform().Position(), Vec3(4, 0, 2));
    // The own model is hidden rather than given up, because RecoverShape needs it again.
    EXPECT_FALSE(own->ActiveSelf());
}

// The triggers come while the bodies are still on their way, so there is no model to exchange yet.
// The view must find out on arrival whether a shape is in force: with isOver the change back was
// sent too, and the entity's own model has to stay. The same number 5 leads towers to
// Constellation and monsters to Role.
TEST_F(BattleRenderTest, AShapeFromBeforeTheModelCameIsShownWhileItLasts) {
    AddModel("Battle/Constellation/5.prefab");
    mLoader.isSlow = true;
    for (const bool isOver : {false, true}) {
        SCOPED_TRACE(isOver);
        AttributeTower& tower = PutTower();
        AttributeEnemy& monster = PutMonster();
        tower.AddComp<ComChangeShape>()->resId = 5;
        monster.AddComp<ComSheep>()->ModelId = 5;
        for (AttributeEntity* entity :
             {static_cast<AttributeEntity*>(&tower), static_cast<AttributeEntity*>(&monster)}) {
            // Both entities get the same pair of triggers, in this order, before a single model
            // has been delivered.
            entity->SendTrigger<TriggerChangeShape>();
            if (isOver) entity->SendTrigger<TriggerShapeChangeBack>();
        }
        while (mLoader.Waiting() > 0)
            mLoader.Arrive();
        const auto look = [](const AttributeEntity& of) { return Views().GetEntityBy(of)->View->name; };
        EXPECT_EQ(look(tower), isOver ? "tower" : "Battle/Constellation/5.prefab");
        EXPECT_EQ(look(monster), isOver ? "monster" : "Battle/Role/5.prefab");
    }
}

// Stunned has no animation state of its own: whatever runs goes on. A monster that was stunned
// before its model came has nothing running, so it falls back to stand. The state is compared by
// name, and kBody needs no run clip for that.
TEST_F(BattleRenderTest, WhoIsStunnedBeforeItsModelComesStandsThere) {
    mLoader.isSlow = true;
    AttributeEnemy& monster = PutMonster();
    monster.SetAnimation(eAnimationState::Stunned);
    mLoader.Arrive();
    const auto* animator = Views().GetEntityBy(monster)->View->GetComponentInChildren<Animator>();
    EXPECT_EQ(animator->State(), "stand");
    monster.SetAnimation(eAnimationState::Move);
    Battle().UpdateRender(monster);
    monster.SetAnimation(eAnimationState::Stunned);
    Battle().UpdateRender(monster);
    EXPECT_EQ(animator->State(), "run") << "goes on";
}

TEST_F(BattleRenderTest, ASheepGetsItsOwnSizeBack) {
    AttributeEnemy& monster = PutMonster();
    monster.SetScale(1.5f);
    Battle().UpdateRender(monster);
    const Transform& model = Views().GetEntityBy(monster)->View->GetTransform();
    // ModelId isn't set, so the monster's own model is the one that is scaled. The 3 replaces the
    // 1.5 and isn't multiplied with it, which would give 4.5; one render is enough in both
    // directions.
    monster.AddComp<ComSheep>()->SheepScale = 3; // its model is still on its way
    monster.SetIsInSheepState(true);
    Battle().UpdateRender(monster);
    EXPECT_EQ(model.LocalScale().x, 3);
    monster.SetIsInSheepState(false);
    Battle().UpdateRender(monster);
    EXPECT_EQ(model.LocalScale().x, 1.5f);
}

TEST_F(BattleRenderTest, AnotherShapeStandsAboveTheMaskAndTakesNoSizeAlong) {
    AttributeEnemy& monster = PutMonster();
    monster.SetScale(1);
    Battle().UpdateRender(monster);
    const EntityBattle& view = *Views().GetEntityBy(monster);
    const Ref<SceneObject> own = view.View;
    // Taken before the selection, as the layer that both models must come back to.
    const int ground = own->layer;
    // Selected before the change of shape, so the new model has to take over the raised layer, and
    // the own model, raised as well, has to lose it although it is out of use when the selection
    // ends.
    Views().SetSelected(monster, true);
    Views().OnChangeShape(monster, 5);
    const Ref<SceneObject> other = view.View;
    EXPECT_EQ(other->layer, ConstLayer::FxLayer);
    Views().SetSelected(monster, false);
    EXPECT_EQ(other->layer, ground);

    monster.SetScale(2);
    // Growth takes many renders: the size test at the end of the file reaches full size by the
    // 86th, so 90 are enough here.
    for (int i = 0; i < 90; ++i)
        Battle().UpdateRender(monster);
    Views().RecoverShape(monster);
    Battle().UpdateRender(monster);
    EXPECT_EQ(view.View, own);
    EXPECT_EQ(own->layer, ground);
    EXPECT_EQ(own->GetTransform().LocalScale().x, 2);
    // The shape that was given back must be at size 1 again, although its monster had grown to 2
    // while wearing it.
    EXPECT_EQ(other->GetTransform().LocalScale().x, 1);
}

TEST_F(BattleRenderTest, AnotherShapeTurnsWithTheTowerAndGoesBackStraight) {
    AddModel("Battle/Constellation/5.prefab");
    AttributeTower& tower = PutTower();
    // The target lies far off to the side, so a render that follows it must change the angle of
    // turn.
    tower.SetPosDst({100, 0, 50});
    const EntityBattle& view = *Views().GetEntityBy(tower);
    Views().OnChangeShape(tower, 5);
    const Ref<SceneObject> other = view.View;
    const auto turn = [&] { return other->GetTransform().Find("turn")->LocalEuler(); };
    const Vec3 straight = turn();
    State().Datas.Towers.Render(State().Datas);
    EXPECT_NE(turn(), straight);
    Views().RecoverShape(tower);
    // The variable other still points to the shape after it was given back, which allows a look at
    // it in the pool.
    EXPECT_EQ(turn(), straight) << "its next user finds it so";
}

// The tower stands at x 3, z 0. Seen from there the targets lie at about 202, 169, 81, 349 and 22
// degrees, so the turns pass both 180 and the jump from 360 to 0. Model and logic must agree after
// every single render, not just once the turn is over.
TEST_F(BattleRenderTest, ATowerIsSeenToTurnAsItDoes) {
    AttributeTower& tower = PutTower();
    const Transform& turn = *Views().GetEntityBy(tower)->View->GetTransform().Find("turn");
    for (const auto& [x, z] :
         {std::pair(1.0f, -5.0f), {4.0f, -5.0f}, {9.0f, 1.0f}, {2.0f, 5.0f}, {5.0f, 5.0f}}) {
        tower.SetPosDst({x, 0, z});
        for (int i = 0; i < 3; ++i) {
            Battle().UpdateRender(tower);
            const float ahead = turn.Euler().y - tower.TurnAngle - AttributeTower::ForwardAngle;
            // Angles may differ by whole turns. The remainder takes the nearest multiple of 360,
            // so 359.995 counts as -0.005 and passes.
            EXPECT_NEAR(std::remainder(ahead, 360), 0, 0.01f) << x << " " << z;
        }
    }
}

TEST_F(BattleRenderTest, ATowerLooksWhereItsPlayerAimsAndTurnsOnFromThere) {
    AttributeTower& tower = PutTower();
    const Transform& turn = *Views().GetEntityBy(tower)->View->GetTransform().Find("turn");
    const auto look = [&turn] { return std::round(turn.Euler().y); };
    EXPECT_EQ(look(), 180);
    Battle().PauseBattle();
    // From the tower at x 3, the point (9, 0) lies along +x and gives 90, (9, 6) gives 45 and (3,
    // 6) straight along +z gives 0. No render takes place in between: aiming has to work at once,
    // even in a paused battle.
    for (const auto& [x, z, angle] : {std::tuple(9.0f, 0.0f, 90), {9.0f, 6.0f, 45}, {3.0f, 6.0f, 0}}) {
        tower.ForceFacePos(x, 0, z);
        EXPECT_EQ(look(), angle);
    }
    Battle().ResumeBattle();
    tower.SetPosDst({9, 0, 0});
    Battle().UpdateRender(tower);
    // The turn starts at 0, where the last aim left it, and not at the angle before the pause. One
    // render covers about 28 of the 90 degrees, and ten in all reach the goal.
    EXPECT_NEAR(look(), 28, 1);
    for (int i = 0; i < 9; ++i)
        Battle().UpdateRender(tower);
    EXPECT_EQ(look(), 90);
}

// The mark hangs on the monster's model, which goes to the pool and may serve the next monster.
// The arrow has to come off before that, or it would be seen again on a monster that was never
// hit.
TEST_F(BattleRenderTest, HitMarksDontGoOnWithTheModel) {
    mLoader.AddTemplate("Battle/Bullet/9.prefab", R"({"children": [{"name": "arrow"}]})");
    UseRows<Config::ConfigCfgHitMark>(R"({1:{"effectRes":"9","stayPoint":3,"stayTime":60}})");
    AttributeEnemy &monster = PutMonster(), &shot = PutMonster();
    Views().ShowHitMark(monster, shot, 1);
    EXPECT_TRUE(SceneObject::Find("arrow"));
    Battle().DeleteEnity(monster);
    EngineLoop::Step(0.1f);
    PutMonster();
    EXPECT_FALSE(SceneObject::Find("arrow"));
}

TEST_F(BattleRenderTest, AnEffectAboveTheMaskStaysThereAfterItsSkill) {
    AddModel("flash");
    auto* effect = BattleFactory::Create<AttributeEffect>();
    effect->InitAttri(1);
    // Such an effect belongs in the effect layer for good. Ending the selection must not lower it
    // as it does with a monster.
    effect->SetNeedSetViewAsFxLayer(true);
    Put<AttributeEffect>(*effect, "flash");
    Views().SetSelected(*effect, true);
    Views().SetSelected(*effect, false);
    EXPECT_EQ(Views().GetEntityBy(*effect)->View->layer, ConstLayer::FxLayer);
    Battle().DeleteEnity(*effect);
    // Draws the model from the pool again to see that the raised layer wasn't kept for other
    // users.
    EXPECT_NE(ModelPoolMgr::Instance().LoadSync("flash", ResourceRefType::Other)->layer, ConstLayer::FxLayer);
}

TEST_F(BattleRenderTest, NoSecondViewForAnIdIsLeftBehind) {
    AttributeEnemy& monster = PutMonster();
    // Put has already made a view for this monster. Deleting it once must remove both views, since
    // the later one shares the ID.
    Views().AddEntity(monster);
    Battle().DeleteEnity(monster);
    EngineLoop::Step(0.1f);
    EXPECT_THAT(Names(RootTag::Entity), IsEmpty());
    EXPECT_EQ(SceneObject::FindComponent<EntityBattle>(), nullptr);
}

TEST_F(BattleRenderTest, EnergyFliesToATowerThatStillStands) {
    constexpr const char* kBall = "Battle/Pendant/EnenyFx.prefab";
    mLoader.AddTemplate(kBall, R"({"name": "ball"})");
    AttributeTower& tower = PutTower();
    // Leaves room for both balls: 30 and 30 make 60.
    tower.SetMaxEnergy(100);
    // While the ball flies it is missing from the pool, and its return marks the end of the
    // flight. The loop gives it at most 100 steps of 0.03 s, or 3 s. With the tower gone the ball
    // must still come back, so the last call doesn't look at the energy.
    const auto fly = [&](bool isTowerGone) {
        Views().FlyEnergyBall({10, 0, 0}, {}, tower, 30);
        EXPECT_FALSE(ModelPoolMgr::Instance().ContainKey(kBall));
        if (isTowerGone) Battle().DeleteEnity(tower);
        for (int i = 0; i < 100 && !ModelPoolMgr::Instance().ContainKey(kBall); ++i)
            EngineLoop::Step(0.03f);
        EXPECT_TRUE(ModelPoolMgr::Instance().ContainKey(kBall));
        return tower.CurEnergy();
    };
    EXPECT_EQ(fly(false), 30);
    EXPECT_EQ(fly(false), 60);
    fly(true);
}

TEST_F(BattleRenderTest, OnlyTheTouchedTowerShowsItsRange) {
    UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"skillType":1,"attackRange":10}})");
    mLoader.AddTemplate("Battle/Pendant/TowerSkillRange.prefab", R"({"name": "ring"})");
    // The different x positions, 3 and 9, identify the towers in the list that rings() returns.
    AttributeTower* towers[] = {&MakeTower(1, {3, 0, 0}), &MakeTower(1, {9, 0, 0})};
    for (AttributeTower* tower : towers) {
        Put<AttributeTower>(*tower, "tower");
        BattleSkills::AddNormalSkill(*tower, 1, 1, -1, -1); // after its model, which came at once
    }
    // Collects the x of every visible ring below the entity views. Child may give null, and a
    // hidden ring still exists, hence both conditions.
    const auto rings = [] {
        std::vector<float> places;
        const Transform& root = SceneRoot::Instance().GetRoot(RootTag::Entity)->GetTransform();
        for (int i = 0; i < root.ChildCount(); ++i) {
            const Transform* child = root.Child(i);
            const Transform* ring = child ? child->Find("ring") : nullptr;
            if (ring && ring->GetSceneObject().ActiveInHierarchy()) places.push_back(ring->Position().x);
        }
        return places;
    };
    mLoader.isSlow = true;
    // Both towers are touched before any ring has loaded. The first ring arrives when its tower is
    // no longer the touched one and must stay hidden, so 9 alone remains.
    for (AttributeTower* tower : towers)
        Cast<EntityTower>(*Views().GetEntityBy(*tower)).DoTouch();
    while (mLoader.Waiting() > 0)
        mLoader.Arrive();
    EXPECT_THAT(rings(), ElementsAre(9));
    mLoader.isSlow = false;
    Cast<EntityTower>(*Views().GetEntityBy(*towers[0])).DoTouch();
    EXPECT_THAT(rings(), ElementsAre(3));
    Battle().ShowRange(nullptr);
    EXPECT_THAT(rings(), IsEmpty());
}

// Point 3 is the top of the target, but its place is unknown until the model is there. Until then
// the effect stands at the tower's own position, and the next logic step after the arrival moves
// it up. The area must not move, as its position decides whom it hits.
TEST_F(BattleRenderTest, AnEffectGoesToItsPointWhenTheModelComes) {
    constexpr Vec3 place{3, 0, 0};
    mLoader.AddTemplate("tall", R"({"name": "body", "children": [
        {"name": "turn", "components": [{"type": "Orvan.Animator", "clips": ["stand"], "lengths": [1]}]},
        {"name": "top", "localPosition": [0.5, 2, 0]}]})");
    mLoader.AddTemplate("Battle/Effect/1.prefab", R"({"name": "flames"})");
    UseRows<Config::ConfigCfgEffect>(R"({1:{"res":1,"type":1,"point":3}})");
    UseRows<Config::ConfigCfgAffect>(R"({1:{"effectId":1,"hp":1}})");
    mLoader.isSlow = true;
    AttributeTower& tower = Put<AttributeTower>(MakeTower(1, place), "tall");
    const AttributeEffect* flames = EffectCreation::CreateBuffEffect(1, &tower, &tower);
    const AttributeEffect* area = EffectCreation::CreateAffectByAffectId(nullptr, &tower, &tower, {}, 1);
    Battle().RunLogic();
    EXPECT_EQ(flames->PosCurrent(), place);
    while (mLoader.Waiting() > 0)
        mLoader.Arrive();
    Battle().RunLogic();
    const Vec3 point = tower.TopPoint();
    // The tower stands at height 0 and the part top is 2 above it.
    EXPECT_EQ(point.y, 2);
    EXPECT_EQ(flames->PosCurrent(), point);
    EXPECT_EQ(flames->PosDst(), point) << "it isn't turned";
    EXPECT_EQ(area->PosCurrent(), place) << "it hits whom it did before";
}

TEST_F(BattleRenderTest, AnEffectLooksTheSameWayWhereverItsTargetIsWhenItsModelComes) {
    AddModel("Battle/Effect/1.prefab");
    UseRows<Config::ConfigCfgEffect>(R"({1:{"res":1,"type":1}})");
    AttributeEnemy& monster = PutMonster();
    mLoader.isSlow = true;
    const AttributeEffect* flames = EffectCreation::CreateBuffEffect(1, &monster, &monster);
    // The target moves 2 along x before the effect has a model. The effect follows in the next
    // logic step, but the model must not be turned towards that movement.
    monster.SetPosCurrent(monster.PosCurrent() + Vec3{2, 0, 0});
    Battle().RunLogic();
    mLoader.Arrive();
    EXPECT_EQ(flames->PosCurrent(), monster.PosCurrent());
    EXPECT_EQ(Views().GetEntityBy(*flames)->View->GetTransform().Forward(), Vec3::Forward);
    const Vec3 place = flames->PosCurrent();
    // A shift of 0.1 is too small to be followed, whereas the 2 above was made up in one step.
    monster.SetPosCurrent(place + Vec3{0.1f, 0, 0});
    Battle().RunLogic();
    EXPECT_EQ(flames->PosCurrent(), place) << "it follows in steps";
}

TEST_F(BattleRenderTest, AnAreaAppearsStepByStep) {
    AddModel("area");
    UseRows<Config::ConfigCfgAffect>("{2:{}}");
    auto* area = BattleFactory::Create<AttributeAffect>();
    area->InitAttri(1);
    area->fadeInFrame = 13;
    mLoader.isSlow = true;
    Put<AttributeAffect>(*area, "area");
    // This render finds no model. The fade must nevertheless stand at its first step when the
    // model appears.
    Battle().UpdateRender(*area);
    while (mLoader.Waiting() > 0)
        mLoader.Arrive();
    const Material& material = *Views().GetEntityBy(*area)->View->GetComponent<Renderer>()->GetMaterial();
    for (int step = 1; step <= 13; ++step) {
        // Full strength is an alpha of 0.5, reached in 13 equal parts: about 0.038 at step 1 and
        // 0.5 at step 13.
        EXPECT_FLOAT_EQ(material.Get<Color>("_TintColor").a, static_cast<float>(step) / 13 / 2);
        Battle().UpdateRender(*area);
    }
    // A fade-out length alone starts nothing; the area begins to vanish once it has a time to
    // disappear.
    area->fadeOutFrame = 1;
    Battle().UpdateRender(*area);
    EXPECT_EQ(material.Get<Color>("_TintColor").a, 0.5f) << "it stays for ever";
    area->SetDisappearTime(0, 0);
    Battle().UpdateRender(*area);
    EXPECT_EQ(material.Get<Color>("_TintColor").a, 0);
    Battle().DeleteEnity(*area);
    // The material belongs to the pooled model, so its alpha has to go back from 0 to 0.5, or the
    // next area would begin invisible.
    EXPECT_EQ(material.Get<Color>("_TintColor").a, 0.5f) << "for the next one";
}

TEST_F(BattleRenderTest, MonstersGrowInThreeStepsAndLandSlowly) {
    AttributeEnemy& monster = MakeMonster(100);
    monster.SetDefenseType(2); // it flies
    monster.SetHeight(3);
    monster.SetScale(1);
    Put<AttributeEnemy>(monster, "monster");
    const Transform& model = Views().GetEntityBy(monster)->View->GetTransform();
    Battle().UpdateRender(monster);
    EXPECT_EQ(model.LocalPosition().y, 3);

    // Renders through the containers, as the running level does, and not for the one monster
    // directly.
    const auto render = [] {
        for (IAttribues* container : State().Datas.Alllist)
            container->Render(State().Datas);
    };
    monster.SetScale(2);
    monster.IsModify = true; // once: it stands
    int calls = 0;
    // The first number is a running total of renders, as calls isn't reset. From 1 to 2 the size
    // goes up by thirds: 4/3 is there by render 21 and still holds at 32, 5/3 is there by 53, and
    // 2 by 86.
    for (const auto& [until, scale] : {std::pair(21, 4 / 3.0f), {32, 4 / 3.0f}, {53, 5 / 3.0f}, {86, 2.0f}}) {
        for (; calls < until; ++calls)
            render();
        EXPECT_FLOAT_EQ(model.LocalScale().x, scale) << calls;
    }

    EXPECT_FALSE(monster.IsModify);
    // The first render after the change starts the descent. It then depends on Now and not on the
    // number of renders: 15 units take the monster from 3 to 1.5, 15 more to 0, and a further 15
    // leave it on the ground.
    monster.SetDefenseType(1);
    Battle().UpdateRender(monster);
    for (const float height : {1.5f, 0.0f, 0.0f}) {
        BattleModel::Instance().Now += 15;
        Battle().UpdateRender(monster);
        EXPECT_FLOAT_EQ(model.LocalPosition().y, height);
    }
}

} // namespace
} // namespace Orvan
