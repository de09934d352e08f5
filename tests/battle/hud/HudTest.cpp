/*
 * Tests the battle's damage texts, hp bars and chant bars against a loader that can answer at
 * once, late or not at all. With loader.isSlow set, requests wait until the test calls Arrive or
 * Fail, so an item can be changed, parked or lent again before its template is there. The managers
 * are shared by the whole program, so HudTest clears the texts after each test. HudTest works on
 * the managers directly, while MonsterHudTest adds the battle's views and reaches the bars by way
 * of a monster.
 */
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/hud/HudTemplates.h"
#include "battle/hud/bars/ChantBars.h"
#include "battle/hud/bars/HpMgr.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/hud/texts/SkillDamageTracker.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/view/pve/WatchedLevel.h"
#include "core/util/UtilGameObject.h"
#include "support/UseRows.h"
#include "ui/UiFixture.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {
namespace {

constexpr const char* kNormal = "Battle/UI/DamageNormal.prefab";

class HudTest : public UiFixture {
protected:
    void SetUp() override {
        UiFixture::SetUp();
        AddHudTemplates(loader);
        // The first test counts on this number: of twelve texts that have run out, three stay
        // alive in the pool.
        GOMonoPoolMgr::Instance().SetDefaultCapacity(3);
        point = &SceneObject::Create("top")->GetTransform();
    }

    // The texts are cleared first, while what the base fixture has set up still stands.
    void TearDown() override {
        EndBattle();
        UiFixture::TearDown();
    }

    // Tests also call this halfway, as the border between two battles: nothing that was hit before
    // it may show after it.
    void EndBattle() {
        UIPoolableFactory::Clear();
        texts.Clear();
        SkillDamageTracker::Clear();
    }

    // What stands on the screen, in the order of its making.
    Lines Shown() {
        Lines lines;
        // Takes the number from the item's data, so it says nothing of what the Text component
        // shows; a test that cares about that reads the component itself.
        for (const DamageText* text : texts.Root().GetSceneObject().GetComponentsInChildren<DamageText>())
            lines.push_back(ToText(text->Data().Damage));
        return lines;
    }

    // Uses the hit's number as its damage, from 1 to count, so that Shown tells which hits came
    // through and in what order.
    void Hit(int count) {
        for (int i = 1; i <= count; ++i)
            texts.ShowDamage({0, 1, 0}, i, eDamageTextType::Normal);
    }

    // ShowDamage only queues normal hits. UpdateLogic makes texts of them, one group a call, so a
    // hit cannot be seen before the next frame.
    void NextFrame() {
        texts.UpdateLogic();
        Step();
    }

    HpBars& AddBar(eHpType type, std::int64_t max, std::int64_t hp) {
        return *HpMgr::Instance().GetHpBarByType(eHpBarType::Normal, point.get(), max, hp, type,
                                                 eBattleSide::Attack, false);
    }

    // The image's path starts at the object with the first slider, not at the bar. That object
    // comes with the template, so the bar must be loaded before this is called.
    static std::string SpriteOf(const HpBars& bar, const std::string& image) {
        const auto* found = bar.GetSceneObject().GetComponentInChildren<Slider>();
        return UtilGameObject::GetChild<ImageEx>(&found->GetSceneObject(), image)->GetSpriteName();
    }

    // Takes the object rather than a bar, since hp bars and chant bars both use it. There must be
    // a slider below it, as the result of the search is not checked.
    static float FillOf(const SceneObject& bar) { return bar.GetComponentInChildren<Slider>()->GetValue(); }

    DamageTextMgr& texts = DamageTextMgr::Instance();
    Ref<Transform> point;
};

TEST_F(HudTest, TwelveHitsComeInThreeGroupsAndNoneInTheNextBattle) {
    Hit(12);
    loader.isSlow = true;
    NextFrame();
    // One request for each text of the first group. The other seven hits still wait in the queue
    // and follow as five and two.
    EXPECT_EQ(loader.Waiting(), 5u);
    while (loader.Waiting() > 0)
        loader.Arrive();
    EXPECT_THAT(Shown(), ElementsAre("1", "2", "3", "4", "5"));
    loader.isSlow = false;
    NextFrame();
    EXPECT_EQ(Shown().size(), 10u);
    NextFrame();
    EXPECT_EQ(Shown().size(), 12u);
    EXPECT_EQ(Shown().back(), "12");

    Step(3 * 32);
    EXPECT_THAT(Shown(), IsEmpty());
    EXPECT_EQ(DamageText::TextCount, 0);
    EXPECT_EQ(ObjectHeap::AliveCount(DamageText::StaticType()), 3u); // the pool's

    Hit(100); // no more than 30 are shown or wait
    // Six frames would do for 30 texts at five a frame; the two more show that none of the other
    // 70 hits follows.
    for (int frame = 0; frame < 8; ++frame)
        NextFrame();
    EXPECT_EQ(Shown().size(), 30u);
    // These hits and the thirty texts on the screen belong to the battle that ends here.
    Hit(5);
    EndBattle();
    Hit(2);
    NextFrame();
    EXPECT_THAT(Shown(), ElementsAre("1", "2"));
}

TEST_F(HudTest, ParkedItemIsLentAgainBeforeItsTemplateHasCome) {
    loader.isSlow = true;
    auto* first = UIPoolableFactory::Get<DamageText>({{}, 1});
    const UIItemRef<DamageText> owner = first;
    first->Dispose();
    // The second call must change nothing, or the item would lie in the pool twice and be lent to
    // two users at once.
    first->Dispose();
    EXPECT_FALSE(owner);
    auto* second = UIPoolableFactory::Get<DamageText>({{}, 2});
    ASSERT_EQ(first, second);
    // The object is the same one again, yet the old reference must stay empty: it stands for one
    // lending and not for the object.
    EXPECT_FALSE(owner);
    // Replaces the data while the template is still on its way, so the text must come up with 3
    // and not with 2.
    second->Set({{}, 3});
    loader.Arrive();
    EXPECT_THAT(Shown(), ElementsAre("3"));
    EXPECT_EQ(second->GetSceneObject().GetComponentInChildren<Text>()->text, "3");

    second->Dispose(); // a template that comes to a parked item starts nothing
    EXPECT_EQ(UIPoolableFactory::Get<DamageText>({{}, 4}), second);
    // The time of a text counts from its own lending: it still stands after Step(64) and is gone
    // after 32 more.
    Step(2 * 32);
    EXPECT_THAT(Shown(), ElementsAre("4"));
    Step(32);
    EXPECT_THAT(Shown(), IsEmpty());

    // Asked for under another name, so it is not the item parked above. It is deleted while its
    // request is open, and the template that then arrives must not stay retained on its behalf.
    const Ref<DamageText> gone = UIPoolableFactory::Get<DamageText>({{}, 5}, "other");
    gone->Delete();
    Step();
    loader.Arrive();
    EXPECT_EQ(loader.assets.Get(kNormal)->RetainCount(), 1); // of the first item
}

TEST_F(HudTest, TextsWithoutATemplateMakeRoomForOthers) {
    // Keeps the template alive while it is out of the loader's assets, so that it can be put back
    // later in each round.
    const Ref<Resource> normal = loader.assets.Get(kNormal);
    for (const bool isLost : {false, true}) { // the request, or what it should have brought
        SCOPED_TRACE(isLost);
        loader.isSlow = true;
        loader.assets.Remove(kNormal);
        // Thirty is also the most that may be shown at a time, so texts that never gave up their
        // places would block the hit below.
        for (int i = 0; i < 30; ++i)
            UIPoolableFactory::Get<DamageText>({{}, i});
        while (loader.Waiting() > 0)
            isLost ? loader.Fail() : loader.Arrive();
        // A text without a template still holds its place at first and gives it up when its time
        // is over.
        EXPECT_EQ(DamageText::TextCount, 30);
        Step(2 * 32);
        EXPECT_EQ(DamageText::TextCount, 0);

        loader.isSlow = false;
        loader.assets.Set(kNormal, normal);
        Hit(1); // a parked one loads again
        NextFrame();
        EXPECT_THAT(Shown(), ElementsAre("1"));
        EndBattle();
        // Throws the parked items away, so that the second round starts with new ones that have
        // not loaded anything.
        GOMonoPoolMgr::Instance().Clear("DamageText");
        Step();
    }
}

TEST_F(HudTest, TotalPausesItsOwnBattleOnly) {
    auto* tracker = SComponentFactory::Create<SkillDamageTracker>();
    BattleProxy& battle = BattleProxy::Instance();
    for (const bool isCleared : {false, true}) {
        tracker->AddSkillDamage(7, 120, {});
        // Damage adds up by skill id, whatever the position: 120 + 80 = 200.
        tracker->AddSkillDamage(7, 80, {1, 0, 0});
        tracker->CheckShowDamage(7, true);
        EXPECT_TRUE(battle.IsPause());
        Step(40);
        EXPECT_TRUE(battle.IsPause());
        EXPECT_EQ(ViewMgr::Instance()
                      .GetCanvasRect(ROOT_NOTIFY)
                      .GetSceneObject()
                      .GetComponentInChildren<Text>()
                      ->text,
                  "200");
        // The total's own pause ends somewhere between Step(40) and Step(50). In the second round
        // another battle has set a pause by then, and the end of the old total must not lift it.
        if (isCleared) {
            BattleRender::Instance().EndBattle();
            battle.ClearPause();
            battle.SetIsPause(true); // by the next battle
        }
        Step(10);
        EXPECT_EQ(battle.IsPause(), isCleared);
        // The sum was used up by the first call, so this one must not pause again. Only the first
        // round can tell, as the pause is already set in the second.
        tracker->CheckShowDamage(7, true);
        EXPECT_EQ(battle.IsPause(), isCleared);
    }
    battle.ClearPause();
    tracker->Dispose();
}

TEST_F(HudTest, ATotalThatComesAfterItsBattleServesTheNextOne) {
    loader.isSlow = true;
    texts.ShowDamage({}, 5, eDamageTextType::Total);
    EndBattle();
    loader.Arrive();
    // Nothing arrives after this line though the loader is still slow, so the 7 can show only
    // because the late template was kept.
    texts.ShowDamage({}, 7, eDamageTextType::Total);
    const SceneObject& screen = ViewMgr::Instance().GetCanvasRect(ROOT_NOTIFY).GetSceneObject();
    const auto* total = screen.GetComponentInChildren<Text>();
    ASSERT_TRUE(total);
    EXPECT_EQ(total->text, "7");
}

TEST_F(HudTest, BossHasLayersOfHp) {
    struct Case {
        std::int64_t hp;
        float fill;
        const char *count, *back, *front;
    };
    HpBars& bar = AddBar(eHpType::Boss, 1000, 1);
    // A layer holds 1000 here. 2500 is two full layers and half of a third, so the fill is 0.5,
    // the count x3 and the second layer's picture lies behind. An exact 2000 is two layers with
    // the upper one full, not three with an empty one. The count stops at five, which 9000
    // reaches, and 0 still counts as one layer with no picture behind it.
    for (const Case& one :
         {Case{2500, 0.5f, "x3", "fb_boss_blood_2", "fb_boss_blood_3"},
          Case{2000, 1, "x2", "fb_boss_blood_1", "fb_boss_blood_2"},
          Case{9000, 1, "x5", "fb_boss_blood_4", "fb_boss_blood_5"},
          Case{100, 0.1f, "x1", "", "fb_boss_blood_1"}, Case{0, 0, "x1", "", "fb_boss_blood_1"}}) {
        bar.SetCurBlood(one.hp);
        EXPECT_EQ(FillOf(bar.GetSceneObject()), one.fill) << one.hp;
        EXPECT_EQ(bar.GetSceneObject().GetComponentInChildren<Text>()->text, one.count);
        EXPECT_EQ(SpriteOf(bar, "Fill_bg"), one.back) << one.hp;
        EXPECT_EQ(SpriteOf(bar, "Fill Area/Fill"), one.front) << one.hp;
    }
    bar.SetDefenceImg(68, 68);
    EXPECT_EQ(SpriteOf(bar, "img_defence"), "tj_icon_wk_2");
    bar.SetDefenceImg(10, 90);
    EXPECT_EQ(SpriteOf(bar, "img_defence"), "tj_icon_mk_3");

    point->SetPosition({3, 4, 5});
    // The bar is set only once but has to follow its point whenever that moves.
    Step();
    EXPECT_NEAR((bar.GetTransform().Position() - Vec3{3, 4, 5}).Length(), 0, 1e-4);
}

TEST_F(HudTest, BarOfAMonsterThatDiedTooSoonServesTheNextOne) {
    loader.isSlow = true;
    HpBars& bar = AddBar(eHpType::Normal, 100, 50);
    bar.SetCurBlood(0);
    // Closed while its template is on the way, and twice, which must put it into the pool only
    // once.
    HpMgr::Instance().CloseHp(&bar);
    HpMgr::Instance().CloseHp(&bar);
    loader.Arrive();
    // The template came while the bar was parked, and a parked bar must not take it.
    EXPECT_FALSE(bar.IsLoaded());
    ASSERT_EQ(&AddBar(eHpType::Normal, 100, 25), &bar);
    EXPECT_NE(&AddBar(eHpType::Normal, 100, 25), &bar); // it does not lie in the pool twice
    // The earlier answer was spent on the parked bar, so the new lending had to ask again. The
    // fill is 25 of 100, with nothing left of the dead monster's 0.
    loader.Arrive();
    EXPECT_EQ(FillOf(bar.GetSceneObject()), 0.25f);

    bar.Set(point.get(), 100, 75, eHpType::Boss, eBattleSide::Attack); // there and back before anything comes
    bar.Set(point.get(), 100, 75, eHpType::Normal, eBattleSide::Attack);
    while (loader.Waiting() > 0)
        loader.Arrive();
    Step();
    // A single child means that no boss model hangs beside the normal one, whichever request was
    // answered first.
    EXPECT_EQ(bar.GetTransform().ChildCount(), 1);
    EXPECT_EQ(FillOf(bar.GetSceneObject()), 0.75f);
}

TEST_F(HudTest, BarThatIsLoadedAboveTheMaskComesBack) {
    loader.isSlow = true;
    HpBars& bar = AddBar(eHpType::Normal, 100, 50);
    // There is no model yet, so the bar has to remember the layer and go under the right root when
    // the model comes.
    bar.SetHpLayer(ConstLayer::FxLayer);
    loader.Arrive();
    EXPECT_EQ(bar.GetTransform().Parent(), &HpMgr::Instance().FxLayerRoot());
    bar.SetHpLayer(ConstLayer::Attacker);
    EXPECT_EQ(bar.GetTransform().Parent(), &HpMgr::Instance().Root());
    // A new parent is not enough: the loaded model must be given the layer as well.
    EXPECT_EQ(bar.GetTransform().Child(0)->GetSceneObject().layer, ConstLayer::Attacker);
}

TEST_F(HudTest, ABarThatComesLateShowsWhatItWasToldBefore) {
    loader.isSlow = true;
    HpBars& bar = AddBar(eHpType::Boss, 100, 50);
    // There is no image to change yet, so the pair of values has to be kept until the template is
    // there.
    bar.SetDefenceImg(10, 90);
    while (loader.Waiting() > 0)
        loader.Arrive();
    EXPECT_EQ(SpriteOf(bar, "img_defence"), "tj_icon_mk_3");
}

TEST_F(HudTest, ABarWhoseTemplateCouldNotBeLoadedTriesAgain) {
    loader.isSlow = true;
    HpBars& bar = AddBar(eHpType::Normal, 100, 50);
    // The bar is already loading this type, so the same call must not send a second request.
    bar.Set(point.get(), 100, 50, eHpType::Normal, eBattleSide::Attack);
    EXPECT_EQ(loader.Waiting(), 1u);
    loader.Fail();
    // After the failure the same call has to ask again. A bar that still took itself for loading
    // would stay empty for good.
    bar.Set(point.get(), 100, 50, eHpType::Normal, eBattleSide::Attack);
    loader.Arrive();
    EXPECT_TRUE(bar.IsLoaded());
}

TEST_F(HudTest, BarsHideWhenTheyMay) {
    HpBars& monster = AddBar(eHpType::Normal, 100, 50);
    HpBars& boss = AddBar(eHpType::Boss, 100, 50);
    for (HpBars* bar : {&monster, &boss}) {
        bar->SetTempForceNoHide(true);
        bar->SetVisible(false);
        EXPECT_TRUE(bar->GetSceneObject().ActiveSelf());
        // The refused hiding is put off, not forgotten: the monster's bar goes now without another
        // SetVisible, while the boss's bar stays even so.
        bar->SetTempForceNoHide(false);
    }
    EXPECT_FALSE(monster.GetSceneObject().ActiveSelf());
    EXPECT_TRUE(boss.GetSceneObject().ActiveSelf());
    // A change of hp brings a hidden bar back.
    monster.SetCurBlood(40);
    EXPECT_TRUE(monster.GetSceneObject().ActiveSelf());

    // At 0 even a boss's new bar starts hidden. The setting outlives the bar, so it is put back
    // right after the check.
    GameSettings::IsShowBattleBlood = 0;
    EXPECT_FALSE(AddBar(eHpType::Boss, 100, 50).GetSceneObject().ActiveSelf());
    GameSettings::IsShowBattleBlood = 1;
    EXPECT_THROW(HpMgr::Instance().GetHpBarByType(eHpBarType::PVPBoss, nullptr, 1, 1, eHpType::Boss,
                                                  eBattleSide::Attack, false),
                 Error);
}

TEST_F(HudTest, MuchHpDrainsSlowly) {
    HpBars& bar = *HpMgr::Instance().GetHpBarByType(eHpBarType::Special, point.get(), 25000, 25000,
                                                    eHpType::Special, eBattleSide::Attack, false);
    Step();
    // 25000 is two layers of 10000 and half of a third, hence 0.5.
    EXPECT_FLOAT_EQ(FillOf(bar.GetSceneObject()), 0.5f);
    bar.SetCurBlood(21000);
    // 21000 leaves 0.1 of the third layer, but the slider moves there bit by bit: after Step(16)
    // it is about halfway from 0.5, near 0.3, and 32 more bring it to the end.
    Step(16);
    EXPECT_NEAR(FillOf(bar.GetSceneObject()), 0.3f, 0.02f);
    Step(32);
    EXPECT_NEAR(FillOf(bar.GetSceneObject()), 0.1f, 1e-5f);
}

// With the battle's views, which give a monster its model.
class MonsterHudTest : public HudTest, protected WatchedBattle {
protected:
    // The views are given the loader, so the base fixture has to be set up before them; TearDown
    // goes the other way round.
    void SetUp() override {
        HudTest::SetUp();
        StartViews(loader);
        loader.AddTemplate("monster", R"({"children": [{"name": "top"}, {"name": "bottom"}]})");
    }

    void TearDown() override {
        EndViews();
        HudTest::TearDown();
    }

    // Leaves it to the test to add the monster to the battle, so that bar type and shape can be
    // set first. Full hp is 100, so hp reads as percent.
    static AttributeEnemy& MakeMonster() {
        auto& monster = Cast<AttributeEnemy>(*LevelSetup::GetEnemy(7));
        monster.InitHp(100);
        monster.ViewAssetPath = "monster";
        return monster;
    }
};

TEST_F(MonsterHudTest, AMonstersBarComesWithItsModelAndGoesWhenItIsDevoured) {
    AttributeEnemy& monster = MakeMonster();
    loader.isSlow = true;
    Battle().AddEntity(monster);
    // The hp changes before there is a model or a bar, so the bar must come up with 70 of 100 and
    // not full.
    monster.SetHp(70);
    while (loader.Waiting() > 0)
        loader.Arrive();
    const HpBars* bar = HpMgr::Instance().Root().GetSceneObject().GetComponentInChildren<HpBars>();
    ASSERT_TRUE(bar);
    EXPECT_FLOAT_EQ(FillOf(bar->GetSceneObject()), 0.7f);
    const Transform& shadows = SceneRoot::Instance().GetRoot(RootTag::Shadow)->GetTransform();
    ASSERT_EQ(shadows.ChildCount(), 1);

    UseRows<Config::ConfigCfgShapeShift>(R"({1:{"hide":1}})");
    monster.SetShapeShift(1);
    for (const bool isHidden : {true, false}) {
        monster.ShapeShift->SetIsInShiftShape(isHidden);
        // A change of hp would show a hidden bar again, as BarsHideWhenTheyMay has it; while its
        // shape hides the monster, this must not happen.
        if (isHidden) monster.AddHp(-10, nullptr, false);
        Battle().UpdateRender(monster);
        EXPECT_EQ(bar->GetSceneObject().ActiveSelf(), !isHidden);
        EXPECT_EQ(shadows.Child(0)->GetSceneObject().ActiveSelf(), !isHidden);
    }

    monster.HideView();
    // Damage that comes after the view has gone must not bring a bar back.
    monster.AddHp(-10, nullptr, false);
    Battle().UpdateRender(monster);
    EXPECT_FALSE(HpMgr::Instance().Root().GetSceneObject().GetComponentInChildren<HpBars>());
    EXPECT_EQ(shadows.ChildCount(), 0);
}

TEST_F(MonsterHudTest, AMonsterThatComesBackFromHidingHasTheBarThatItCameWith) {
    UseRows<Config::ConfigCfgShapeShift>(R"({1:{"hide":1}})");
    // The search passes over inactive objects, so a hidden bar counts as none. It finds any bar
    // under the root, so each round has to delete its monster, or the next one would see the old
    // bar.
    const auto isBarShown = [] {
        return HpMgr::Instance().Root().GetSceneObject().GetComponentInChildren<HpBars>() != nullptr;
    };
    for (const eHpType type : {eHpType::Boss, eHpType::StayNomal, eHpType::Normal, eHpType::Hide}) {
        SCOPED_TRACE(EnumName(type));
        AttributeEnemy& monster = MakeMonster();
        monster.SetHpBarType(static_cast<int>(type));
        monster.SetShapeShift(1);
        Battle().AddEntity(monster);
        Views().SetSelected(monster, true); // somebody aims at it: even a plain one has a bar meanwhile
        Views().SetSelected(monster, false);
        // The other two types lose their bar when the aim is lifted, and coming out of hiding must
        // not give them one.
        const bool hasBar = type == eHpType::Boss || type == eHpType::StayNomal;
        EXPECT_EQ(isBarShown(), hasBar);
        for (const bool isHidden : {true, false}) { // by its shape
            monster.ShapeShift->SetIsInShiftShape(isHidden);
            Battle().UpdateRender(monster);
            EXPECT_EQ(isBarShown(), hasBar && !isHidden);
        }
        for (const bool isHidden : {true, false}) { // by a skill
            monster.SetVisible(!isHidden);
            Battle().UpdateRender(monster);
            EXPECT_EQ(isBarShown(), hasBar && !isHidden);
        }
        Battle().DeleteEnity(monster);
    }
}

TEST_F(MonsterHudTest, TheChantBarIsThatOfTheCurrentSkill) {
    // Skill 1 starts full and empties over its implementTime, skill 3 starts empty and fills over
    // its storageTime, and skill 2 has no ChantShow and so no bar. A time of 2 is 60 frames of the
    // battle's clock.
    UseRows<Config::ConfigCfgSkill>(R"({
        1:{"type":4,"ChantShow":1,"implementTime":2}, 2:{"type":4}, 3:{"type":4,"ChantShow":1,"storageTime":2}})");
    AttributeEnemy& monster = MakeMonster();
    Battle().AddEntity(monster);
    const auto bar = [] { // only one that is shown
        return ChantMgr::Root().GetSceneObject().GetComponentInChildren<ChantBars>();
    };
    const auto cast = [&](int id) {
        // Made the current skill before it is executed, since the bar follows SkillCurrent.
        const auto skill = monster.Skills->SkillCurrent = SkillMgr::Instance().GetSkill(id);
        skill->Execute(monster, BattleProxy::Instance().Datas);
        Battle().UpdateRender(monster);
    };
    cast(1);
    ASSERT_TRUE(bar());
    EXPECT_EQ(FillOf(bar()->GetSceneObject()), 1);
    cast(2);
    EXPECT_FALSE(bar());
    // Skill 3 is cast twice in a row: 30 frames after the first cast the bar would stand at half,
    // but the second cast must start it from 0.
    for (const int id : {1, 3, 3}) {
        cast(id);
        EXPECT_EQ(FillOf(bar()->GetSceneObject()), id == 1) << id;
        BattleModel::Instance().Now += 30;
    }
    // 30 of 60 frames have passed since the last cast.
    Battle().UpdateRender(monster);
    EXPECT_EQ(FillOf(bar()->GetSceneObject()), 0.5f);
}

TEST_F(MonsterHudTest, TheChantBarOfAMonsterThatComesLateShowsTheWholeCharge) {
    UseRows<Config::ConfigCfgSkill>(R"({3:{"type":4,"ChantShow":1,"storageTime":2}})");
    AttributeEnemy& monster = MakeMonster();
    loader.isSlow = true;
    Battle().AddEntity(monster);
    monster.Skills->SkillCurrent = SkillMgr::Instance().GetSkill(3);
    monster.Skills->SkillCurrent->Execute(monster, BattleProxy::Instance().Datas);
    // The bar counts from the cast and not from its own arrival: 15 of 60 frames are 0.25 when the
    // model comes, and 15 more make it 0.5.
    BattleModel::Instance().Now += 15;
    while (loader.Waiting() > 0)
        loader.Arrive();
    const SceneObject& bars = ChantMgr::Root().GetSceneObject();
    EXPECT_EQ(FillOf(bars), 0.25f);
    BattleModel::Instance().Now += 15;
    Battle().UpdateRender(monster);
    EXPECT_EQ(FillOf(bars), 0.5f);
}

TEST_F(HudTest, ChantBarFillsAndEmptiesByTheBattlesClock) {
    const int now = BattleProxy::Instance().Datas.FrameCount();
    ChantBars* bar = ChantMgr::GetChantBar();
    bar->Set(point.get(), now - 30, 60, 1);
    bar->Set(point.get(), now, 60, 1); // goes on from its first frame
    EXPECT_EQ(FillOf(bar->GetSceneObject()), 0.5f);
    // With 0 as the last argument the bar empties, and the change makes it take the new first
    // frame: 15 of 60 are gone, which leaves 0.75.
    bar->Set(point.get(), now - 15, 60, 0);
    EXPECT_EQ(FillOf(bar->GetSceneObject()), 0.75f);
    ChantMgr::Dispose(bar);
    // As with the hp bars, a second call must not park the bar again; otherwise both requests
    // below would get the same one.
    ChantMgr::Dispose(bar);
    ASSERT_EQ(ChantMgr::GetChantBar(), bar);
    EXPECT_NE(ChantMgr::GetChantBar(), bar);
    // Parking has to forget the old first frame, or the bar would go on from there instead of
    // starting at 0.
    bar->Set(point.get(), now, 60, 1);
    EXPECT_EQ(FillOf(bar->GetSceneObject()), 0);
}

} // namespace
} // namespace Orvan
