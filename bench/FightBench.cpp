#include <benchmark/benchmark.h>

#include "Memory.h"
#include "core/Main.h"
#include "engine/Console.h"
#include "support/Fight.h"

namespace Orvan {
namespace {

// Skips a whole fight and calls `frame` after each of its logic frames.
void Play(const std::function<void()>& frame) {
    PVPController& pvp = PVPController::Instance();
    Fight::SetUp(7);
    pvp.Start(false);
    pvp.Skip();
    const std::function<void()> again = [&] {
        frame();
        BattleModel::Instance().RunScreenFrame(1, [&again] { again(); });
    };
    if (frame) BattleModel::Instance().RunScreenFrame(1, [&again] { again(); });
    do {
        Main::OnUpdate(1.0f / 30);
    } while (!pvp.IsEnd() || pvp.DatasInstance.Status != BattleStatus::None);
}

int NewestId() {
    const PVPDatas& datas = PVPController::Instance().DatasInstance;
    int newest = 0;
    for (int i = 0; i < datas.mOthers.Count(); ++i)
        newest = std::max(newest, datas.mOthers.GetIndex(i)->ID());
    for (const EntityQueue* queue : {&datas.HeroDelayList, &datas.OtherDelayList}) {
        for (const Ref<AttributeBase>& waiting : queue->GetList())
            newest = std::max(newest, waiting->ID());
    }
    return newest;
}

// A fight of five against five from its start to its end.
void SkippedFight(benchmark::State& state) {
    const Console::Sink console = Console::SetSink([](ConsoleLevel, const std::string&) {});
    Main::OnLoad();
    Fight::LoadTables();
    std::uint64_t hash = 0;
    Play([&] { hash = Fight::HashFrame(hash); });
    if (hash != Fight::kGoldenHash) state.SkipWithError("the fight comes out differently on this machine");

    int frames = 0, newest = 0;
    std::int64_t allocations = 0, before = gAllocations;
    double worst = 0;
    auto begin = std::chrono::steady_clock::now();
    Play([&] {
        const std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - begin;
        if (frames++ > 0) worst = std::max(worst, time.count());
        const int id = std::max(newest, NewestId());
        if (std::exchange(newest, id) == id) allocations += gAllocations - before;
        before = gAllocations;
        begin = std::chrono::steady_clock::now();
    });

    for (auto _ : state)
        Play({});
    state.counters["frames/s"] =
        benchmark::Counter(static_cast<double>(frames * state.iterations()), benchmark::Counter::kIsRate);
    state.counters["worst_frame_us"] = worst;
    state.counters["allocations/frame"] =
        static_cast<double>(allocations) / frames; // of those without new entities

    PVPController::Instance().Clear();
    Gamer::Scene().Dispose();
    Console::SetSink(console);
}

BENCHMARK(SkippedFight)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
