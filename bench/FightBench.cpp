/*
 * Measures a whole hero fight that is skipped from start to end. SkippedFight plays it once to
 * compare a hash of its frames with the expected one, once to take times and allocations per
 * frame, and then plainly in the measured loop, so the probes don't add to the measured time.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/pvp/PVPDatas.h"
#include "core/Main.h"
#include "support/Fight.h"

namespace Orvan {
namespace {

// Skips a whole fight; `prepare` runs after its start.
void Play(const std::function<void()>& prepare) {
    PVPController& pvp = PVPController::Instance();
    Fight::SetUp(7);
    pvp.Start(false);
    pvp.Skip();
    prepare();
    // Waits for the status to return to None as well as for the end, so the next Play doesn't
    // begin in a fight that is still closing.
    while (!pvp.IsEnd() || pvp.DatasInstance.Status != BattleStatus::None)
        Main::OnUpdate(1.0f / 30);
}

std::uint64_t gHash = 0;

// Each call is for one frame and registers the next. Every hash starts from the one before, so the
// order of frames counts too; set gHash to 0 beforehand.
void HashFrames() {
    BattleModel::Instance().RunScreenFrame(1, [] {
        gHash = Fight::HashFrame(gHash);
        HashFrames();
    });
}

// Gives the highest id among heroes, other entities and those still waiting in the delay lists, or
// 0 if there are none. A higher value than before tells that something was created.
int NewestId() {
    const PVPDatas& datas = HeroFight();
    int newest = 0;
    for (const PVPHeroes* heroes : {&datas.AttackGenerals, &datas.DefenseGenerals}) {
        for (const auto& [id, hero] : *heroes)
            newest = std::max(newest, id);
    }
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
    Main::OnLoad();
    Fight::LoadTables();
    gHash = 0;
    Play(HashFrames);
    if (gHash != Fight::kGoldenHash) state.SkipWithError("the fight comes out differently on this machine");

    int frames = 0, newest = 0;
    std::int64_t allocations = 0, before = 0; // of frames without new entities
    double worst = 0;
    std::chrono::steady_clock::time_point begin;
    // Reads the clock first and restarts it last, so its own work isn't timed. The first call has
    // no start time and is left out. Keeping the larger id means that the newest entity's death
    // doesn't look like a change.
    const auto look = [&](const Value&) {
        const std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - begin;
        const int id = std::max(newest, NewestId());
        if (frames++ > 0) {
            worst = std::max(worst, time.count());
            if (id == newest) allocations += gAllocations - before;
        }
        newest = id;
        before = gAllocations;
        begin = std::chrono::steady_clock::now();
    };
    Play([&look] { BattleModel::Instance().EveryFrame(1, look); });

    for (auto _ : state)
        Play([] {});
    state.counters["frames/s"] =
        benchmark::Counter(static_cast<double>(frames * state.iterations()), benchmark::Counter::kIsRate);
    state.counters["worst_frame_us"] = worst;
    state.counters["allocations/frame"] = static_cast<double>(allocations) / frames;

    PVPController::Instance().Clear();
    Gamer::Scene().Dispose();
}

BENCHMARK(SkippedFight)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
