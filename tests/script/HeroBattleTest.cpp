/*
 * Runs fights on PVPController through Lua chunks, as game scripts would, and checks outcome,
 * events, log lines and HUD components. SetUp leaves the globals U, pvp and hero in the Lua state;
 * a test places heroes with them, starts the fight and lets time pass with Await or Tick. The
 * controller is a singleton, so its roles and clock outlive a chunk and have to be cleared around
 * a test.
 */
#include <gmock/gmock.h>

#include "battle/hud/notices/BattleBubble.h"
#include "battle/hud/ranges/PVPSkillRangeMgr.h"
#include "battle/pvp/PVPController.h"
#include "core/modules/Notify.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"
#include "data/Tables.h"
#include "engine/ui/Slider.h"
#include "support/ConsoleLog.h"
#include "support/FakeLoader.h"
#include "support/GameScripts.h"
#include "support/KernelFixture.h"

namespace Orvan {
namespace {

using testing::Contains;
using testing::HasSubstr;

// The tables of the sample.
class SampleTexts : public FakeLoader {
    // Gives nullopt for a file that isn't there, so that a missing table stays distinct from an
    // empty one.
    std::optional<std::string> LoadText(const std::string& path) override {
        const std::string file = "sample/" + path;
        if (!UtilFile::IsExistFile(file)) return std::nullopt;
        const Bytes text = UtilFile::ReadFileContent(file);
        return std::string(text.begin(), text.end());
    }
};

class HeroBattleTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        Config::ConfigMgr::Clear();
        Gamer::Scene().AddComponent<CompNotifyCtrl>();
        Gamer::Scene().AddComponent<CompNotifyView>();
        scripts = std::make_unique<GameScripts>();
        // hero takes the place first and the side second, while getters such as GetMaxHp and
        // GetRoleId take the side first: hero(2, 1) is found again by GetRoleId(1, 2). The hp goes
        // in twice, so a hero starts unhurt. The result is the role id, or 0 when the place or
        // side is refused.
        Do(R"(
            U = Orvan.UtilLua
            pvp = U.GetPVP()
            pvp:Clear()
            pvp:SetMaxTime(3000)
            require "Game/Notify"
            function hero(place, side, hp)
                hp = hp or 500
                return pvp:AddGenerals(place, side, 100, 0, 9000, 0, 0, 0, hp, hp, 0, 1, 0, 1, 1)
            end)");
        log.clear();
    }

    // Undoes SetUp in reverse: the singleton's fight is dropped while the Lua state still exists,
    // then the state, then the kernel.
    void TearDown() override {
        PVPController::Instance().Clear();
        scripts.reset();
        KernelFixture::TearDown();
    }

    template <class R = void> R Do(const std::string& chunk) { return scripts->Do<R>(chunk); }
    void AwaitEnd() {
        Await([] { return PVPController::Instance().IsEnd(); });
    }

    SampleTexts loader;
    std::unique_ptr<GameScripts> scripts;
    ConsoleLog log;
};

TEST_F(HeroBattleTest, SampleMatchEndsAlikeWhenWatched) {
    // The hud answers any method name with a function that does nothing, and any entry of heroes
    // with the hud itself, so the view scripts can call what they like. The Listen wrapper goes in
    // before those scripts are loaded, so that a copy they take of it counts too. It hands a nil
    // call on as nil, since wrapping that would make a real listener of it.
    Do(R"(
        Stage = {Show = function() return function() end end}
        function U.OpenFacade(name, isNotified, game) -- a screen that shows nothing; heroes cast by themselves
            game.hud = setmetatable({}, {__index = function() return function() end end})
            game.hud.heroes = setmetatable({}, {__index = function() return game.hud end})
            if game.auto then game.auto(true) end
            game.speed(30)
        end
        function U.CloseFacade() end
        casts = 0
        local listen = Notify.Listen
        function Notify.Listen(event, call)
            listen(event, call and function(...)
                if event == "PVPBattleEvent" then casts = casts + 1 end
                call(...)
            end)
        end
        require "Game/View"
        require "Game/BattleView"
        require "Demo/HeroMatch"
        Routine.Start(function()
            first = HeroMatch.Play(7)
            castsOfFirst = casts
            again = first.watch()
            while pvp:GetBattleSpeed() > 1 do pvp:DelSpeed() end
            isOver = true
        end))");
    Await([&] { return Do<bool>("return isOver or false"); });
    // casts runs on through both matches: with 12 casts in the first, it has to stand at 24 after
    // the second. Equal second columns in the ten rows show that watching changes nothing in the
    // result.
    Do(R"(
        assert(castsOfFirst > 0 and casts == 2 * castsOfFirst)
        assert(first.title:find("team won after") and first.title == again.title and #first.rows == 10)
        for i, row in ipairs(first.rows) do assert(row[2] == again.rows[i][2]) end)");
    EXPECT_THAT(log, testing::IsEmpty());
}

// A tower battle's module may end when the hero fight is set up already, or runs.
TEST_F(HeroBattleTest, StaysWhenATowerBattleEnds) {
    // The second AddElfSkill on side 0 gives back the object of the first, and the hero keeps his
    // 500 hp, so the other controller's Clear hasn't touched the set-up.
    Do(R"(
        hero(1, 0)
        local elf = pvp:AddElfSkill(0, 102)
        U.GetBattleController():Clear()
        assert(pvp:GetMaxHp(0, 1) == 500 and pvp:AddElfSkill(0, 105) == elf)
        hero(1, 1)
        pvp:Start(false))");
    Await([] { return PVPController::Instance().Now() > 9; });
    Do(R"(
        U.GetBattleController():Clear()
        assert(pvp:GetNow() > 9))");
}

TEST_F(HeroBattleTest, ScriptsSteerAFightAndReadItsOutcome) {
    // Of the two skills of a, 105 is the active one. Its cost is set to 0 so that the cast needn't
    // wait for energy, and auto fight is off so that the cast comes from the script. cast keeps
    // the first event alone.
    Do(R"(
        a, b = hero(1, 0), hero(2, 1, 5000)
        pvp:SetRoleConfigId(a, 11)
        pvp:SetRoleConfigId(b, 22)
        pvp:AddSkill(a, 102)
        skill = pvp:AddSkill(a, 105)
        assert(skill.CastEnergyCost == 2 and pvp:GetActiveSkill(a) == skill)
        skill.CastEnergyCost = 0
        pvp:SetDataByID(a, 4, 250)
        assert(pvp:GetDataByID(a, 4) == 250 and pvp:GetRoleId(1, 2) == b)
        Notify.Listen("PVPBattleEvent", function(frame, event) cast = cast or event end)
        pvp:SetAutoFight(false)
        pvp:Start(false)
        pvp:AddSpeed()
        assert(pvp:GetBattleSpeed() == 2 and pvp.IsRender))");
    Await([&] { return Do<bool>("return pvp:IsCanCastActiveSkillByRoleId(a)"); });
    Do(R"(
        pvp:CastHeroActiveSkill(a)
        assert(pvp:Skip() and not pvp:Skip()))");
    AwaitEnd();
    // Damage is filed under the config ids 11 and 22, not under role ids. Hero b had 5000 hp and
    // ends at 0, so 11 has at least 5000 in the first table and 22 as much in the sixth. Hero a is
    // still at full hp, and tables 2 and 5 stay empty.
    Do(R"(
        assert(cast.Type == 5 and cast.Argument == tostring(a))
        local done, byCamp = {}, {}
        for i = 1, 6 do byCamp[i] = {} end
        U.GetPVPDamage(done)
        U.GetPVPDamageByCamp(unpack(byCamp))
        assert(pvp:IsWin() and pvp:GetHpPercent(0, 1) == 1 and pvp:GetCurHp(1, 2) == 0)
        assert(done[11] >= 5000 and done[11] == byCamp[1][11] and done[11] == U.GetAttackerTotalDamage())
        assert(byCamp[6][22] >= 5000 and not next(byCamp[2]) and not next(byCamp[5])))");
}

TEST_F(HeroBattleTest, ScriptsShowTheHpOfAHero) {
    SceneObject* view = SceneObject::Create("view");
    for (const char* name : {"sld_hp", "sld_handle", "rect_buff"}) {
        SceneObject* widget = SceneObject::Create(name, &view->GetTransform());
        widget->GetTransform().AddRect();
        widget->AddComponent<Slider>();
    }
    // No time passes between Start and the first check, so the bar shows 500 of 500, a slider
    // value of 1.
    Do(R"(
        local id = hero(1, 0)
        hero(1, 1)
        pvp:Start(false)
        bar = U.AddPVPHPBarCom(VexelEngine.SceneObject.Find("view"))
        U.SetPVPHPBarComData(bar, id))");
    EXPECT_EQ(view->GetTransform().Find("sld_hp")->GetComponent<Slider>()->GetValue(), 1);
    Do("U.SetPVPHPBarComData(bar, 99)"); // nobody
    EXPECT_EQ(view->GetTransform().Find("sld_hp")->GetComponent<Slider>()->GetValue(), 1);
}

// Without a template nothing is seen, but the calls arrive.
TEST_F(HeroBattleTest, ScriptsAimSkillsAndGiveTips) {
    SceneObject::Create("speaker");
    // Cancel is called while there is no range yet. Refresh swaps the two ends, so PosBegin has to
    // move from (0, 0, 0) to (4, 0, 0) while the skill id stays 101.
    Do(R"(
        local a, b = Vec3.New(0, 0, 0), Vec3.New(4, 0, 0)
        U.OnPVPSkillRangeCancel()
        U.OnPVPSkillRangeStart(101, a, b, 3)
        U.RefreshPVPSkillRange(101, b, a, 3)
        U.GenBubbleWithGO("hi", 1, "icon", 1, 0, 0, 0, 0, 100, VexelEngine.SceneObject.Find("speaker"), false))");
    const auto* range = SceneObject::FindComponent<PVPSkillRangeCom>();
    ASSERT_TRUE(range);
    EXPECT_EQ(range->Data().PosBegin, (Vec3{4, 0, 0}));
    EXPECT_EQ(range->Data().SkillID, 101);
    const auto* bubble = SceneObject::FindComponent<BattleBubble>();
    ASSERT_TRUE(bubble);
    EXPECT_EQ(bubble->Data().WidthText, 100);
    EXPECT_TRUE(bubble->Data().TargetTS);
    UIPoolableFactory::Clear();
}

// Wrong ids, nil and calls out of order end in an error or in nothing; the fight goes on.
TEST_F(HeroBattleTest, BadCallsDoNoHarm) {
    // The colon passes pvp as argument 1, so a nil id is reported as argument 2.
    const std::pair<const char*, const char*> errors[] = {
        {"pvp:AddSkill(nil, 101)", "Orvan.PVPController.AddSkill: argument 2: number expected, got nil"},
        {"pvp:AddSkill(a)", "Orvan.PVPController.AddSkill: (Orvan.PVPController, number, number) expected, "
                            "got (Orvan.PVPController, number)"},
        {"pvp:AddElfSkill(7, 101)", "pvp side error"},
        {"pvp:AddArtifactSkill(101, -1, 5)", "pvp side error"},
        {"pvp:SetRoleEscapeBubble(a, pvp)",
         "Orvan.PVPController.SetRoleEscapeBubble: argument 3: Orvan.BubbleUnit expected, got "
         "Orvan.PVPController"},
        {"U.GetPVPDamage(nil)", "no table for the damage"},
    };
    Do(R"(
        assert(not pvp:Skip())
        pvp:Resume() pvp:Pause() pvp:Pause()
        assert(hero(0, 0) == 0 and hero(9, 1) == 0 and hero(1, 2) == 0)
        a, b = hero(1, 0), hero(1, 1))");
    EXPECT_THAT(log, Contains("error role index 9 side 1 type 0"));
    for (const auto& [chunk, error] : errors)
        EXPECT_EQ(scripts->ErrorOf(chunk), error) << chunk;
    // This chunk runs before the fight and again during it, as the calls meet different state
    // there. Calls for unknown roles give nil, false or 0; 0 is in the list because hero returns
    // it for a refused place. The last part gives a real hero unknown skills and data keys.
    const std::string nobody = R"(
        for _, id in ipairs {-1, 0, 4711, 2147483647} do
            assert(not pvp:AddSkill(id, 101) and not pvp:GetActiveSkill(id))
            pvp:SetRoleName(id, "nobody")
            pvp:SetRoleSearchRange(id, 3)
            pvp:SetDataByID(id, 4, 1)
            pvp:SetRolePos(id, 1, 2, 3)
            pvp:CastHeroActiveSkill(id)
            pvp:AddRoleHangingFx(id, 1)
            assert(pvp:GetDataByID(id, 4) == 0 and pvp:GetExecutingBuffId(id, 5) == 0)
            assert(not pvp:IsCanCastActiveSkill(id) and pvp:GetHpPercent(1, id) == 0)
        end
        assert(not pvp:AddSkill(a, 99999) and pvp:AddArtifactSkill(99999, 0, 5) == 0)
        pvp:AddGodSkill(99999)
        pvp:AddRoundSkill(a, 99999, 1)
        pvp:CreateAppearEffect(1, 99, 4)
        pvp:CreateEffectAtPos(99999, Vec3.New(0, 0, 0), 0)
        pvp:SetDataByID(a, -5, 1)
        pvp:SetDataByID(a, 99999, 1)
        pvp:GetExecutingBuffId(a, -1)
        pvp:GetExecutingBuffLeftTime(a, 99)
        pvp:SetRolePos(a, 1e9, 0, -1e9)
        pvp:SetRolePos(a, -10, 0, 0)
        pvp:CastArtifactSkill()
        pvp:SetSkillRound(a, -3)
        pvp:AddBattleEvent(50, 99, "")
        for type = 1, 8 do pvp:AddBattleEvent(50, type, "no id") pvp:AddBattleEvent(51, type, nil) end)";
    Do(nobody);
    EXPECT_THAT(log, Contains("error battle event 99"));
    Do("pvp:AddSkill(a, 102) pvp:Start(false) pvp:Start(false)");
    Tick(100);
    Do(nobody);
    Do("pvp:Skip()");
    AwaitEnd();
    EXPECT_TRUE(Do<bool>("return pvp:IsWin() and pvp:GetCurHp(1, 1) == 0"));
}

TEST_F(HeroBattleTest, FaultyListenersDontChangeTheFight) {
    // Two of the listeners throw inside the fight's own notifications. The third starts another
    // fight from within the end of the first, so the controller has to stand being cleared and
    // filled again at that point.
    Do(R"(
        ends = {}
        function fight()
            pvp:Clear()
            pvp:AddSkill(hero(1, 0), 102)
            hero(1, 1)
            pvp:AddBattleEvent(60, 6, "1")
            pvp:Start(false)
        end
        Notify.Listen("PVPBattleEvent", function() error("no such sound") end)
        Notify.Listen("PVPHeroDie", function() error("no such picture") end)
        Notify.Listen("PVPBattleEnd", function()
            ends[#ends + 1] = pvp.Now
            if #ends == 1 then fight() end
        end)
        fight())");
    Await([&] { return Do<int>("return #ends") == 2; });
    // Both fights have the same set-up, so equal end times show that nothing of the first is left
    // in the second.
    Do("assert(pvp:IsWin() and ends[1] == ends[2] and ends[1] > 60)");
    EXPECT_THAT(log, Contains(HasSubstr("no such sound")).Times(2));
    EXPECT_THAT(log, Contains(HasSubstr("no such picture")).Times(2));
}

} // namespace
} // namespace Orvan
