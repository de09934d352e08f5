/*
 * Checks the map of cells that heroes occupy and the search for a way across it. Each test sizes
 * the map, fills squares with hero ids, and then compares paths or single cells. Paths go through
 * Find, which also holds the search to its promise that a result is found exactly when the path
 * isn't empty.
 */
#include <gmock/gmock.h>

#include "battle/pvp/grid/PVPMap.h"

namespace Orvan {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

using Path = std::vector<PathCell>;

class GridTest : public testing::Test {
protected:
    // The mover is a pair of ids, its own and that of its target; cells of either don't block it.
    // The default is hero 1 without a target.
    Path Find(PathCell start, PathCell end, UserContext mover = {1, 0}) {
        Path path;
        const bool isFound = map.Path.FindPath(map, mover, start, end, path);
        EXPECT_EQ(isFound, !path.empty());
        return path;
    }

    PVPMap map;
};

TEST_F(GridTest, GoesAroundAWallOfHeroes) {
    map.SetMapSize(12, 12);
    for (const int y : {1, 4, 7})
        map.FillCell(5, y, 2, {10 + y, 0}); // cells 4..6, 0..8
    // Only turning points are listed, with the start first. Row 9 is the first one below the wall,
    // so the way passes there from column 4 to 6.
    EXPECT_THAT(Find({1, 4}, {9, 4}),
                ElementsAre(PathCell{1, 4}, PathCell{3, 6}, PathCell{3, 8}, PathCell{4, 9}, PathCell{6, 9},
                            PathCell{9, 6}, PathCell{9, 4}));
    // The target's own cells are open, and so are the mover's.
    EXPECT_THAT(Find({1, 4}, {9, 4}, {14, 0}), ElementsAre(PathCell{1, 4}, PathCell{9, 4}));
    EXPECT_THAT(Find({1, 4}, {9, 4}, {1, 14}), ElementsAre(PathCell{1, 4}, PathCell{9, 4}));
}

TEST_F(GridTest, KnowsWhereNoWayLeads) {
    map.SetMapSize(12, 12);
    map.FillCell(8, 8, 2, {7, 0});
    EXPECT_THAT(Find({1, 1}, {8, 8}), IsEmpty()); // the middle of another hero's square
    EXPECT_THAT(Find({1, 1}, {1, 1}), IsEmpty());
    // Columns run from 0 to 11 here.
    EXPECT_THAT(Find({1, 1}, {12, 1}), IsEmpty());
    EXPECT_THAT(Find({1, 1}, {2, 2}), ElementsAre(PathCell{2, 2})); // next to it: the goal alone
    EXPECT_FALSE(Find({1, 1}, {7, 7}).empty());                     // the edge of the square
}

TEST_F(GridTest, SquaresNeverTakeOthersCells) {
    map.SetMapSize(10, 10);
    map.FillCell(3, 3, 2, {1, 0});
    // Both squares want column 4; it stays with hero 1, who came first, and hero 2 gets 5 and 6.
    map.FillCell(5, 3, 2, {2, 0});
    EXPECT_EQ(map.Get(4, 3), 1);
    EXPECT_EQ(map.Get(5, 3), 2);
    map.ClearCell(3, 3, 2, {2, 0});
    EXPECT_EQ(map.Get(4, 3), 1);
    map.ClearCell(3, 3, 2, {1, 0});
    EXPECT_EQ(map.Get(4, 3), PVPMap::NullId);
    EXPECT_EQ(map.Get(5, 3), 2);
    map.FillCell(0, 0, 2, {3, 0}); // over the edge
    EXPECT_EQ(map.Get(1, 1), 3);

    EXPECT_FALSE(map.IsWorldPosInMap(-25, 0));
    EXPECT_TRUE(map.IsWorldPosInMap(-24.9f, -24));
    // Sizes of 0 and 129 are refused, and the old size stays.
    map.SetMapSize(0, 5);
    map.SetMapSize(129, 5);
    EXPECT_EQ(map.Columns(), 10);
}

} // namespace
} // namespace Orvan
