#include <benchmark/benchmark.h>

#include <filesystem>

#include "Memory.h"
#include "core/startup/Starter.h"
#include "engine/Application.h"
#include "engine/Console.h"
#include "engine/EngineLoop.h"
#include "engine/Scenes.h"
#include "platform/GameSettings.h"
#include "script/LuaMgr.h"

namespace Orvan {
namespace {

// The sample game: the time of its start on a new device, then of frames in which nothing happens.
void IdleFrameOfTheGame(benchmark::State& state) {
    constexpr float kFrame = 1.0f / 30;
    EngineLoop::Reset();
    const std::string content = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "sample";
    char device[] = "/tmp/orvan-bench-XXXXXX";
    Application::streamingFolder = Application::dataFolder = content;
    Application::persistentFolder = mkdtemp(device);
    const Console::Sink console = Console::SetSink([](ConsoleLevel, const std::string&) {});

    const double start = EngineTime::RealTime();
    if (!Scenes::Load("Scene/Starter")) return state.SkipWithError("build the target \"sample\" first");
    Starter::Instance().Tag = eStarterTag::PVEHeroEditor;
    while (!GameSettings::IsStarter())
        EngineLoop::Step(kFrame);
    state.counters["start ms"] = (EngineTime::RealTime() - start) * 1000;

    LuaMgr::Instance().CallFunctionObj("Orvan.UtilLua.CloseFacade", "Login");
    for (int i = 0; i < 12000; ++i) // long enough for what the scripts have closed to be released
        EngineLoop::Step(kFrame);
    const std::int64_t before = gAllocations;
    for (auto _ : state)
        EngineLoop::Step(kFrame);
    state.counters["allocations/frame"] =
        static_cast<double>(gAllocations - before) / static_cast<double>(state.iterations());

    LuaMgr::Instance().Shutdown();
    EngineLoop::Quit();
    EngineLoop::Reset();
    LuaMgr::Instance().Dispose();
    Console::SetSink(console);
    std::filesystem::remove_all(device);
}

// The game starts once in a process.
BENCHMARK(IdleFrameOfTheGame)->Iterations(50000);

} // namespace
} // namespace Orvan
