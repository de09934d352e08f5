/*
 * Measures the reading and the writing of one generated table of 5000 rows as bytes per second.
 * Reading counts the length of its input, writing the length of what it puts out; the table is
 * built outside both timed loops.
 */
#include <benchmark/benchmark.h>
#include <fmt/format.h>

#include "base/Json.h"

namespace {

// A configuration table: rows by number, twenty columns each.
std::string MakeTable(int rows) {
    std::string text = "{";
    for (int row = 0; row < rows; ++row) {
        // The comma leads every row but the first, so none trails. Row keys are bare numbers, as
        // in 1001:{"id":1001, which the reader has to accept.
        text += fmt::format("{}\n{}:{{\"id\":{}", row ? "," : "", 1000 + row, 1000 + row);
        for (int column = 0; column < 5; ++column) {
            // Four columns a pass, five passes. Row 3, column 2 gives count2 6, rate2 3.25 and
            // effects2 [6,2,3.5].
            text += fmt::format(",\"count{0}\":{1},\"rate{0}\":{2}.25,\"name{0}\":\"\u6280\u80fd row {1}\","
                                "\"effects{0}\":[{1},2,3.5]",
                                column, row * column, row);
        }
        text += "}";
    }
    return text + "}";
}

void ReadJson(benchmark::State& state) {
    const std::string text = MakeTable(5000);
    for (auto _ : state)
        benchmark::DoNotOptimize(Orvan::Json::Deserialize(text));
    state.SetBytesProcessed(static_cast<std::int64_t>(state.iterations() * text.size()));
}

void WriteJson(benchmark::State& state) {
    const Orvan::Value table = Orvan::Json::Deserialize(MakeTable(5000));
    std::size_t bytes = 0;
    for (auto _ : state)
        bytes += Orvan::Json::Serialize(table).size();
    state.SetBytesProcessed(static_cast<std::int64_t>(bytes));
}

BENCHMARK(ReadJson)->Unit(benchmark::kMillisecond);
BENCHMARK(WriteJson)->Unit(benchmark::kMillisecond);

} // namespace
