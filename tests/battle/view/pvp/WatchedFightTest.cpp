/*
 * Plays pvp fights with views attached and checks that what is shown follows the fight's data and
 * that watching changes nothing in it. The fixture puts a HeroStage on top of TeamFixture. Two
 * clocks are moved by hand: Tick and RunTo advance the fight, EngineLoop::Step the engine, which
 * drives things such as sliders, pulses and the camera. Except for the camera test, the tests
 * begin with Fight::SetUp(7) and pvp.Start, run to a chosen point, change something and compare
 * the view, which ViewOf finds by entity id.
 */
#include "HeroStage.h"
#include "battle/hud/bars/PVPHPBarWithUIPool.h"
#include "battle/hud/notices/BattleUIMgr.h"
#include "battle/hud/ranges/PVPSkillRangeMgr.h"
#include "battle/hud/texts/DamageText.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRenderEvents.h"
#include "battle/pvp/TeamFixture.h"
#include "battle/pvp/entities/PVPCasters.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/types/SkillRender.h"
#include "battle/view/pvp/ModelScaler.h"
#include "battle/view/pvp/PVPRenderKinds.h"
#include "battle/view/pvp/PVPRenderPlayer.h"
#include "core/modules/ConstRenderEvent.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "engine/EngineTime.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "engine/scene/ParticleSystem.h"
#include "engine/scene/Renderer.h"
#include "engine/scene/Tween.h"
#include "engine/ui/Slider.h"

namespace Orvan {
namespace {

class WatchedFightTest : public TeamFixture {
protected:
    void SetUp() override {
        TeamFixture::SetUp();
        // Made only after the base fixture has started the kernel, which is why the stage is
        // optional.
        stage.emplace();
        stage->bridging.SetDefaultCapacity(3);
    }

    void TearDown() override {
        // The fight is cleared while the bridging is still registered, as HeroStage's destructor
        // demands, and the stage goes before the base fixture takes the kernel down.
        pvp.Clear();
        stage.reset();
        TeamFixture::TearDown();
    }

    // What a battle must not leave behind.
    static std::map<std::string_view, std::size_t> Count() {
        // Pools keep the models of removed views alive, so they are emptied before counting. The
        // ticks and the long engine step then give what was put off for a later frame time to
        // happen.
        ModelPoolMgr::Instance().Clear();
        Tick(2);
        EngineLoop::Step(0.1f);
        std::map<std::string_view, std::size_t> count;
        for (const TypeInfo* type :
             {&SceneObject::StaticType(), &FrameInfo::StaticType(), &TimeInfo::StaticType(),
              &Tween::StaticType(), &PVPRenderPlayer::StaticType(), &PVPAttackerHPBar::StaticType(),
              &DamageText::StaticType()})
            count[type->Name()] = ObjectHeap::AliveCount(*type);
        return count;
    }

    PVPRenderBase* ViewOf(const PVPEntity& entity) { return stage->bridging.GetPVPRender().Get(entity.ID()); }

    void ExpectViewsAtTheirPlaces() {
        std::size_t count = 0;
        for (const PVPHeroes* heroes :
             {&pvp.DatasInstance.AttackGenerals, &pvp.DatasInstance.DefenseGenerals}) {
            for (const auto& [id, hero] : *heroes) {
                const PVPRenderBase* view = ViewOf(*hero);
                // ASSERT only leaves this helper, so the calling loop has to look at
                // HasFatalFailure itself.
                ASSERT_TRUE(view && view->mIsFinish) << id;
                EXPECT_EQ(view->GetViewTrans().Position(), hero->BaseData().GetRenderPos()) << id;
                ++count;
            }
        }
        // Equality with the heroes found above means that a hero that has left the fight has no
        // view left alive either.
        EXPECT_EQ(ObjectHeap::AliveCount(PVPRenderPlayer::StaticType()), count);
    }

    std::optional<HeroStage> stage;
};

// The same fight as without views, again and again; the last one is cleared in the middle of a skill.
TEST_F(WatchedFightTest, FightIsWatchedAndLeavesNothing) {
    std::map<std::string_view, std::size_t> before;
    for (int battle = 0; battle < 3; ++battle) {
        Fight::SetUp(7);
        pvp.Start(false);
        std::uint64_t hash = 0;
        // Hashes one screen frame and books itself for the next. The old hash goes into the new
        // one, so the last value depends on the whole run. Both hash and look are held by
        // reference, so they are declared in the battle's scope and outlive the ticks that can
        // call this.
        const std::function<void()> look = [&] {
            hash = Fight::HashFrame(hash);
            BattleModel::Instance().RunScreenFrame(1, look);
        };
        BattleModel::Instance().RunScreenFrame(1, look);
        result = 0;
        // Battles 0 and 1 have up to 10000 frames to reach a result; battle 2 gets 200, too few to
        // finish.
        const int end = battle < 2 ? 10000 : 200;
        for (int frame = 0; result == 0 && frame < end && !HasFatalFailure(); ++frame) {
            Tick();
            EngineLoop::Step(1.0f / 32);
            if (!pvp.IsEnd()) ExpectViewsAtTheirPlaces();
        }
        // Full fights must give the known hash, since watching mustn't alter the outcome. The one
        // that is cut short has hashed fewer frames and must differ, which shows that the hash
        // does react to the run.
        EXPECT_EQ(hash == Fight::kGoldenHash, battle < 2);
        pvp.Clear();
        const auto after = Count();
        // Battle 0 only gives the first counts, as it may create things that stay for good. From
        // then on a battle must end with the same numbers as the one before, so a single leaked
        // object shows as a difference.
        if (battle > 0) {
            EXPECT_EQ(after, before) << battle;
        }
        before = after;
        EXPECT_EQ(after.at("PVPRenderPlayer"), 0u);
        EXPECT_EQ(EngineTime::TimeScale(), 1);
        EXPECT_TRUE(MainCamera::Instance().Comp->IsEnabled());
    }
}

// The elf's range is dragged in both battles; the first one ends while notices wait.
TEST_F(WatchedFightTest, SecondFightShowsRangesAndNoNoticeOfTheFirst) {
    const auto has = [](const TypeInfo& type) { return SceneObject::FindComponent(type) != nullptr; };
    PVPSkillRangeMgr& range = PVPSkillRangeMgr::Instance();
    for (int battle = 0; battle < 2; ++battle) {
        Fight::SetUp(7);
        pvp.Start(false);
        // In the second battle these ticks would bring up a notice left in the queue by the first.
        Tick(40);
        EXPECT_FALSE(has(PVPSkillRangeCom::StaticType()));
        EXPECT_FALSE(has(KillUIItem::StaticType()));
        PVPElf* elf = pvp.DatasInstance.GetElf(eBattleSide::Attack);
        const Vec3 before = elf->Position();
        PVPEntity& enemy = *pvp.DatasInstance.DefenseGenerals.begin()->second;
        const bool isSelf = battle == 1;
        range.StartCheck(isSelf);
        range.Refresh({-10, 0, 0}, enemy.Position(), 4, 7);
        EXPECT_EQ(elf->Position(), before); // looking changes nothing
        const auto* shown = SceneObject::FindComponent<PVPSkillRangeCom>();
        ASSERT_TRUE(shown);
        const auto child = [shown](const char* name) {
            return UtilGameObject::FindChild(&shown->GetSceneObject(), name);
        };
        EXPECT_EQ(child("rect_area_enemy")->ActiveSelf(), isSelf); // for skills on the own side
        EXPECT_EQ(child("rect_area_self")->ActiveSelf(), !isSelf);
        EXPECT_EQ(child("rect_area")->GetTransform().Position(), enemy.Position());
        EXPECT_TRUE(child("rect_bot")->GetTransform().Child(0)->GetSceneObject().ActiveInHierarchy());
        range.Hide();
        // Asked through the hierarchy, since hiding a parent is enough.
        EXPECT_FALSE(child("rect_area")->ActiveInHierarchy());

        PVPEntity& hero = *pvp.DatasInstance.AttackGenerals.begin()->second;
        // Three at once, so that some are still waiting when the fight is cleared below.
        for (int i = 0; i < 3; ++i)
            stage->bridging.AddKill(hero, enemy);
        stage->bridging.ShowRedUIItem();
        EXPECT_TRUE(has(KillUIItem::StaticType()));
        EXPECT_TRUE(has(RedUIItem::StaticType()));
        pvp.Clear();
        EXPECT_FALSE(has(RedUIItem::StaticType()));
    }
}

TEST_F(WatchedFightTest, ActiveSkillLiftsThoseWhoTakePart) {
    Fight::SetUp(7);
    pvp.Start(false);
    // The limit on Now ends the wait if no skill ever comes; the ASSERT after it then reports
    // that.
    while (!PVPHalfPauseMgr::IsAnyHalfPausingNow() && pvp.Now() < 1000)
        Tick();
    ASSERT_TRUE(PVPHalfPauseMgr::IsAnyHalfPausingNow());
    Tick(2);
    int lifted = 0;
    for (const PVPHeroes* heroes : {&pvp.DatasInstance.AttackGenerals, &pvp.DatasInstance.DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes) {
            const bool isMasked = PVPHalfPauseMgr::IsMasked(id);
            const SceneObject& model = *ViewOf(*hero)->View;
            // Heroes that take part must be on FxLayer; the others stay on Attacker, whichever
            // side they fight for.
            EXPECT_EQ(model.layer, isMasked ? ConstLayer::FxLayer : ConstLayer::Attacker) << id;
            lifted += isMasked;
        }
    }
    // A lone caster isn't enough: at least two heroes must be lifted.
    EXPECT_GT(lifted, 1);
    while (PVPHalfPauseMgr::IsAnyHalfPausingNow() && pvp.Now() < 2000)
        Tick();
    for (const auto& [id, hero] : pvp.DatasInstance.AttackGenerals) {
        const SceneObject& model = *ViewOf(*hero)->View;
        EXPECT_EQ(model.layer, ConstLayer::Attacker) << id;
    }
}

TEST_F(WatchedFightTest, BarsShowWhatHeroesHaveLost) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(5);
    const PVPAttackerHPBar* bar = SceneObject::FindComponent<PVPAttackerHPBar>();
    ASSERT_TRUE(bar);
    PVPEntity& hero = *bar->Data()->Owner();
    const SceneObject& widgets = bar->GetTransform().Child(0)->GetSceneObject();
    const auto value = [&](const char* name) {
        return UtilGameObject::GetChild<Slider>(&widgets, name)->GetValue();
    };
    // Hit points are whole numbers, so the part shown can differ a little from the one asked for,
    // which the tolerances allow. The bar is told of the change through the View facade.
    const auto setHp = [&](float part) {
        hero.SetHp(std::lround(part * static_cast<float>(hero.MaxHp())));
        Facade::View(ConstView::RefreshPVPHP, hero.ID());
    };
    const auto step = [](int frames) {
        for (int i = 0; i < frames; ++i)
            EngineLoop::Step(0.034f);
    };
    // sld_hp shows what is left, sld_handle the part just lost, which then shrinks away. From a
    // full bar the loss is 1 - 0.8 = 0.2, and after 6 steps of 0.034 s, about 0.2 s, half of it
    // remains.
    setHp(0.8f);
    step(6);
    EXPECT_NEAR(value("sld_hp"), 0.8f, 1e-3f);
    EXPECT_NEAR(value("sld_handle"), 0.1f, 0.001f);
    // If the remaining 0.1 were kept, the new loss of 0.8 - 0.7 would bring the handle to 0.2.
    // Expected is the new 0.1 alone, still nearly whole after one step.
    setHp(0.7f); // what is left of the first loss has been forgotten
    step(1);
    EXPECT_NEAR(value("sld_handle"), 0.1f, 0.001f);
    step(12);
    EXPECT_EQ(value("sld_handle"), 0);
    EXPECT_EQ(widgets.GetComponent<Animator>()->State(), "PVPHPBarNormal");
    // The states are read right after the refresh, with no engine step between, so the
    // notification itself has to switch them.
    setHp(0.1f);
    EXPECT_EQ(widgets.GetComponent<Animator>()->State(), "PVPHPBarHighlight");
    step(20);
    setHp(0);
    EXPECT_EQ(widgets.GetComponent<Animator>()->State(), "PVPHPBarDead");
    setHp(0.3f); // a skill revives it
    EXPECT_EQ(widgets.GetComponent<Animator>()->State(), "PVPHPBarNormal");
    // A gain must move the mark from which losses are measured: from 0.3 the drop to 0.5 would be
    // no loss at all, from 0.6 it is 0.1.
    setHp(0.6f); // the next loss counts from here
    setHp(0.5f);
    step(1);
    EXPECT_NEAR(value("sld_handle"), 0.1f, 0.001f);
}

// A buff makes a hero bigger, even when it ends while the hero's skill lets it pulse.
TEST_F(WatchedFightTest, HeroIsAsBigAsItsBuffsMakeIt) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    PVPEntity& hero = *pvp.DatasInstance.AttackGenerals.begin()->second;
    SceneObject& view = ViewOf(hero)->GetSceneObject();
    // Sets the scale buff, then runs fight and engine in turn, so that both the buffs and a pulse
    // move on.
    const auto size = [&](float buffs, int frames) {
        hero.SetBuffData(eAttribute::Scale, buffs);
        for (int i = 0; i < frames; ++i) {
            Tick();
            EngineLoop::Step(0.034f);
        }
        return view.GetTransform().LocalScale().x;
    };
    // The buff comes on top of the normal size: 1 + 1 = 2.
    EXPECT_EQ(size(1, 2), 2);
    view.AddComponent<ModelScaler>()->OnDoScale(hero.Scale(), 0.5f, 0.5f, 0, 1.5f);
    // The pulse starts from size 2. The buff ends while it runs, yet after 10 steps, or 0.34 s,
    // the hero is still bigger than 2.
    EXPECT_GT(size(0, 10), 2);
    // Another 40 steps later the pulse is over. It must leave the size without the buff, 1, and
    // not the 2 with which it began.
    EXPECT_EQ(size(0, 40), 1);
}

TEST_F(WatchedFightTest, PausedEffectsGoOnAtTheirSpeed) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    PVPEntity* hero = pvp.DatasInstance.AttackGenerals.begin()->second;
    PVPEntityEffect* effect = PVPEffects::CreateEffectAtPos(230001002, {}, 0);
    ASSERT_TRUE(effect);
    Tick(8);
    auto* view = Cast<PVPRenderEffect>(*ViewOf(*effect)).View.get();
    auto* particles = view->GetComponent<ParticleSystem>();
    auto* animation = view->GetComponent<Animation>();
    // A speed other than 1 shows that going on restores the effect's own speed instead of the
    // default. The animation clip has to follow it as well as the particles.
    Cast<PVPRenderEffect>(*ViewOf(*effect)).SetEffectParticleSpeed(0.5f);
    pvp.PauseAllRender(true);
    EXPECT_EQ(std::pair(particles->playbackSpeed, animation->Speed("a")), std::pair(0.0f, 0.0f));
    EXPECT_TRUE(ViewOf(*hero)->View->GetComponentInChildren<Animator>()->IsFrozen());
    pvp.PauseAllRender(false);
    EXPECT_EQ(std::pair(particles->playbackSpeed, animation->Speed("a")), std::pair(0.5f, 0.5f));
    EXPECT_FALSE(ViewOf(*hero)->View->GetComponentInChildren<Animator>()->IsFrozen());
}

TEST_F(WatchedFightTest, CameraFollowsASkillAndComesBack) {
    Camera& camera = *MainCamera::Instance().Camera;
    MainCamera::Instance().Comp->SetBoundary(-100, 100, 100, -100, 60);
    camera.GetTransform().SetPosition({0, 10, -10});
    // With no yaw, the camera's x is that of the point it looks at, so x alone tells where the
    // focus is.
    camera.GetTransform().SetLocalEuler({45, 0, 0}); // looks at the origin
    // At speed 2 the steps take half their time: 0.25 s to the first focus, 0.1 s of waiting and
    // 0.25 s to the second. They end at 0.25, 0.35 and 0.6 s, and the moments checked below are
    // chosen around these.
    BattleModel::Instance().BattleSpeed = 2;
    const std::vector<CurveKeyFrame> even{{0, 0, 1, 1}, {1, 1, 1, 1}};
    const std::vector<CamEventConfig> steps{
        {0, 0.5f, 0, 0, 0, even}, {1, 0, 0, 0.2f}, {0, 0.5f, 0, 0, 1, even}};
    PVPSkillCamera skill;
    skill.PlayCamFocus({{}, {8, 0, 0}, {-8, 0, 0}, {}}, steps);
    EXPECT_FALSE(MainCamera::Instance().Comp->IsEnabled());
    // Steps until the engine clock reaches the given time, then returns x in tenths, so 80 stands
    // for 8. A time that is already past makes no step.
    const auto at = [&](int hundredths) {
        while (std::lround(EngineTime::Time() * 100) < hundredths)
            EngineLoop::Step(0.01f);
        return std::lround(camera.GetTransform().Position().x * 10);
    };
    // 0.13 s is about half of the first 0.25 s, so x is near 4, halfway from 0 to 8.
    EXPECT_NEAR(at(13), 40, 5); // on its way to the attacker
    EXPECT_EQ(at(34), 80);
    // Halfway between 8 and -8. This leg covers 16 in 0.25 s, so a single step of 0.01 s moves x
    // by 0.64, or 6.4 tenths, and the tolerance has to be wider.
    EXPECT_NEAR(at(48), 0, 8);
    EXPECT_EQ(at(62), -80);
    EXPECT_FALSE(MainCamera::Instance().Comp->IsEnabled());
    at(90);
    EXPECT_TRUE(MainCamera::Instance().Comp->IsEnabled());

    skill.PlayCamFocus({{}, {8, 0, 0}, {-8, 0, 0}, {}}, steps);
    at(110);
    // Cleared 0.2 s after the start, before the first leg of 0.25 s is over. The camera's
    // component must be on again one step later, not at the end of the sequence.
    skill.Clear();
    EXPECT_EQ(at(111), -80);
    EXPECT_TRUE(MainCamera::Instance().Comp->IsEnabled());
}

TEST_F(WatchedFightTest, HeroTakesAnotherShapeForAWhile) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    PVPEntity& hero = *pvp.DatasInstance.AttackGenerals.begin()->second;
    auto& view = Cast<PVPRenderPlayer>(*ViewOf(hero));
    // Holds the hero's own model, to compare with what is shown after each recovery.
    const Ref<SceneObject> own = view.View;
    const auto shadow = [&] { return view.ComBattlePoint->Bottom->GetTransform().Child(0) != nullptr; };
    const Value sheep = Value::Box(RenderEventChangeShapeData{"sheep"}),
                goat = Value::Box(RenderEventChangeShapeData{"goat"});
    EXPECT_TRUE(shadow());
    hero.HandleRenderEvent(ConstRenderEvent::OnChangeShape, sheep);
    hero.HandleRenderEvent(ConstRenderEvent::OnChangeShape, goat); // one at a time
    // The sheep stays, as the goat was asked for while another shape was already on.
    EXPECT_EQ(view.View->name, "Battle/Constellation/sheep.prefab");
    EXPECT_FALSE(own->ActiveSelf());
    hero.HandleRenderEvent(ConstRenderEvent::RecoverShape, {});
    EXPECT_EQ(view.View, own);
    EXPECT_TRUE(own->ActiveSelf() && shadow());

    // The recovery overtakes the request here, so the goat's model must be dropped when it
    // arrives.
    stage->models.isSlow = true; // this one comes too late
    hero.HandleRenderEvent(ConstRenderEvent::OnChangeShape, goat);
    hero.HandleRenderEvent(ConstRenderEvent::RecoverShape, {});
    stage->models.Arrive();
    EXPECT_EQ(view.View, own);

    const int target = pvp.DatasInstance.DefenseGenerals.begin()->first;
    // Id -1 names nobody and turns a forced hero to its side's usual direction. Without forcing,
    // the present direction stays, as the third check shows.
    const auto face = [&](bool isForcing, int id) {
        hero.HandleRenderEvent(ConstRenderEvent::ForceFace,
                               Value::Box(FacingData{isForcing, id, &pvp.DatasInstance}));
        return view.ViewEuler().y;
    };
    EXPECT_EQ(face(true, -1), ConstPVP::AttackRotation.y);
    EXPECT_NE(face(true, target), ConstPVP::AttackRotation.y);
    EXPECT_NE(face(false, -1), ConstPVP::AttackRotation.y); // turns nobody

    // Back to the usual direction, so that the next check doesn't start from the one left by the
    // target.
    face(true, -1);
    const int ally = pvp.DatasInstance.GetRoleIncludeDelay(eBattleSide::Attack, 2)->ID();
    EXPECT_EQ(face(true, ally), ConstPVP::AttackRotation.y);
    hero.SetBuffData(eAttribute::Charmed, 1); // now it strikes allies
    EXPECT_NE(face(true, ally), ConstPVP::AttackRotation.y);
    stage->bridging.Remove(hero);
    hero.HandleRenderEvent(ConstRenderEvent::RestoreLayer, {}); // nobody answers
}

TEST_F(WatchedFightTest, WalkerGoesOnWalkingAfterABuffsClip) {
    Fight::SetUp(7);
    // Buffs 11 and 12 play their clip for 0.5 through two different types; 13 plays another for
    // only 0.2, to overlap with 11.
    Config::ConfigMgr::GetBuffConfig().LoadObjectByText(R"(
        {11:{"type":116,"value":1,"mathType":2,"animName":"die","duration":0.5},
         12:{"type":232,"animName":"die","duration":0.5},
         13:{"type":116,"value":1,"mathType":2,"animName":"hurt","duration":0.2}})");
    pvp.Start(false);
    RunTo(41);
    auto& hero = Cast<PVPEntityRole>(*pvp.DatasInstance.AttackGenerals.begin()->second);
    hero.SetInitPos({-24, 0, 0});
    hero.TargetData().SetMoveTargetId(0);
    RunTo(pvp.Now() + 3); // it walks
    const auto* animator = ViewOf(hero)->View->GetComponentInChildren<Animator>();
    for (const int buff : {11, 12}) {
        BuffMgr::AddBuff(buff, hero, hero, nullptr, pvp.DatasInstance);
        // The clip is looked at 5 and then 17 after the buff begins, within its time and past it.
        // The hero was walking before, so "run" has to return and not "stand".
        RunTo(pvp.Now() + 5);
        EXPECT_EQ(animator->Clip(), "die") << buff;
        RunTo(pvp.Now() + 12);
        EXPECT_EQ(animator->Clip(), "run") << buff;
    }
    for (const int buff : {13, 11}) // the first ends while the second lasts
        BuffMgr::AddBuff(buff, hero, hero, nullptr, pvp.DatasInstance);
    // By now the short buff has ended and the long one hasn't. An end that brought back the
    // walking clip without regard to other buffs would show "run" here.
    RunTo(pvp.Now() + 10);
    EXPECT_EQ(animator->Clip(), "die");
}

TEST_F(WatchedFightTest, HeroLooksWhereItGoes) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    auto& hero = Cast<PVPEntityRole>(*pvp.DatasInstance.AttackGenerals.begin()->second);
    for (const float x : {-24.0f, 20.0f}) { // before its enemies, and past them
        hero.SetInitPos({x, 0, 0});
        hero.TargetData().SetMoveTargetId(0);
        // Stunned, the hero stands for 2. The stun is then lifted without running on, so that the
        // loop below sees the very first frames of walking.
        for (const float stunned : {1.0f, 0.0f}) { // it stands first
            hero.SetBuffData(eAttribute::Stunning, stunned);
            hero.CalAttribute();
            if (stunned > 0) RunTo(pvp.Now() + 2);
        }
        // From x = -24 the enemies lie ahead, from x = 20 behind. The second time the hero has to
        // walk back and so faces the way defenders do.
        const Vec3 face = x < 0 ? ConstPVP::AttackRotation : ConstPVP::DefenseRotation;
        // Checked frame by frame from the first, since a turn that comes late would go unnoticed
        // in a single later look.
        for (int frame = 1; frame <= 3; ++frame) {
            RunTo(pvp.Now() + 1);
            EXPECT_EQ(Cast<PVPRenderPlayer>(*ViewOf(hero)).ViewEuler().y, face.y) << frame;
        }
    }
}

TEST_F(WatchedFightTest, ModelsLookLikeTheHeroThatTheyServe) {
    auto& looks = Config::ConfigMgr::GetConfigCfgGeneralShaderParams();
    looks.LoadObjectByText(R"({"Default_1":{"floatList":{"_Glow":2}}})");
    // A pool with room takes the model back on Remove, so that the next Add gets the same object.
    // The checks on the renderer depend on that.
    ModelPoolMgr::Instance().SetDefaultCapacity(3);
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    PVPEntity& hero = *pvp.DatasInstance.AttackGenerals.begin()->second;
    const Ref<SceneObject> model = ViewOf(hero)->View;
    auto* renderer = model->AddComponent<MeshRenderer>();
    renderer->sharedMaterials = {Material::Create(Shader::Find("Custom/Color"))};
    // StopAnimation is set between leaving and entering, so the new view never sees it change and
    // has to freeze its model from the start.
    const auto enterAgain = [&] {
        stage->bridging.Remove(hero);
        hero.SetBuffData(eAttribute::StopAnimation, 1);
        stage->bridging.Add(hero, pvp.DatasInstance);
    };
    // The sheep's path isn't under Battle/Role/, so HeroModels gives it the effect model. That one
    // has no Animator, and the speed of its particles tells whether it is frozen.
    const auto isSheepFrozen = [&] {
        return ViewOf(hero)->View->GetComponentInChildren<ParticleSystem>()->playbackSpeed == 0;
    };
    enterAgain();
    ASSERT_EQ(ViewOf(hero)->View, model) << "from its pool";
    // The renderer was added after the hero had first entered, so the look must have been applied
    // on entering again.
    EXPECT_EQ(renderer->GetMaterial()->Get<float>("_Glow"), 2);
    EXPECT_TRUE(model->GetComponentInChildren<Animator>()->IsFrozen());
    hero.HandleRenderEvent(ConstRenderEvent::OnChangeShape, Value::Box(RenderEventChangeShapeData{"sheep"}));
    EXPECT_TRUE(isSheepFrozen());
    hero.SetBuffData(eAttribute::StopAnimation, 0);
    stage->bridging.RefeshHeroPauseStateSingle(hero);
    EXPECT_FALSE(isSheepFrozen());

    stage->bridging.Remove(hero);
    // With the pool empty the model has to be loaded, which is slow from here on. The mask thus
    // reaches a view without a model and must be remembered until the model comes.
    ModelPoolMgr::Instance().Clear();
    stage->models.isSlow = true;
    stage->bridging.Add(hero, pvp.DatasInstance);
    stage->bridging.AddMaskAttribute(hero.ID(), ConstLayer::FxLayer); // before its model is there
    // Repeated until nothing waits, in case an arrival asks for more.
    while (stage->models.Waiting() > 0)
        stage->models.Arrive();
    EXPECT_EQ(ViewOf(hero)->View->layer, ConstLayer::FxLayer);
    looks.LoadObjectByText(R"({"none":{}})");
}

// Heroes stop 3 beside their puller. Who stands there already doesn't run on the spot.
TEST_F(WatchedFightTest, OnlyThosePulledAlongRun) {
    constexpr std::pair<float, const char*> kCases[] = {
        {1, "stand"}, {2.9f, "stand"}, {3.05f, "stand"}, {4, "run"}, {12, "run"}};
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    auto& puller = Cast<PVPEntityRole>(*pvp.DatasInstance.AttackGenerals.begin()->second);
    auto& hero = Cast<PVPEntityRole>(*pvp.DatasInstance.DefenseGenerals.begin()->second);
    Config::ConfigItemCfgTriggerEffect row;
    row.pushDuration = 0.5f;
    row.pushSpeed = 40;
    // Reversed, the push becomes a pull towards the puller.
    row.isReverseDir = 1;
    // Up to a distance of 3 there is nothing to run, and 3.05 leaves only 0.05, too little for the
    // running clip. At 4, where the hero starts at x = -20 + 4 = -16, there is 1 to go and it must
    // run.
    for (const auto& [distance, clip] : kCases) {
        puller.SetInitPos({-20, 0, -20});
        hero.SetInitPos({-20 + distance, 0, -20});
        IBattle::Heroes()->Push(puller, hero, row);
        RunTo(pvp.Now() + 5);
        EXPECT_EQ(ViewOf(hero)->View->GetComponentInChildren<Animator>()->Clip(), clip) << distance;
        // Lets this pull end before the next case sets new positions.
        RunTo(pvp.Now() + 15);
    }
}

// Where effects of each kind begin, on a hero whose model has a top but no new weapon.
TEST_F(WatchedFightTest, EffectsWithoutAHangingPointBeginAtTheirHero) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(41);
    PVPEntity &atk = *pvp.DatasInstance.AttackGenerals.begin()->second,
              &def = *pvp.DatasInstance.DefenseGenerals.begin()->second;
    using enum eEffectChaseType;
    for (const auto type : {ChaseHit, ChaseHitFollowDir, NoChaseAndHit, ChaseAttacker, ChaseAttackerFollowDir,
                            NoChaseAndAttacker}) {
        // The first three kinds begin at the hero that is hit, the other three at the attacker.
        const bool isOnHit = type == ChaseHit || type == ChaseHitFollowDir || type == NoChaseAndHit;
        const Vec3 place = (isOnHit ? def : atk).Position();
        for (const int point : {eHangingPoint::NewWeapon, eHangingPoint::Top}) {
            PVPEntityEffect* effect = PVPEffects::GetEffectAttrById(1000019);
            effect->chaseType = type;
            effect->ChaseTargetPoint = point;
            PVPEffects::CreateBattleEffect(effect, &atk, &def, {}, nullptr, 1);
            // The top of HeroModels' hero lies 2 above its origin. The model has no node for a new
            // weapon, so such an effect begins at the hero's own position, with height 0.
            const float height = point == eHangingPoint::Top ? 2 : 0;
            EXPECT_EQ(effect->Position(), place + Vec3::Up * height) << static_cast<int>(type);
        }
    }
}

TEST_F(WatchedFightTest, MissileLooksAtItsTargetBeforeItsModelIsThere) {
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(2);
    auto& missile = *HeroFight().CreateEntity<PVPEntityMissileBullet>();
    missile.SetData(*pvp.DatasInstance.AttackGenerals.begin()->second, 0);
    missile.BaseData().Path = "missile.prefab";
    missile.IsSpecialLookAt = false;
    missile.AimAt({5, 0, 0});
    // Set before Add, so that the view gets its only update while it has no model. The direction
    // must be kept and applied on arrival.
    stage->models.isSlow = true;
    stage->bridging.Add(missile, pvp.DatasInstance);
    ViewOf(missile)->OnUpdate(pvp.DatasInstance, stage->bridging.GetPVPRender());
    stage->models.Arrive();
    // A turn of 90 about y points a model's forward z along +x, the way to {5, 0, 0}.
    EXPECT_NEAR(ViewOf(missile)->View->GetTransform().Euler().y, 90, 0.01f);
}

// Bombs and sticky bullets hide parts of their models, which other views have next.
TEST_F(WatchedFightTest, ModelsComeBackWhole) {
    constexpr const char* kModel = R"({"name": "bomb", "children": [
        {"name": "1", "children": [{"name": "1a"}, {"name": "1b"}]}, {"name": "2"}]})";
    // Added before a bullet loads this path, so HeroModels finds it and doesn't put its effect
    // model there.
    stage->models.AddTemplate("bomb.prefab", kModel).Retain();
    ModelPoolMgr::Instance().SetDefaultCapacity(3);
    Fight::SetUp(7);
    pvp.Start(false);
    RunTo(2);
    // The part is fetched before the update hides it and held by a Ref, so that it can still be
    // looked at once Remove has taken the view away.
    const auto show = [&](PVPEntityBullet& bullet, const char* hidden) {
        bullet.SetData(*pvp.DatasInstance.AttackGenerals.begin()->second, 0);
        bullet.BaseData().Path = "bomb.prefab";
        stage->bridging.Add(bullet, pvp.DatasInstance);
        const Ref<SceneObject> part = UtilGameObject::FindChild(ViewOf(bullet)->View.get(), hidden);
        ViewOf(bullet)->OnUpdate(pvp.DatasInstance, stage->bridging.GetPVPRender());
        EXPECT_FALSE(part->ActiveSelf()) << hidden;
        stage->bridging.Remove(bullet);
        // After Remove the model is free for another view, so the part has to be on again right
        // now and not only at the next use.
        EXPECT_TRUE(part->ActiveSelf()) << hidden;
    };
    show(*HeroFight().CreateEntity<PVPEntityHitBomb>(), "2");
    // Uses the same model path as the bomb, but hides a part one level deeper.
    show(*HeroFight().CreateEntity<PVPEntityStickyBullet>(), "1b");
}

} // namespace
} // namespace Orvan
