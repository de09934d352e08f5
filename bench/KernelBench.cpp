/*
 * Measures the main loop's update and late update while 5000 timers wait, and compares access to
 * heap objects through raw pointers with access through Ref.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "core/Main.h"
#include "core/Timer.h"

namespace Orvan {
namespace {

void IdleFrame(benchmark::State& state) {
    Main::OnLoad();
    const auto timers = Gamer::Get<CompTimer>();
    // A count this large keeps the timers pending for the whole run, so the empty callback plays
    // no part.
    for (int i = 0; i < 5000; ++i)
        timers->RunFrame(INT32_MAX, [](const Value&) {});
    Measure(state, [] {
        Main::OnUpdate(1.0f / 30);
        Main::OnLateUpdate();
    });
    Gamer::Scene().Dispose();
}

BENCHMARK(IdleFrame);

class Counter : public Object {
    ORVAN_LOCAL_TYPE(Counter, Object, "Bench.Counter")

public:
    int value = 0;
};

template <class Pointer> void Dereference(benchmark::State& state) {
    std::vector<Pointer> pointers;
    for (int i = 0; i < 1024; ++i)
        pointers.push_back(New<Counter>());
    for (auto _ : state) {
        for (const Pointer& pointer : pointers)
            ++pointer->value;
        // Makes the compiler write the increments to memory in each round instead of merging
        // rounds.
        benchmark::ClobberMemory();
    }
    state.SetItemsProcessed(state.iterations() * 1024);
    for (const Pointer& pointer : pointers)
        ObjectHeap::Destroy(*pointer);
}

BENCHMARK(Dereference<Counter*>);
BENCHMARK(Dereference<Ref<Counter>>);

} // namespace
} // namespace Orvan
