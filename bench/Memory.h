#pragma once

#include <atomic>
#include <cstdint>
#include <string_view>

#include <benchmark/benchmark.h>

namespace Orvan {

// Every allocation of the program so far.
inline std::atomic<std::int64_t> gAllocations = 0;

// Runs the call once to warm up, then counts the allocations of each further one.
template <class Call> void Measure(benchmark::State& state, Call&& call) {
    call();
    const std::int64_t before = gAllocations;
    for (auto _ : state)
        call();
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(gAllocations - before), benchmark::Counter::kAvgIterations);
}

// A figure of the process, in megabytes: "VmRSS:" is the memory in use, "VmHWM:" its peak.
double Megabytes(std::string_view figure);

} // namespace Orvan
