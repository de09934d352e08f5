#include <benchmark/benchmark.h>

#include "Memory.h"
#include "battle/pvp/grid/PVPMap.h"

namespace Orvan {
namespace {

// Searches a second on a board of 64 by 64 cells, by ten heroes in turn, whose goal lies behind a wall: open
// at one end, or shut, so that every cell that can be reached is looked at.
void BlockedGoals(benchmark::State& state) {
    constexpr int kSize = 64, kHeroes = 10;
    PVPMap map;
    map.SetMapSize(kSize, kSize);
    const int wall = state.range(0) != 0 ? kSize : kSize - 4;
    for (int y = 0; y < wall; ++y)
        map.FillCell(kSize / 2, y, 1, {100, 0});
    for (int i = 0; i < kHeroes; ++i)
        map.FillCell(8, 4 + 6 * i, 2, {i, 0});

    std::vector<PathCell> path;
    int hero = 0;
    const auto search = [&] {
        const int y = 4 + 6 * hero;
        map.Path.FindPath(map, {hero, 0}, {8, y}, {kSize - 8, y}, path);
        hero = (hero + 1) % kHeroes;
    };
    for (int i = 0; i < kHeroes; ++i)
        search();
    Measure(state, search);
    state.SetItemsProcessed(state.iterations());
}

BENCHMARK(BlockedGoals)->ArgName("shut")->Arg(0)->Arg(1);

} // namespace
} // namespace Orvan
