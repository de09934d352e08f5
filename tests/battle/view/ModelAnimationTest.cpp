/*
 * Tests how animation clips are played by name on a battle model and how effects follow the
 * animation state of an entity. The clip tests build bare scene objects, start clips through a
 * battle component or on the player itself, and move time with EngineLoop::Step, so clip positions
 * can be compared as exact numbers. The effect test drives a component from an entity whose state
 * is set by hand, with prefabs that arrive when the loader is told to deliver them.
 */
#include "battle/shared/BattleFactory.h"
#include "battle/shared/components/ComRenderAnimEffect.h"
#include "battle/view/models/RenderComAnimate.h"
#include "data/ConfigMgr.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "support/AssetLoader.h"
#include "support/KernelFixture.h"
#include "support/UseRows.h"

namespace Orvan {
namespace {

class Walker : public AttributeBase {
    ORVAN_LOCAL_TYPE(Walker, AttributeBase, "Test.Walker")

public:
    eAnimationState state = eAnimationState::Idle;
    eAnimationState AnimationState() const override { return state; }
};

class ModelAnimationTest : public KernelFixture {
protected:
    // Lengths belong to clips by index: run and attack_01 last one second, attack_02 two. Animator
    // and Animation both pass as ClipPlayer, so one table serves every test.
    static void Fill(ClipPlayer& player) {
        player.clips = {"run", "attack_01", "attack_02"};
        player.lengths = {1, 1, 2};
    }

    // Two animators hang under "turn", the weapon's first. The tests read hero_fbx, so a component
    // that simply took the first Animator it found would fail them.
    SceneObject* NewModel() {
        SceneObject* model = SceneObject::Create("model");
        SceneObject* turn = SceneObject::Create("turn", &model->GetTransform());
        Fill(*SceneObject::Create("weapon", &turn->GetTransform())->AddComponent<Animator>());
        Fill(*SceneObject::Create("hero_fbx", &turn->GetTransform())->AddComponent<Animator>());
        return model;
    }
};

TEST_F(ModelAnimationTest, AnimatorPlaysByNameAtTheSpeedOfEachClip) {
    SceneObject* model = NewModel();
    auto* animator = SceneObject::Find("hero_fbx")->GetComponent<Animator>();
    auto* com = BattleFactory::CreateViewEntity<RenderEntity>()->AddComponent<RenderComAnimateRole>(*model);
    com->Play("run");
    EngineLoop::Step(0.5f);
    com->Play("run");
    EXPECT_EQ(animator->Part(), 0.5f); // goes on
    // Speed is the clip's length divided by the wanted length: 1 / 0.5 and 2 / 1 both give 2. At
    // that speed a step of 0.25 takes attack_01 to its middle.
    com->SetAttackPlayLength(0.5f, "attack_01");
    com->SetAttackPlayLength(1, "attack_02"); // as fast, but another clip
    EXPECT_EQ(std::pair(com->GetSpeed("attack_01"), com->GetSpeed("attack_02")), std::pair(2.0f, 2.0f));
    com->Play("attack_01");
    EngineLoop::Step(0.25f);
    EXPECT_EQ(animator->Part(), 0.5f);
    com->Play("attack_01");
    EXPECT_EQ(animator->Part(), 0); // a new blow
    // A wanted length of 0 cannot be divided by, so the speed returns to 1. It reaches the
    // animator without another Play.
    com->SetAttackPlayLength(0, "attack_01");
    EXPECT_EQ(animator->Speed(), 1);
    // A clip that the player doesn't have counts as one second long.
    EXPECT_EQ(com->GetLength("fly"), 1);

    // The second request is lower in count and milder in ratio, and neither of its values may
    // replace those of the first.
    com->SetSlowFrame(10, 0.3f);
    com->SetSlowFrame(5, 0.5f);
    EXPECT_EQ(std::pair(com->SlowFrame, com->SlowFrameRatio), std::pair(10, 0.3f));

    // Changing the model must carry the current clip over, for a blow as well as for running. The
    // path starts at the new model because other objects named hero_fbx exist by then.
    for (const std::string clip : {"attack_01", "run"}) {
        com->Play(clip);
        SceneObject* other = NewModel();
        com->ResetAnimation(*other);
        EXPECT_EQ(other->GetTransform().Find("turn/hero_fbx")->GetComponent<Animator>()->Clip(), clip);
    }
}

TEST_F(ModelAnimationTest, ClipsGoRoundEvenlyAfterDays) {
    NewModel();
    auto* animator = SceneObject::Find("hero_fbx")->GetComponent<Animator>();
    animator->Play("run");
    // After 604800 seconds neighbouring floats are 1/16 apart, so a step of 1/64 would vanish in a
    // plain float sum of the time. Seven days are a whole number of rounds of the one-second clip,
    // which leaves exactly 1/64.
    EngineLoop::Step(7 * 86400);
    EngineLoop::Step(1 / 64.0f);
    EXPECT_EQ(animator->PartOfRound(), 1 / 64.0f);
}

TEST_F(ModelAnimationTest, FrozenAnimationStartsNothing) {
    SceneObject* model = SceneObject::Create("model");
    auto* animation = model->AddComponent<Animation>();
    Fill(*animation);
    auto* com = BattleFactory::CreateViewEntity<RenderEntity>()->AddComponent<RenderComAnimation>(*model);
    com->Play("run");
    // While the flag is set, Play must neither change the clip nor start one: after five seconds
    // it is still "run" at 0.
    com->ForceStop = true;
    com->ForceStopCurAni();
    com->Play("attack_01");
    EngineLoop::Step(5);
    EXPECT_EQ(std::pair(animation->Clip(), animation->Part()), std::pair(std::string("run"), 0.0f));
    com->ForceStop = false;
    // Speed 2 for 0.25 seconds gives 0.5. The whole second after that runs past the end of the
    // clip.
    com->RecoverCurAniSpeed(2);
    EngineLoop::Step(0.25f);
    EXPECT_EQ(animation->Part(), 0.5f);
    EngineLoop::Step(1);
    com->CheckAnimationState(); // it has ended
    EXPECT_EQ(animation->Part(), 0);
}

TEST_F(ModelAnimationTest, StatesShowTheirEffects) {
    // The res value picks the prefab; row 1 also names point 3, which the place function below
    // turns into x = 3.
    UseRows<Config::ConfigCfgEffect>(R"({1:{"res":1,"point":3}, 2:{"res":2}, 3:{"res":3}})");
    AssetLoader loader;
    // The character at index 14 of the path is its digit, so the objects are named "1", "2" and
    // "3" and can be told apart below.
    for (const char* path : {"Battle/Effect/1.prefab", "Battle/Effect/2.prefab", "Battle/Effect/3.prefab"})
        loader.AddTemplate(path, R"({"name": ")" + std::string(path, 14, 1) + "\"}").Retain();
    loader.isSlow = true;
    auto* entity = BattleFactory::Create<Walker>();
    auto* effects = entity->AddComp<ComRenderAnimEffect>();
    effects->AddData(static_cast<int>(eAnimationState::Move), 1);
    effects->AddData(static_cast<int>(eAnimationState::Attack), 2);
    SceneObject* view = SceneObject::Create("view");
    const auto place = [](int point) {
        return ComRenderAnimEffect::Place{{static_cast<float>(point), 0, 0}, {0, 90, 0}};
    };
    effects->Start(*entity, *view, place);
    // Sets the state, updates once and joins the names of the active children. A child slot can be
    // null, hence the check.
    const auto shown = [&](eAnimationState state) {
        entity->state = state;
        effects->OnUpdate();
        std::string names;
        for (int i = 0; i < view->GetTransform().ChildCount(); ++i) {
            const Transform* child = view->GetTransform().Child(i);
            if (child && child->GetSceneObject().ActiveSelf()) names += child->GetSceneObject().name;
        }
        return names;
    };
    EXPECT_EQ(shown(eAnimationState::Idle), "");
    EXPECT_EQ(shown(eAnimationState::Move), "");
    EXPECT_EQ(shown(eAnimationState::Attack), ""); // leaves before the first one has arrived
    // Cleared by hand, so that a true value afterwards must come from the arrivals.
    entity->IsModify = false;
    loader.Arrive();
    loader.Arrive();
    EXPECT_TRUE(entity->IsModify) << "a view that stands still would not show it";
    EXPECT_EQ(shown(eAnimationState::Attack), "2");
    EXPECT_EQ(shown(eAnimationState::Move), "1");
    EXPECT_EQ(SceneObject::Find("view/1")->GetTransform().Position(), Vec3(3, 0, 0));
    EXPECT_EQ(shown(eAnimationState::Idle), "");
    EXPECT_EQ(shown(eAnimationState::Attack), "2");
    // Going back to a state shows the effect that was loaded before and asks the loader for
    // nothing.
    EXPECT_EQ(loader.Waiting(), 0u);

    // A new effect for the same state takes the place of number 2 at once, so nothing shows until
    // number 3 has loaded.
    effects->AddData(static_cast<int>(eAnimationState::Attack), 3);
    EXPECT_EQ(shown(eAnimationState::Attack), "");
    // An effect that arrives after Clear must not be attached to the view.
    effects->Clear(); // while it loads
    loader.Arrive();
    EXPECT_EQ(view->GetTransform().Child(0), nullptr);
    BattleFactory::Dispose(*entity);
}

} // namespace
} // namespace Orvan
