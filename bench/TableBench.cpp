#include <benchmark/benchmark.h>
#include <malloc.h>
#include <rapidjson/document.h>

#include <fstream>
#include <random>

#include "Memory.h"
#include "base/Json.h"
#include "data/Tables.h"

namespace Orvan::Config {
namespace {

// A value of the column's type, as a file holds it.
Value ValueFor(const Column& column, int number) {
    const float real = static_cast<float>(number % 1000) * 0.25f;
    if (column.type->name == "int") return number;
    if (column.type->name == "float") return real;
    if (column.type->name == "std::string") return "skill_" + std::to_string(number);
    if (column.type->name == "std::vector<float>") return Value::NewList({real, 1.5f});
    return Value::NewList({number, number + 1, 3});
}

// How a file looks: dense with all columns and no blanks, or as people write it, with a tenth of the columns
// and a blank behind each comma and colon. Rows have the same columns then, or each its own.
enum Layout { Dense, Sparse, Mixed };

std::string WithBlanks(const std::string& text) {
    std::string result;
    for (const char c : text) {
        result += c;
        if (c == ',' || c == ':') result += ' ';
    }
    return result;
}

// The skill table with so many rows. A plain parser needs quotes around the ids.
std::string SkillTable(int rows, Layout layout, const char* quote) {
    std::string text = "{";
    const ConfigCfgSkill table;
    const std::span<const Column> columns = table.Columns().All();
    std::minstd_rand random;
    for (int id = 0; id < rows; ++id) {
        if (id > 0) text += ',';
        text += quote + std::to_string(100000 + id) + quote + ":{";
        for (std::size_t i = 0; i < columns.size(); ++i) {
            if (layout == Sparse && i % 10 != 0) continue;
            if (layout == Mixed && random() % 10 != 0) continue;
            if (text.back() != '{') text += ',';
            text += '"' + std::string(columns[i].name) + "\":";
            text += Json::Serialize(ValueFor(columns[i], id * 7 + static_cast<int>(columns[i].offset)));
        }
        text += '}';
    }
    text += '}';
    return layout == Dense ? text : WithBlanks(text);
}

// Runs `parse` on the table: speed, and the memory that one run adds at its peak.
template <class Parse> void Run(benchmark::State& state, const char* quote, Parse parse) {
    const auto layout = static_cast<Layout>(state.range(0));
    const std::string text = SkillTable(5000, layout, quote);
    malloc_trim(0);
    std::ofstream("/proc/self/clear_refs") << 5; // the peak starts anew
    const double before = Megabytes("VmRSS:");
    auto result = parse(text);
    state.counters["peak_MB"] = Megabytes("VmHWM:") - before;
    for (auto _ : state) {
        state.PauseTiming();
        result.reset();
        state.ResumeTiming();
        result = parse(text);
    }
    state.SetBytesProcessed(static_cast<std::int64_t>(text.size()) * state.iterations());
}

void SkillTableLoad(benchmark::State& state) {
    Run(state, "", [](const std::string& text) {
        auto table = std::make_unique<ConfigCfgSkill>();
        table->LoadObject(text);
        return table;
    });
}

void PlainParse(benchmark::State& state) {
    Run(state, "\"", [](const std::string& text) {
        auto document = std::make_unique<rapidjson::Document>();
        document->Parse(text.data(), text.size());
        return document;
    });
}

BENCHMARK(SkillTableLoad)->Arg(Dense)->Arg(Sparse)->Arg(Mixed)->Unit(benchmark::kMillisecond);
BENCHMARK(PlainParse)->Arg(Dense)->Arg(Sparse)->Arg(Mixed)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan::Config
