/*
 * Plays the sample game from outside, by touches on the screen, and judges it by what its widgets
 * show and its log says. The fixture keeps one GameRun at a time in a temporary folder; a test
 * writes or changes content there, starts the game, and then lets frames run until something
 * awaited appears. The tests cover the manuals' examples, the making of a release, the way through
 * menu and battles, scripts that fail within a level, and long random play. Battle data lives in
 * singletons outside the GameRun, so the destructor clears it too.
 */
#include <map>
#include <random>
#include <set>

#include "base/Text.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/view/WatchedScreen.h"
#include "core/startup/GameFixture.h"
#include "core/util/UtilGameObject.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/Selectable.h"
#include "engine/ui/Text.h"
#include "engine/ui/UiScene.h"
#include "engine/ui/UiSpace.h"
#include "support/GameServer.h"
#include "ui/LuaPanel.h"
#include "ui/ViewMgr.h"
#include "ui/binder/WidgetKind.h"
#include "ui/guide/GuideMgr.h"

// Weak, so the program also links without the sanitizer. Its address is null then, which has to be
// checked before a call.
extern "C" std::size_t __sanitizer_get_current_allocated_bytes() __attribute__((weak));

namespace Orvan {
namespace {

using testing::ElementsAre;
using Rows = std::vector<std::string>;

// The sample as its player sees it.
class SampleTest : public testing::Test {
protected:
    SampleTest() {
        char folder[] = "/tmp/orvan-sample-XXXXXX";
        mFolder = mkdtemp(folder);
    }

    void Start(const Content& content) {
        // The old game must be gone before the new one is built; make_unique alone would build the
        // new one while the old still lives. The device folder is the same at each start, so what
        // the player has won is found again.
        game.reset();
        game = std::make_unique<GameRun>(content.Package(), mFolder + "/device", eStarterTag::PVEHeroEditor);
    }

    ~SampleTest() override {
        // The battle is cleared while its game still exists, and the folder goes last, when no
        // game uses it any more.
        BattleController::Instance().Clear(); // the player may have quit within a battle
        game.reset();
        BattleProxy::Instance().SetIsAutoFight(false); // it outlives the battle
        std::filesystem::remove_all(mFolder);
    }

    void ExpectNoErrors() const {
        for (const char* error : {"error", "Exception", "has not been read", "is null"})
            EXPECT_THAT(game->All(error), ElementsAre());
    }

    static Vec2 PlaceOf(const SceneObject& widget) {
        // The corners 0 and 2 lie opposite each other, so half their sum is the widget's centre.
        const auto corners = UiSpace::Corners(widget.GetTransform());
        return UiSpace::ToScreen((corners[0] + corners[2]) * 0.5f, ViewMgr::Instance().GetCam2D());
    }

    // Moves a finger from one place to the other.
    static void Swipe(Vec2 from, Vec2 to) {
        // Five touches at 0, 1/4, 1/2, 3/4 and the whole of the way, one a frame, so a swipe of
        // 200 pixels moves 50 at a time. With both places the same it is a tap held for five
        // frames.
        for (int i = 0; i <= 4; ++i) {
            Input::Touch(0, from + (to - from) * (static_cast<float>(i) / 4));
            EngineLoop::Step(1.0f / 32);
        }
        Input::Lift(0);
        EngineLoop::Step(1.0f / 32);
    }

    // Touches it as soon as nothing covers it.
    void Touch(const char* module, const char* button) {
        Vec2 place;
        // The widget may not exist yet, may be hidden, or may lie under something else, and
        // touches may be blocked for the moment. The place is taken anew at each try, so a widget
        // that is still moving is touched where it was last seen. What is hit there must belong to
        // the widget's own branch, for instance the picture on a button.
        game->Await([&] {
            const SceneObject* widget = LuaPanel::TryFindGO(module, button, btn_);
            if (!widget || !widget->ActiveInHierarchy() || !UtilClick::IsVaildTouch()) return false;
            place = PlaceOf(*widget);
            const Graphic* hit = UiScene::At(place);
            return hit && hit->GetTransform().IsBelow(widget->GetTransform());
        });
        Swipe(place, place);
    }

    // The rows of the menu's list, from above. The title says which page it is.
    Rows ReadList(const std::string& title) {
        const SceneObject* list = nullptr;
        std::map<float, std::string> rows;
        game->Await([&] {
            const SceneObject* text = LuaPanel::TryFindGO("Menu", "txt_title", txt_);
            list = LuaPanel::TryFindGO("Menu", "grid_rows", grid_);
            return text && text->ActiveInHierarchy() && Contains(text->GetComponent<Text>()->text, title);
        });
        // 24 frames of 1/32 second are 0.75 seconds, just more than the 0.7 needed. A touch that
        // follows ReadList therefore counts.
        for (int i = 0; i < 24; ++i) // the rows come one a frame, and choices count after 0.7 seconds
            EngineLoop::Step(1.0f / 32);
        for (const Button* row : list->GetComponentsInChildren<Button>(false)) {
            const auto texts = row->GetSceneObject().GetComponentsInChildren<Text>(false);
            // The map sorts by the negative height, so the uppermost row comes first. A row needs
            // two texts, as at() throws otherwise; an empty second one leaves "Hold the gate: ".
            rows[-PlaceOf(row->GetSceneObject()).y] = texts.at(0)->text + ": " + texts.at(1)->text;
        }
        Rows result;
        for (const auto& [y, row] : rows)
            result.push_back(row);
        return result;
    }

    std::string mFolder;
    std::unique_ptr<GameRun> game;
};

// The part of a page that begins so, up to the next empty line.
std::string PartOf(const char* page, const char* start) {
    const std::string text = UtilFile::ReadFile(page);
    // A start that isn't on the page makes substr throw, so a changed manual fails the test. If no
    // empty line follows, the part goes on to the end of the page.
    const std::size_t at = text.find(start);
    return text.substr(at, text.find("\n\n", at) - at);
}

// Made of lines that have bytes, then words.
Bytes FrameOf(const std::string& text) {
    std::istringstream lines(text);
    Bytes frame;
    // Bytes begin at column 4 and take three columns each. In "    2c 00  x" the columns 4 and 7
    // give 0x2c and 0, and the space at column 10 ends the line. At least two spaces must
    // therefore stand before the words, and a line that stops right after its bytes throws.
    for (std::string line; std::getline(lines, line);)
        for (std::size_t at = 4; line.at(at) != ' '; at += 3)
            frame.push_back(static_cast<std::uint8_t>(std::stoi(line.substr(at, 2), nullptr, 16)));
    return frame;
}

// All examples of the pages for authors. A block belongs into the file that is named above it; the others are
// children of a view's template and lines of its `BuildUI`.
TEST_F(SampleTest, WhatTheManualsShowWorks) {
    const Content content(mFolder, true);
    // Puts the row before the table's last brace: {"a": 1} with "b": 2 becomes {"a": 1,"b": 2}.
    // The table must have a row already, or the comma would stand alone.
    const auto addRow = [&](const std::string& file, const std::string& row) {
        const std::string table = content.Read(file);
        content.Write(file, table.substr(0, table.rfind('}')) + "," + row + "}");
    };
    std::string children, lines;
    // Sorted, since a directory is listed in no fixed order and a later block may replace a file
    // that an earlier one wrote.
    std::set<std::string> pages;
    for (const auto& page : std::filesystem::directory_iterator("docs"))
        if (page.path().extension() == ".md") pages.insert(page.path());
    for (const std::string& page : pages) {
        const std::string text = UtilFile::ReadFile(page);
        // Goes from an opening fence to its closing one and on behind it, so the fences of a page
        // have to come in pairs.
        for (std::size_t at = 0, end; (at = text.find("```", at)) != text.npos; at = end + 3) {
            const std::size_t start = text.find('\n', at) + 1;
            end = text.find("```", start);
            const std::string body = text.substr(start, end - start);
            const bool isNamed = text.compare(at - 4, 4, "`:\n\n") == 0;
            // The name stands between backticks right before the fence. In "`a.lua`:", an empty
            // line and a fence at 10, the closing backtick is at 6; the search backwards from 5
            // finds the opening one at 0, so the name starts at 1 and is 6 - 1 = 5 long.
            const std::size_t name = isNamed ? text.rfind('`', at - 5) + 1 : at;
            const std::string file = text.substr(name, isNamed ? at - 4 - name : 0);
            // A .txt block that doesn't open with a brace is only some rows, and they join the
            // table that is there. Any other named block is a whole file.
            if (file.ends_with(".txt") && !body.starts_with('{')) {
                addRow(file, body);
            } else if (!file.empty()) {
                content.Write(file, body);
            } else if (text.substr(at + 3, 4) == "json") {
                children += (children.empty() ? "" : ",") + body;
            } else {
                // Each block has its own scope, so examples may use the same local names. An
                // unnamed block that isn't marked json has to be Lua.
                lines += "do " + body + " end\n";
            }
        }
    }
    // The manual's own command is run, with only its folders changed. It has to succeed before the
    // content is packed.
    const std::string compile = Replace(PartOf("docs/scripts.md", "cd /tmp && protoc"), "mine/", "source/");
    ASSERT_EQ(std::system(Replace(compile, "/tmp", mFolder).c_str()), 0);
    // Makes a module of the collected examples: this row registers it, the template holds the JSON
    // blocks as children, and the mediator's view runs the Lua blocks in BuildUI. An example that
    // fails shows up in ExpectNoErrors at the end.
    addRow("Config/Json/ModuleConfig.txt", R"("Snippets": {"hierarchy": 3, "folder": "Module",
        "dependRes": ["UI/Snippets.prefab", "UI/Shop/Day.prefab"]})");
    content.Write("UI/Snippets.prefab",
                  R"({"name": "Snippets", "layer": 5, "rect": {}, "children": [)" + children + "]}");
    content.Write("Lua/Lua/Module/Snippets/SnippetsMediator.lua", R"(
        local view, mediator, panel = class(View)
        SnippetsMediator = {Clear = function() end}
        function SnippetsMediator.InitUI(native)
            mediator, panel = native, Orvan.UtilLua.AddLuaView("UI/Snippets.prefab", view.New(), native)
        end
        function SnippetsMediator.OnEnter() Orvan.UtilLua.Open(panel, mediator) end
        function SnippetsMediator.OnExit() Orvan.UtilLua.Close(panel, mediator) end
        function view:BuildUI() )" + lines + " end");
    // The game of the manual plays its level, and here all else before that.
    const std::string start = "Lua/Lua/Game/StarterLoad.lua";
    // Demo/All is required last, because it wraps the PlayMudLevel that is defined by then. Loaded
    // earlier, it would find nothing to wrap, or its own version would be replaced.
    content.Write(start, Replace(content.Read(start), "UtilLua.FinishRequire", R"(
        UtilLua.AddRequire("Game/Server")
        UtilLua.AddRequire("Game/Volume")
        for _, name in ipairs({"MudLevel", "Warlock", "Duel", "ShowButton", "All"}) do
            UtilLua.AddRequire("Demo/" .. name)
        end
        UtilLua.FinishRequire)"));
    const std::string level = "Lua/Lua/Demo/MudLevel.lua";
    content.Write(level,
                  Replace(content.Read(level), "battle:StartBattle()", "SendWarlock() battle:StartBattle()"));
    GameServer server;
    // Takes over PlayMudLevel and runs the other examples before the level: server, sound, shop,
    // snippets, duel and skills. What it prints is what the test waits for and compares below, so
    // the texts must match. The fights share one seed and differ only in the skill given to the
    // single hero, so more damage than in the plain fight comes from that skill.
    content.Write("Lua/Lua/Demo/All.lua", "local port = " + std::to_string(server.Port()) + R"(
        -- One hero with the skill, if any, against three: his damage, whether he is healed, and how many he hits.
        local function fight(skill)
            local pvp = Orvan.UtilLua.GetPVP()
            pvp:Clear()
            pvp:SetRndSeed(7)
            for side, count in ipairs({1, 3}) do
                for place = 1, count do
                    local id = pvp:AddGenerals(place, side - 1, 90, 0, 9000, 800, 0, 0, 6000, 9000, 0, 1, 0, 1, 1)
                    pvp:SetRoleConfigId(id, place)
                    pvp:SetRoleResPath(id, "Battle/Role/knight.prefab")
                    pvp:AddSkill(id, 102)
                    if skill and side == 1 then pvp:AddSkill(id, skill) end
                end
            end
            local isOver, damage, heals, hits, count = false, {}, {}, {}, 0
            Notify.Listen("PVPBattleEnd", function() isOver = true end)
            pvp:Start(false)
            pvp:Skip()
            repeat Routine.Wait() until isOver
            Orvan.UtilLua.GetPVPDamageByCamp(damage, {}, heals, {}, {}, hits)
            for _ in pairs(hits) do count = count + 1 end
            pvp:Clear()
            return damage[1], heals[1] ~= nil, count
        end
        local playLevel = PlayMudLevel
        function PlayMudLevel()
            Server.Connect("127.0.0.1", port, function(name, message)
                print("the server says " .. message.text)
                Server.Disconnect()
            end)
            Server.Send("Say", {text = "hello"})
            print("said hello")
            local audio = Orvan.UtilLua.GetAudioMgr()
            audio:PlayAudio(5)
            local sound
            repeat
                Routine.Wait()
                sound = audio.gameObject:GetComponent(VexelEngine.AudioSource)
            until sound
            print("volume", sound.volume)
            local goods = {{name = "sword", price = 250}, {name = "shield", price = 80}}
            Orvan.UtilLua.OpenFacade("Shop", false, goods, function(item) print("bought the " .. item.name) end)
            ShowButton("Shop", "btn_buy")
            Orvan.UtilLua.CloseFacade("Shop")
            Orvan.UtilLua.OpenFacade("Snippets", false)
            Routine.Wait(4)
            Orvan.UtilLua.CloseFacade("Snippets")
            print("duel won:", PlayDuel())
            local plain = fight()
            for skill = 111, 116 do
                local damage, isHealed, count = fight(skill)
                print("skill " .. skill, isHealed, count, damage > plain)
            end
            return "level won:", playLevel()
        end)");
    // Packing comes after the last Write, so that the pack holds every change made above. The
    // video is copied beside it as a plain file.
    content.Pack(content.Package() + "/Compress");
    const std::string video = content.Package() + "/ResourcesExternal/Video";
    std::filesystem::create_directories(video);
    std::filesystem::copy("tests/support/short.webm", video + "/Intro.webm");
    Start(content);

    // The first connection is lost before the server has answered.
    const auto accept = [&](const char* line) {
        game->Await([&] { return game->Find(line); });
        EngineLoop::Step(1.0f / 32); // what has been sent leaves with the next frame
        return server.Accept();
    };
    Peer lost = accept("said hello");
    EXPECT_THAT(std::string(AsText(lost.ReadFrame())), testing::EndsWith("HeartBeat"));
    // Kept to compare it with what comes after the reconnection: a message without an answer must
    // be sent again, byte for byte, and as the first frame of the new connection.
    const Bytes hello = lost.ReadFrame();
    EXPECT_THAT(std::string(AsText(hello)), testing::EndsWith("hello"));
    lost.Close();
    Peer peer = accept("reconnect ==================== Say");
    EXPECT_EQ(peer.ReadFrame(), hello);
    peer.Write(Frame("HeartBeat"));
    // The answer is the frame printed in the manual, so this also proves that its bytes decode to
    // the text "welcome".
    peer.Write(FrameOf(PartOf("docs/scripts.md", "    2c 00 00 00")));
    game->Await([&] { return game->Find("the server says welcome"); });

    // The tutorial's darkness takes all touches but one.
    game->Await(
        [] { return GuideMgr::Instance().IsRunning() && GuideMgr::Instance()._currentRaycastTransform; });
    const Vec2 button = PlaceOf(*LuaPanel::TryFindGO("Shop", "btn_buy", btn_));
    // 200 pixels above the button the darkness must swallow the touch. The wait that follows lets
    // touches count again; otherwise the tap on the button could be refused for coming too soon.
    Swipe(button + Vec2{0, 200}, button + Vec2{0, 200});
    game->Await([] { return UtilClick::IsVaildTouch(); });
    EXPECT_FALSE(game->Find("bought"));
    Swipe(button, button);
    game->Await([&] { return game->Find("bought the sword"); });

    // The hero is dragged 200 pixels to the right, and its new place is looked up afresh. One
    // pixel of rounding is allowed.
    game->Await([] { return SceneObject::Find("empty_hero") && UtilClick::IsVaildTouch(); });
    const Vec2 hero = PlaceOf(*SceneObject::Find("empty_hero"));
    Swipe(hero, hero + Vec2{200, 50});
    EXPECT_NEAR(PlaceOf(*SceneObject::Find("empty_hero")).x, hero.x + 200, 1);
    EXPECT_TRUE(game->Find("dropped at"));

    Rows texts;
    bool wasSlow = false;
    std::map<int, std::set<int>> monsters; // by kind
    // What is wanted exists only for a while, so it is gathered during the wait, until the game
    // quits. The texts are those last seen, and sets of ids count a monster once, however many
    // frames it lives.
    game->Await([&] {
        if (const SceneObject* list = SceneObject::Find("loop_rect_days")) {
            texts.clear();
            for (const Text* text :
                 list->GetTransform().Parent()->GetSceneObject().GetComponentsInChildren<Text>(false))
                texts.push_back(text->text);
        }
        BattleProxy::Instance().Datas.Attacks.ForEach([&](const AttributeEntity& monster) {
            wasSlow |= monster.IsSlowDown();
            monsters[monster.ConfigId()].insert(monster.ID());
        });
        return Application::IsQuitRequested();
    });
    EXPECT_THAT(texts, testing::IsSupersetOf({"day 0", "day 1", "Chapter 1", "right"}));
    EXPECT_TRUE(game->Find("the wheel has stopped") && game->Find("the drawer shows side 1"));
    // All gives what follows the text in each line that has it, so "volume" leaves four spaces and
    // the number. Only its start is compared, as a float may print more digits than 0.8.
    EXPECT_THAT(game->All("volume"), ElementsAre(testing::StartsWith("    0.8")));
    EXPECT_TRUE(wasSlow);
    EXPECT_EQ(monsters[1].size(), 3u);         // thrown out
    EXPECT_EQ(monsters[2].size(), 1u + 1 + 9); // by a shot ahead, one at the path's start, and three waves
    EXPECT_THAT(game->All("level won:"), ElementsAre(testing::StartsWith("    true")));
    EXPECT_THAT(game->All("duel won:"), ElementsAre("    true"));
    // The searched text takes two digits of the number with it: the line of skill 113 becomes "3
    // false    3    true". Only 111 heals, while 115 and 116 hit a single enemy.
    EXPECT_THAT(game->All("skill 11"), // healed, enemies hit, more damage
                ElementsAre("1    true    3    true", "2    false    3    true", "3    false    3    true",
                            "4    false    3    true", "5    false    1    true", "6    false    1    true"));
    EXPECT_THAT(game->All("warning: video"), ElementsAre());
    ExpectNoErrors();
}

TEST_F(SampleTest, AReleaseIsMadeAsTheManualSays) {
    const std::string page = UtilFile::ReadFile("docs/content.md");
    const std::size_t start = page.find("    build/release/pack");
    std::string lines = page.substr(start, page.find("    ./run", start) - start);
    // The packer is expected beside the running test program, whichever build that is. Its path is
    // quoted, since it may contain spaces.
    const std::string program = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "pack";
    lines = Replace(Replace(lines, "build/release/pack", "'" + program + "'"), "/tmp/mine", "sample");
    // With set -e the shell stops at the first command that fails. Without it, only the last one
    // would decide the result.
    ASSERT_EQ(std::system(("set -e\n" + Replace(lines, "/tmp/release", mFolder + "/release")).c_str()), 0);
    // Start isn't used, as the game has to run from the release and not from a test's own package.
    game = std::make_unique<GameRun>(mFolder + "/release", mFolder + "/device", eStarterTag::PVEHeroEditor);
    // Getting as far as the menu's list is the proof: login and menu must both have loaded from
    // the release.
    Touch("Login", "btn_start");
    ReadList("Choose a battle");
    ExpectNoErrors();
}

TEST_F(SampleTest, FromTheMenuThroughTheBattlesAndBackByTouch) {
    const Content content(mFolder, true);
    Start(content);
    Touch("Login", "btn_start");
    const Rows menu = ReadList("Choose a battle");
    ASSERT_GT(menu.size(), 7u);
    EXPECT_EQ(&BattleScreen::Instance(), &WatchedScreen::Instance());
    EXPECT_EQ(menu.front(), "Hold the gate: ");
    const Vec2 middle = PlaceOf(*LuaPanel::TryFindGO("Menu", "txt_title", txt_)) - Vec2{0, 200};
    // The finger moves up, so the list has to scroll and another row becomes its first.
    Swipe(middle, middle + Vec2{0, 150});
    const Rows scrolled = ReadList("Choose a battle");
    EXPECT_NE(scrolled.front(), menu.front());

    // The player may leave at any time.
    Touch("Menu", "btn_next");
    Touch("Level", "btn_pause");
    Touch("Level", "btn_leave");
    EXPECT_EQ(ReadList("Choose a battle"), menu);

    for (const char* level : {"Hold the gate", "The warlock's road"}) {
        Touch("Menu", "btn_next");
        // Touched in the first level only; the second must run at the same speed without it.
        if (menu.front().starts_with(level)) Touch("Level", "btn_speed"); // it lasts
        BattleProxy::Instance().SetIsAutoFight(true);                     // the player casts nothing
        const Rows towers = ReadList("Won after");
        // Each of the three towers must have done some damage: the pattern wants a first digit
        // from 1 to 9, so "0 damage" fails.
        ASSERT_EQ(towers.size(), 3u) << level;
        for (const std::string& tower : towers)
            EXPECT_THAT(tower, testing::ContainsRegex(": [1-9][0-9]* damage")) << level;
    }

    // A match is watched again as it was.
    Touch("Menu", "btn_next");
    Touch("Match", "btn_auto");
    const Rows heroes = ReadList("team won after");
    ASSERT_GT(heroes.size(), 7u);
    EXPECT_THAT(heroes.front(), testing::ContainsRegex("red knight: [1-9][0-9]* damage"));
    Touch("Menu", "btn_again");
    Touch("Match", "btn_speed");
    // A replay repeats what was cast, so there is nothing to switch to automatic. Equal rows below
    // mean equal damage for every hero, which holds only if the battle runs the same way twice.
    EXPECT_FALSE(LuaPanel::TryFindGO("Match", "btn_auto", btn_)->ActiveInHierarchy());
    EXPECT_EQ(ReadList("team won after"), heroes);

    Touch("Menu", "btn_back");
    Touch("Menu", "btn_back"); // too fast: it would leave the game
    const Rows played = ReadList("Choose a battle");
    EXPECT_EQ(played.front(), "Hold the gate: won");
    EXPECT_EQ(played.at(1), "The warlock's road: won");
    EXPECT_THAT(played.at(2), testing::EndsWith(" won"));
    Touch("Menu", "btn_next");
    Touch("Match", "btn_auto");
    // A match left before its end changes no result, so the list must equal the one before.
    Touch("Match", "btn_leave");
    EXPECT_EQ(ReadList("Choose a battle"), played);
    // ReadList has let the 0.7 seconds pass, so this touch counts, and going back from the first
    // page ends the game.
    Touch("Menu", "btn_back");
    game->Await([] { return Application::IsQuitRequested(); });
    ExpectNoErrors();

    // What was won stays so, also after a loss.
    Start(content);
    Touch("Login", "btn_start");
    EXPECT_EQ(ReadList("Choose a battle"), played);
    Touch("Menu", "btn_next");
    Touch("Level", "btn_speed");
    // The wall of path 1 loses all its health at once, which loses the level without waiting for
    // monsters. The row must still say that the level was won before.
    BattleProxy::Instance().Datas.comWallHP.SetHpByPath(1, 0);
    game->Await([] {
        const SceneObject* news = LuaPanel::TryFindGO("Level", "txt_news", txt_);
        return news && news->GetComponent<Text>()->text == "The gate has fallen";
    });
    EXPECT_TRUE(BattleProxy::Instance().IsPause()); // no more waves come
    ReadList("Lost after");
    Touch("Menu", "btn_back");
    EXPECT_EQ(ReadList("Choose a battle"), played);
    ExpectNoErrors();
}

// The player always leaves: each time the first level is another one.
TEST_F(SampleTest, ALevelIsLeftWhateverGoesWrongInIt) {
    const Content content(mFolder, true);
    const std::string start = "Lua/Lua/Game/StarterLoad.lua";
    content.Write(start, Replace(content.Read(start), "UtilLua.FinishRequire",
                                 "UtilLua.AddRequire(\"Demo/Faults\")\nUtilLua.FinishRequire"));
    // Each call of Play takes the first change off the list and lays it over the level; fields it
    // doesn't name still come from the level through __index. An empty table hides the level's own
    // one, and that is what makes the first three fail. There are six changes, so no more than six
    // levels can be started here.
    content.Write("Lua/Lua/Demo/Faults.lua", R"(
        local function arriving(name, x, says)
            return {name = name, x = x, z = -3, attack = 1, damage = 1, skill = 1, active = 3, says = says,
                scene = "Battle/Scene/MageArrives.prefab"}
        end
        local play, two = TowerLevel.Play, {arriving("archer", -11, "one"), arriving("mage", -9, "two")}
        local changes = {
            {paths = {}},                           -- fails while the ground is still loaded
            {field = {}},                           -- before there is a view
            {monsters = {}},                        -- before the battle begins
            {towers = {arriving("witch", -9, {})}}, -- in a cut-scene, which waits for its dialogue
            {towers = two},
            {towers = two, paths = {{{x = -13, z = -5}, {x = 12, z = -5}}},
                waves = {{at = 12, monster = 3, path = 1, count = 1, every = 0}}},
        }
        function TowerLevel.Play(level)
            return play(setmetatable(table.remove(changes, 1), {__index = level}))
        end)");
    content.Pack(content.Package() + "/Compress");
    Start(content);
    Touch("Login", "btn_start");
    const Rows menu = ReadList("Choose a battle");
    // The first two levels fail before there is a view, so there is no button to leave by, and the
    // menu must come back by itself.
    const auto leave = [&](bool hasView = true) {
        if (hasView) Touch("Level", "btn_leave");
        EXPECT_EQ(ReadList("Choose a battle"), menu);
    };
    for (std::size_t failures = 1; failures <= 4; ++failures) {
        Touch("Menu", "btn_next");
        // The log keeps the earlier exceptions, so the count grows by one with each level. Nothing
        // of the broken level may stay, which the search for its ground checks.
        game->Await([&] { return game->All("ScriptException").size() == failures; });
        leave(failures > 2);
        EXPECT_FALSE(SceneObject::Find("ground"));
    }

    // Towers come in scenes, one after the other, also when the player has left in the middle of one.
    const auto& towers = BattleProxy::Instance().Datas.Towers;
    Touch("Menu", "btn_next");
    // Left when the archer is there and the mage is still to come. The next level must then bring
    // both, so the interrupted scene can't have blocked or upset the following ones.
    game->Await([&] { return towers.Count() == 1; });
    leave();
    Touch("Menu", "btn_next");
    game->Await([&] { return towers.Count() == 2; });

    // The tutorial comes with the first monster, however late that is.
    game->Await([] { return GuideMgr::Instance().IsRunning(); });
    Swipe({5, 5}, {5, 5}); // no help, please

    // The numbers stand over their monster, also near the screen's edge.
    std::vector<Text*> numbers;
    // The pointers are those of the last try, with no frame between finding and using them.
    game->Await([&] {
        const SceneObject* texts = SceneObject::Find("UI_3D/3DUI/DamageTextMgr");
        if (texts) numbers = texts->GetComponentsInChildren<Text>(false);
        return !numbers.empty();
    });
    // The level's only wave has a single monster, so the first number belongs to it. Only x is
    // compared, as the number stands above the monster.
    const Vec3 monster = BattleProxy::Instance().Datas.Attacks.GetIndex(0)->PosCurrent();
    EXPECT_NEAR(UiSpace::ToScreen(numbers[0]->GetTransform().Position(), Camera::Main()).x,
                Camera::Main()->WorldToScreen(monster).x, 25);
    leave();
    // Still the four that were provoked: the two levels with towers arriving have added none.
    EXPECT_EQ(game->All("ScriptException").size(), 4u);
}

// Two fingers that touch, drag and hold whatever they find on the screen. When they leave the game, a new one
// starts. The parameter decides what they do.
class LongPlayTest : public SampleTest, public testing::WithParamInterface<unsigned> {
protected:
    // Sides must be greater than 0. One seed gives one series of numbers.
    int Roll(int sides) { return static_cast<int>(mRandom() % static_cast<unsigned>(sides)); }

    // Every touchable element is in the list once, every tower three times, and one place is
    // random. With 4 elements and 3 towers, 9 of the 14 entries are towers. The random place keeps
    // the list from being empty, which Roll needs. Towers are skipped while there is no main
    // camera to place them on the screen.
    Vec2 FindPlace() {
        std::vector<Vec2> places;
        for (const UiElement& element : UiScene::Elements())
            if (element.isTouchable) places.push_back(PlaceOf(element.graphic->GetSceneObject()));
        auto& towers = BattleProxy::Instance().Datas.Towers; // to cast their skills
        for (int i = 0; i < towers.Count() && Camera::Main(); ++i) {
            const Vec3 place = Camera::Main()->WorldToScreen(towers.GetIndex(i)->PosCurrent());
            places.insert(places.end(), 3, {place.x, place.y});
        }
        places.push_back(Vec2(Roll(Screen::width), Roll(Screen::height)));
        return places[Roll(static_cast<int>(places.size()))];
    }

    void Play() {
        EngineLoop::Step(1.0f / 32);
        for (const int finger : {0, 1}) {
            // Of 60 results, 2 touch something found, 4 touch anywhere and 3 lift the finger. The
            // other 51 leave it as it is, so it often stays down for many frames, and a new touch
            // while it is down drags it.
            const int choice = Roll(60);
            if (choice < 2) Input::Touch(finger, FindPlace());
            if (choice >= 2 && choice < 6)
                Input::Touch(finger, Vec2(Roll(Screen::width), Roll(Screen::height)));
            if (choice >= 57) Input::Lift(finger);
        }
    }

private:
    std::mt19937 mRandom{GetParam()};
};

TEST_P(LongPlayTest, HalfAnHourOfRandomTouchesDoesNoHarm) {
    // At 32 frames a second this is 1920, so the whole play has 57600 frames, shared by however
    // many games are started.
    constexpr int kMinute = 32 * 60; // frames
    const Content content(mFolder, true);
    content.Write("Lua/Lua/Demo/Tour.lua", // with few matches, so that the levels come often
                  Replace(content.Read("Lua/Lua/Demo/Tour.lua"), "for seed = 1, 20", "for seed = 1, 2"));
    content.Pack(content.Package() + "/Compress");
    // Gives 0 without the sanitizer. The memory is then 0 too, and the comparison at the end holds
    // by itself.
    const auto used = [] { // known to the sanitizer only
        return __sanitizer_get_current_allocated_bytes ? __sanitizer_get_current_allocated_bytes() : 0;
    };
    constexpr std::size_t kLeftByGame = 200 << 10; // its loaded assets: a real one ends with its process
    std::size_t memory = 0;
    std::size_t levels = 0, matches = 0;
    for (int frame = 0; frame < 30 * kMinute;) {
        Start(content);
        // Counts only once the memory has been measured: each game started after that may leave
        // 200 KiB behind.
        if (memory) memory += kLeftByGame;
        for (; frame < 30 * kMinute && !Application::IsQuitRequested(); ++frame) {
            Play();
            // Measured at half time, when caches and singletons have had 15 minutes to fill, so
            // steady growth in the second half stands out.
            if (frame == 15 * kMinute) memory = used();
        }
        ExpectNoErrors();
        // Added up before the next Start, which throws the old game and its log away.
        levels += game->All(", wall ").size();
        matches += game->All("team won after").size();
    }
    EXPECT_GT(levels, 0u); // how many depends on when scripts are loaded
    EXPECT_GT(matches, 0u);
    constexpr std::size_t kInBattle = 3 << 20; // more than one that is under way takes
    // The first measure may fall in the menu and this one in a battle, so 3 MiB more are allowed.
    EXPECT_LT(used(), memory + kInBattle);
}

// Two seeds make two separate tests, and a failure names the one to repeat.
INSTANTIATE_TEST_SUITE_P(, LongPlayTest, testing::Values(7, 8));

} // namespace
} // namespace Orvan
