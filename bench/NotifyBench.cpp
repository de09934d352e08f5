/*
 * Measures the dispatch of one event with an int payload to 1 or 10 listeners. All of them add to
 * one sum, which is kept visible to the compiler so that the work stays.
 */
#include <benchmark/benchmark.h>

#include "core/modules/Notify.h"

namespace Orvan {
namespace {

class Listener {
public:
    explicit Listener(std::int64_t& sum) : mSum(sum) {}

    void Hear(std::int32_t, int data) { mSum += data; }

private:
    std::int64_t& mSum;
};

// One event with a payload, heard by so many listeners.
void Dispatch(benchmark::State& state) {
    std::int64_t sum = 0;
    std::vector<Listener> listeners(static_cast<std::size_t>(state.range(0)), Listener(sum));
    NotifyDispatcher dispatcher;
    // Other events, with keys from 0 upwards, fill the dispatcher; none equals -1.
    for (int other = 0; other < 80; ++other)
        dispatcher.AddListener<int>(other * 7919, {&listeners[0], &Listener::Hear});
    // Handlers hold the listeners' addresses, so the vector must not grow after this.
    for (Listener& listener : listeners)
        dispatcher.AddListener<int>(-1, {&listener, &Listener::Hear});
    for (auto _ : state)
        dispatcher.Dispatch(-1, 1);
    benchmark::DoNotOptimize(sum);
}

BENCHMARK(Dispatch)->Arg(1)->Arg(10);

} // namespace
} // namespace Orvan
