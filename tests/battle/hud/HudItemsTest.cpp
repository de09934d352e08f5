/*
 * Puts towers and monsters with views into the UI's scene and checks the items shown for them:
 * clocks, lasers, energy, shields, bubbles, notices, tips and skill ranges. A test changes an
 * entity or calls a manager, lets frames pass with Step, and then searches the scene for
 * components of the item's class. Timed checks count 32 steps to a second. Managers outlive a
 * single test, so what they still show or keep waiting is cleared at the end.
 */
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/hud/HudTemplates.h"
#include "battle/hud/bars/HpBars.h"
#include "battle/hud/cast/ActiveSkillInfo.h"
#include "battle/hud/lines/CountDowns.h"
#include "battle/hud/lines/Lines.h"
#include "battle/hud/lines/MagicShieldItem.h"
#include "battle/hud/notices/BattleBubble.h"
#include "battle/hud/notices/BattleTipMgr.h"
#include "battle/hud/notices/BattleUIMgr.h"
#include "battle/hud/notices/RewardTipMgr.h"
#include "battle/hud/ranges/ActiveSkillRangeDisplayComp.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/Bubbles.h"
#include "battle/view/pve/WatchedLevel.h"
#include "core/util/UtilGameObject.h"
#include "support/UseRows.h"
#include "ui/UiFixture.h"
#include "ui/controls/ImageEx.h"

namespace Orvan {
namespace {

// Towers and monsters with views, in the scene of the UI.
class HudItemsTest : public UiFixture, protected WatchedBattle {
protected:
    // The UI scene has to exist before the views start in it, and the templates are registered
    // before anything asks the loader for them.
    void SetUp() override {
        UiFixture::SetUp();
        StartViews(loader);
        UseRows<Config::ConfigCfgSkill>(R"({1:{"type":2,"attackRange":9}, 2:{"type":2,"attackRange":9}})");
        AddHudTemplates(loader);
        AddItemTemplates(loader);
        for (const char* model : {"tower", "monster"})
            loader.AddTemplate(model, R"({"name": "model", "children": [{"name": "turn"}]})");
        Views().Init();
        GOMonoPoolMgr::Instance().SetDefaultCapacity(3);
    }

    void TearDown() override {
        EndViews();
        // The manager is a singleton, so a notice still waiting here would otherwise turn up in
        // the next test.
        BattleUIMgr::Instance().Clear();
        UiFixture::TearDown();
    }

    // The skill is added before the tower gets its view, so the view finds it in place.
    static AttributeTower& AddTower(int skill, float x) {
        AttributeTower& tower = MakeTower(skill, {x, 0, 0});
        BattleSkills::AddNormalSkill(tower, skill, 1, -1, -1);
        return Put<AttributeTower>(tower, "tower");
    }

    static AttributeEnemy& AddMonster(float x) {
        AttributeEnemy& monster = MakeMonster(100);
        monster.SetPosition({x, 0, 0});
        return Put<AttributeEnemy>(monster, "monster");
    }

    // The shown items of a class.
    template <class T> static std::vector<T*> All() {
        std::vector<T*> all;
        // The whole scene is walked, so items come in the order of the tree and not of their
        // creation. Tests that expect several of them sort their names first.
        for (SceneObject* root : SceneObject::Roots())
            for (T* item : root->GetComponentsInChildren<T>())
                all.push_back(item);
        return all;
    }
};

TEST_F(HudItemsTest, OnlyATowerThatTapsFreeAsksForThem) {
    loader.AddTemplate("Battle/Role/TowerFrezeTip.prefab", R"({"name": "tap", "rect": {}})");
    AttributeTower& tower = AddTower(1, 0);
    tower.SetFrozenClickCount(3);
    // The order matters: the second pass also shows that an item already there is taken away once
    // the attribute is 0.
    for (const bool isFreedByTaps : {true, false}) {
        tower.SetBuffData(eAttribute::FrozenTouch, isFreedByTaps ? 1 : 0);
        Battle().UpdateRender(tower);
        EXPECT_EQ(SceneObject::Find("tap") != nullptr, isFreedByTaps);
    }
}

TEST_F(HudItemsTest, AnAreasClockFacesTheCamera) {
    UseRows<Config::ConfigCfgAffect>(R"({1:{"time":2,"showCountDown":1}})");
    Transform& canvas = ViewMgr::Instance().Canvas3D->GetTransform();
    // With a tilted canvas, an item that kept its default rotation would fail the comparison
    // below.
    canvas.SetEuler({62, 0, 0}); // as the battle's camera
    auto* area = BattleFactory::Create<AttributeAffect>();
    area->InitAttri(1);
    Put<AttributeAffect>(*area, "monster");
    const std::vector<AffectCountDownItem*> clocks = All<AffectCountDownItem>();
    ASSERT_EQ(clocks.size(), 1u);
    EXPECT_EQ(clocks[0]->GetTransform().Forward(), canvas.Forward());
}

TEST_F(HudItemsTest, EachLaserHasItsOwnEffectInEveryBattle) {
    // Holds the item numbers across both rounds, so the second battle begins with numbers whose
    // lasers are gone.
    int old[2]{};
    for (int round = 0; round < 2; ++round) {
        AttributeEnemy& monster = AddMonster(0);
        for (const int id : {1, 2}) {
            AttributeTower& tower = AddTower(id, static_cast<float>(id));
            PVESkill& skill = *tower.NormalSkill();
            skill.SetAttackTarget(monster);
            const std::string path = fmt::format("Battle/Effect/laser{}.prefab", id);
            int& item = old[id - 1];
            // A number that is 0 or left from an earlier battle must give a new laser, while the
            // number of a laser still shown must give the same one back, as the last call in the
            // loop checks.
            const int shown = Views().ShowLaser(tower, skill, path, item);
            EXPECT_NE(shown, item);
            Views().CloseItem(item); // the last battle's ends nothing
            item = shown;
            EXPECT_EQ(Views().ShowLaser(tower, skill, path, item), item);
        }
        Step();
        Lines effects;
        for (LaserItem* laser : All<LaserItem>()) {
            const auto* line = laser->GetSceneObject().GetComponentInChildren<LineRenderer>();
            ASSERT_TRUE(line);
            effects.push_back(line->GetSceneObject().name);
            // The two points are the ends of the beam.
            EXPECT_EQ(line->points.size(), 2u);
        }
        std::ranges::sort(effects);
        EXPECT_THAT(effects, ElementsAre("Battle/Effect/laser1", "Battle/Effect/laser2"));
        // Clearing the battle takes the lasers away but leaves their numbers in the array, which
        // is what the next round needs.
        Battle().Clear();
        EXPECT_THAT(All<LaserItem>(), IsEmpty());
    }
}

TEST_F(HudItemsTest, TowerShowsTheEnergyOfItsActiveSkills) {
    AttributeTower& tower = MakeTower();
    tower.SetMaxEnergy(10);
    for (const int id : {1, 2}) {
        BattleSkills::AddActiveSkillByTower(tower, id, 0, 0, 0, 1, 1);
        const auto skill = tower.GetActiveSkill(id - 1);
        skill->TriggerType = eSkillCastType::Energy;
        // The skills need 3 and 6. The second one's bar fills over the energy beyond the first
        // one's need: 4 gives (4 - 3) / 3, a third, and 6 fills it.
        skill->NeedEnergy = 3 * id;
    }
    Put<AttributeTower>(tower, "tower");
    const auto part = [](const char* name) {
        // Looks the item up again on each call and takes the first, so exactly one tower with such
        // an item should be in the scene.
        return UtilGameObject::FindChild(&All<ActiveSkillInfo>()[0]->GetSceneObject(), name);
    };
    struct Case {
        int energy;
        float second;
        bool isReady, isSecondReady;
    };
    // At 6 the second effect replaces the first, so the two are not lit together.
    for (const Case& one :
         {Case{0, 0, false, false}, Case{4, 1 / 3.0f, true, false}, Case{6, 1, false, true}}) {
        tower.SetCurEnergy(one.energy);
        Step();
        EXPECT_FLOAT_EQ(part("img_cd2")->GetComponent<Image>()->GetFillAmount(), one.second) << one.energy;
        EXPECT_EQ(part("rect_effectReady")->ActiveSelf(), one.isReady) << one.energy;
        EXPECT_EQ(part("rect_secondFx")->ActiveSelf(), one.isSecondReady) << one.energy;
    }
    Battle().Clear();
    EXPECT_THAT(All<ActiveSkillInfo>(), IsEmpty());
}

TEST_F(HudItemsTest, ATowersSkillHasItsIconBeforeItBecomesGray) {
    const ConsoleLog log;
    const auto add = [] {
        AttributeTower& tower = MakeTower();
        BattleSkills::AddActiveSkillByTower(tower, 1, 0, 0, 0, 1, 1);
        tower.FirstActiveSkill()->TriggerType = eSkillCastType::Energy; // it has none yet
        tower.FirstActiveSkill()->NeedEnergy = 1;
        Put<AttributeTower>(tower, "tower");
    };
    // While the loader is slow, a load stays open until Arrive. This lets the battle be cleared
    // between the request for the item and its arrival.
    loader.isSlow = true;
    add();
    loader.Arrive(); // the tower's model, which asks for the item
    Battle().Clear();
    // An arrival can lead to further requests, so this goes on until none is waiting.
    while (loader.Waiting() > 0)
        loader.Arrive();
    loader.isSlow = false;
    add();
    Step();
    // The message would be logged if an image were turned gray before it had its sprite. The log
    // is kept from the start, so both the late and the immediate load are covered.
    EXPECT_THAT(log, testing::Not(testing::Contains(testing::HasSubstr("img set gray is error"))));
}

TEST_F(HudItemsTest, ShieldsBreakOneByOne) {
    AttributeEnemy& monster = AddMonster(0);
    const auto shields = [] {
        int count = 0;
        for (MagicShieldItem* item : All<MagicShieldItem>()) {
            // Each piece has a child for its whole state, and a piece counts while that child is
            // visible.
            for (SceneObject* part :
                 UtilGameObject::GetChilds(UtilGameObject::FindChild(&item->GetSceneObject(), "dun")))
                count += part->name == "whole" && part->ActiveInHierarchy();
        }
        return count;
    };
    int before = 0;
    // A piece stands until the value falls below its share: 4 of 6 still shows three, 3 shows two,
    // and 1 shows the last.
    for (const auto& [value, shown] : {std::pair{6, 3}, {4, 3}, {3, 2}, {1, 1}, {0, 0}}) {
        // AddMagicShield takes a change and not a total, so the steps are 6, -2, -1, -2 and -1,
        // while the exchange keeps the value for the next round.
        monster.AddMagicShield(value - std::exchange(before, value));
        Views().OnFrame(monster);
        Step();
        EXPECT_EQ(shields(), shown) << value;
    }
    monster.AddMagicShield(1); // before the last one has broken
    Views().OnFrame(monster);
    // The old shield is still playing its end, so the new one needs an item of its own for a
    // while.
    EXPECT_EQ(All<MagicShieldItem>().size(), 2u);
    Step(32);
    EXPECT_EQ(All<MagicShieldItem>().size(), 1u);
    // Pieces are measured against the amount a shield starts with: 1 of 1 is full and shows three,
    // where 1 of 6 showed one.
    EXPECT_EQ(shields(), 3);
}

TEST_F(HudItemsTest, BubbleFollowsItsSpeakerUntilItsTimeIsOver) {
    AttributeEnemy& monster = AddMonster(0);
    BubbleUnit unit;
    unit.text = "hey";
    unit.duration = 1;
    // The bubble is mirrored, yet its text has to stay readable, which the positive world scale
    // below checks.
    unit.scaleX = -1;
    SpeechBubbles::GenBubble(unit, true, monster.ID());
    SpeechBubbles::GenBubble(unit, true, monster.ID()); // one each
    ASSERT_EQ(All<BattleBubble>().size(), 1u);
    const auto* text = All<BattleBubble>()[0]->GetSceneObject().GetComponentInChildren<Text>(true);
    // The text stays hidden until the first step.
    EXPECT_FALSE(text->GetSceneObject().ActiveInHierarchy());
    Step();
    EXPECT_TRUE(text->GetSceneObject().ActiveInHierarchy());
    EXPECT_GT(text->GetTransform().WorldScale().x, 0);
    Step(16);
    SpeechBubbles::ClearBubbleByID(monster.ID());
    SpeechBubbles::GenBubble(unit, true, monster.ID()); // the same item; its first end must not end it
    // The first bubble's second would have ended by now, after 1 + 16 + 24 = 41 steps, but the new
    // one is at 24 of 32. Twelve more take it to 36, past its end.
    Step(24);
    EXPECT_EQ(All<BattleBubble>().size(), 1u);
    Step(12);
    EXPECT_THAT(All<BattleBubble>(), IsEmpty());
    EXPECT_FALSE(SpeechBubbles::IsEntityHasBubble(monster.ID()));
    SpeechBubbles::GenBubble(unit, true, monster.ID());
    // Death ends the bubble too, within two steps and long before its second is over.
    monster.AddHp(-1000, nullptr, false);
    Step(2);
    EXPECT_THAT(All<BattleBubble>(), IsEmpty());
}

TEST_F(HudItemsTest, NoticesWaitOrAreDropped) {
    const auto killers = [] {
        Lines shown;
        for (KillUIItem* item : All<KillUIItem>())
            shown.push_back(UtilGameObject::FindChild<ImageEx>(&item->GetSceneObject(), "img_icon_attack")
                                ->GetSpriteName());
        return shown;
    };
    const auto offer = [](eBattleUIShowType type, const char* icon) {
        const auto data = std::make_shared<KillData>(type);
        data->attackIcon = icon;
        data->IsAttack = true;
        BattleUIMgr::Instance().Show<KillUIItem>(data);
    };
    // One of the two types waits while a notice is shown, and the other is dropped, so "b" follows
    // "a" and the one between them does not appear.
    offer(eBattleUIShowType::OneToOne, "a");
    offer(eBattleUIShowType::One, "dropped");
    offer(eBattleUIShowType::OneToOne, "b");
    EXPECT_THAT(killers(), ElementsAre("a"));
    Step(2 * 32 + 2);
    EXPECT_THAT(killers(), ElementsAre("b"));
    offer(eBattleUIShowType::OneToOne, "c");
    // Clearing removes the shown notice and the waiting one alike, so "c" is not seen and "d" can
    // start at once.
    BattleUIMgr::Instance().Clear();
    offer(eBattleUIShowType::OneToOne, "d");
    // If the timer of "b" were still running, it would take "d" away during these 48 steps. The 32
    // after them carry "d" past its own end.
    Step(32 + 16); // the timer of "b" has gone with it
    EXPECT_THAT(killers(), ElementsAre("d"));
    Step(32);
    EXPECT_THAT(killers(), IsEmpty());
}

TEST_F(HudItemsTest, RewardTipsComeOneAfterTheOther) {
    for (int i = 0; i < 10; ++i)
        RewardTipMgr::Instance().Show("tip");
    std::size_t most = 0;
    for (int frame = 0; frame < 5 * 32; ++frame) {
        // Looked at before the first step, when ten tips have been asked for and a single one may
        // be visible.
        if (frame == 0) {
            EXPECT_EQ(All<RewardTipComp>().size(), 1u);
        }
        Step();
        most = std::max(most, All<RewardTipComp>().size());
    }
    // A tip lasts about 2.1 seconds and the next starts 0.3 after it, so about 7 overlap. The
    // tenth starts at 2.7 and ends near 4.8, just inside the 5 seconds of the loop.
    EXPECT_NEAR(static_cast<double>(most), 2.1 / 0.3, 1);
    Step(32);
    EXPECT_THAT(All<RewardTipComp>(), IsEmpty());
}

TEST_F(HudItemsTest, NoMoreThanThreeTipsAtAPoint) {
    BattleTipMgr& tips = BattleTipMgr::Instance();
    Transform& point = SceneObject::Create("top")->GetTransform();
    const auto show = [&](const char* text) { tips.Show(point, text, BattleTipMgr::TextType::Normal, true); };
    // Before Init the call is accepted but shows nothing, and the tip does not appear later
    // either.
    show("too soon");
    tips.Init();
    EXPECT_THAT(All<BattleTipItem>(), IsEmpty());
    for (const char* text : {"1", "2", "3", "4", "5"})
        show(text);
    Lines texts;
    for (BattleTipItem* item : All<BattleTipItem>())
        texts.push_back(item->GetSceneObject().GetComponentInChildren<Text>()->text);
    std::ranges::sort(texts);
    // The limit does not simply keep the newest three: "1" and "4" have made room, while "2" and
    // "3" stay beside "5".
    EXPECT_THAT(texts, ElementsAre("2", "3", "5"));
    Step(2 * 32 + 2);
    EXPECT_THAT(All<BattleTipItem>(), IsEmpty());
    show("6");
    tips.Clear();
    EXPECT_THAT(All<BattleTipItem>(), IsEmpty());
}

TEST_F(HudItemsTest, RangeShowsTheShapesOfASkill) {
    const auto data = std::make_shared<ActiveSkillRangeData>();
    data->Radius = 4;
    auto* range = UIPoolableFactory::Get<ActiveSkillRangeDisplayComp>(data);
    const auto part = [range](const char* name) -> Transform& {
        return UtilGameObject::FindChild(&range->GetSceneObject(), name)->GetTransform();
    };
    // Sizes are given as radii but the shapes are scaled by diameter, so 4 becomes 8, and the
    // circle of 1.5 below becomes 3.
    EXPECT_EQ(part("Range").LocalScale(), (Vec3{8, 1, 8}));
    range->SetAOEDrag({1, 0, 2}, eRangeType::Circle, 1.5f, 0);
    EXPECT_EQ(part("AOECircle").LocalScale(), (Vec3{3, 3, 3}));
    EXPECT_FALSE(part("AOEForRect").GetSceneObject().ActiveSelf());
    range->SetAOEDrag({1, 0, 2}, eRangeType::Rect, 2, 1);
    // The rectangle is sized in canvas units, 64 to each unit of the world. Choosing one shape
    // hides the other.
    EXPECT_EQ(part("AOEForRect").RectSize(), (Vec2{128, 64}));
    EXPECT_FALSE(part("AOECircle").GetSceneObject().ActiveSelf());
    range->SetTargetLink({0, 0, 0}, 4, {10, 0, 0}, 1);
    const auto* line = range->GetSceneObject().GetComponentInChildren<LineRenderer>(true);
    // The line runs from edge to edge and not between centres. The sizes are diameters, so it
    // starts at 4 / 2 = 2 and ends at 10 - 1 / 2 = 9.5.
    EXPECT_THAT(line->points, ElementsAre(Vec3{2, 0, 0}, Vec3{9.5f, 0, 0}));
    range->SetTargetMarksPosition({{1, 0, 0}, {2, 0, 0}, {3, 0, 0}});
    range->SetTargetMarksPosition({{4, 0, 0}});
    // Marks are reused: the shorter list moves the first one and hides the rest, and none is
    // destroyed.
    EXPECT_EQ(part("TargetMarks").ChildCount(), 3);
    EXPECT_EQ(part("TargetMarks").Child(0)->Position(), (Vec3{4, 0, 0}));
    EXPECT_FALSE(part("TargetMarks").Child(2)->GetSceneObject().ActiveSelf());
}

} // namespace
} // namespace Orvan
