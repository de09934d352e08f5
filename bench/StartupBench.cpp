/*
 * Runs the sample game as a whole and measures it idle, in the midst of a level, and while script
 * modules open and close. Game starts it in its constructor and ends it in its destructor, so each
 * benchmark gets a fresh start; the scripts can be called only after that. Time moves by explicit
 * steps of a thirtieth of a second, and whatever takes several frames is awaited by stepping until
 * it has happened.
 */
#include <benchmark/benchmark.h>

#include <filesystem>

#include "Memory.h"
#include "base/Text.h"
#include "battle/view/pve/BattleRender.h"
#include "core/modules/Facade.h"
#include "core/startup/StartTasks.h"
#include "core/startup/Starter.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/Scenes.h"
#include "engine/render/Picture.h"
#include "platform/GameSettings.h"
#include "script/LuaController.h"
#include "script/LuaMediator.h"
#include "script/LuaMgr.h"
#include "script/OrvanLua.h"
#include "script/runtime/ScriptState.h"
#include "support/EndGame.h"

namespace Orvan {
namespace {

constexpr float kFrame = 1.0f / 30;

// The sample game on a new device, started.
class Game {
public:
    Game() {
        EngineLoop::Reset();
        // The sample lies beside the executable, so the working directory doesn't matter.
        Application::streamingFolder = Application::dataFolder =
            std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sample";
        // An array and not a pointer to a literal, because mkdtemp writes the folder's final name
        // over the X's.
        char device[] = "/tmp/orvan-bench-XXXXXX";
        Application::persistentFolder = mkdtemp(device);
        if (!Scenes::Load("Scene/Starter")) throw Error("build the target \"sample\" first");
        Starter::Instance().Tag = eStarterTag::PVEHeroEditor;
        // The login opens some frames after the start; closing it leaves the game with nothing to
        // do.
        Await([] { return GameSettings::IsStarter() && Facade::IsOpen("Login"); });
        Facade::Close("Login");
    }

    ~Game() {
        // The game ends while its folder still exists; only then is the folder removed.
        EndGame();
        std::filesystem::remove_all(Application::persistentFolder);
    }

    // Has no time limit: the condition must come true through the steps alone.
    template <class Condition> static void Await(Condition&& condition) {
        while (!condition())
            EngineLoop::Step(kFrame);
    }
};

// The time of a start, then of frames in which nothing happens.
void IdleFrameOfTheGame(benchmark::State& state) {
    // Read before the game is made, so the figure covers the constructor up to the closed login.
    const double start = EngineTime::RealTime();
    const Game game;
    state.counters["start ms"] = (EngineTime::RealTime() - start) * 1000;

    // 12,000 frames are 400 seconds of game time.
    for (int i = 0; i < 12000; ++i) // long enough for what the scripts have closed to be released
        EngineLoop::Step(kFrame);
    Measure(state, [] { EngineLoop::Step(kFrame); });
}

BENCHMARK(IdleFrameOfTheGame)->Iterations(50000);

// A frame in the midst of a level of the sample, drawn.
void DrawnFrameOfTheLevel(benchmark::State& state) {
    const Game game;
    LuaMgr& lua = LuaMgr::Instance();
    constexpr int kLevel = 2; // the first one waits for the player in its tutorial
    // The script's own routine starter gets the function and the level's table and plays the level
    // over the coming frames.
    lua.CallFunctionObj("Routine.Start", lua.GetFunction("TowerLevel.Play"),
                        lua.GetTable("Levels").Get(kLevel));
    // Ten seconds of game time, to get well into the level.
    for (int i = 0; i < 300; ++i)
        EngineLoop::Step(kFrame);
    PictureMaker maker;
    for (auto _ : state) {
        EngineLoop::Step(kFrame);
        maker.Draw();
    }
    state.counters["views"] = static_cast<double>(BattleRender::Instance().GetAllRenderBattles().size());
}

BENCHMARK(DrawnFrameOfTheLevel)->Iterations(100)->Unit(benchmark::kMillisecond);

// Each @ stands for the module's name, put in when the script is requested, so one text serves all
// modules.
constexpr const char* kModule = R"(
    local U = Orvan.UtilLua
    @Mediator = {}
    local panel, mediator
    function @Mediator.InitUI(native)
        local view = {}
        function view:BuildUI()
            self.loader:AddNames("btn_start", 0)
            self.loader:LoadWidget()
            self.loader:BindBtn(self.btn_start_hash, function() return self end)
        end
        mediator, panel = native, U.AddLuaView("UI/Login/LoginView.prefab", view, native)
    end
    function @Mediator.OnEnter() U.Open(panel, mediator) end
    function @Mediator.OnExit() U.Close(panel, mediator) end
    function @Mediator.Clear() mediator, panel = nil, nil end
)";

// Opens one of 20 script modules from its template, closes it and gives everything up. What stays after all
// rounds shows as `left`.
void RoundOfAScriptModule(benchmark::State& state) {
    constexpr int kModules = 20;
    const Game game;
    GameSettings::IsAllRelease = true;
    // The capture copies the present handler before the assignment replaces it, so every other
    // path still reaches the game's files.
    OrvanLua::handler = [files = OrvanLua::handler](const std::string& path) {
        if (!path.starts_with("Module/Bench")) return files(path);
        // "Module/" has 7 characters, so the name runs from there to the next slash:
        // "Module/Bench3/" and what follows give Bench3, and @Mediator becomes Bench3Mediator.
        const std::string text = Replace(kModule, "@", path.substr(7, path.find('/', 7) - 7));
        return std::optional<Bytes>(std::in_place, text.begin(), text.end());
    };
    std::vector<std::string> names;
    for (int i = 0; i < kModules; ++i) {
        const std::string& name = names.emplace_back("Bench" + std::to_string(i));
        auto* mediator = New<LuaMediator>(name, "Module");
        mediator->AddDependRes("UI/Login/LoginView.prefab");
        const auto item = std::make_shared<FacadeItem>(New<LuaController>(name, "Init", "Module"), mediator);
        item->Name = name;
        Facade::RegisterFacade(item);
    }
    const auto round = [&](const std::string& name) {
        Facade::Open(name, false);
        // Opening takes a number of frames, so the module is closed only once its panel can be
        // found.
        Game::Await([&] { return LuaPanel::TryFindPanel(name); });
        Facade::Close(name);
        EngineLoop::Step(kFrame);
    };
    const auto count = [] {
        LuaMgr::Instance().LuaGC();
        LuaMgr::Instance().LuaGC(); // what the first one's finalisers let go
        EngineLoop::Step(kFrame);
        ObjectHeap::Collect();
        // Native objects and script references in one sum, so growth on either side shows.
        return static_cast<double>(ObjectHeap::AliveCount()) + Script::State::ReferenceCount();
    };
    // Every module is opened once before the first count. What a module keeps after its first use
    // is thus in the baseline, and only further growth counts as left.
    for (const std::string& name : names)
        round(name);
    const double first = count();
    std::size_t next = 0;
    // 10,000 iterations over 20 modules give each one 500 rounds.
    for (auto _ : state)
        round(names[next++ % kModules]);
    state.counters["left"] = count() - first;
    GameSettings::IsAllRelease = false;
}

BENCHMARK(RoundOfAScriptModule)->Iterations(10000)->Unit(benchmark::kMicrosecond);

} // namespace
} // namespace Orvan
