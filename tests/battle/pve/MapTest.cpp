/*
 * Checks the geometry that walkers rely on: paths, the side lanes split off from them, places
 * found along them, and the walls and end points they lead to. No battle is started here; the
 * tests lay out corners and then ask the map, the walls or a monster's ComForward directly.
 */
#include "Level.h"

#include "battle/pve/Bubbles.h"
#include "battle/pve/LevelSetup.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEndPoint.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class MapTest : public Level {
protected:
    static const std::vector<Vec3>& PointsOf(int path) { return State().Map.GetPath(path)->Paths; }

    static void AddPath(int id, std::initializer_list<Vec3> points) {
        for (const Vec3 point : points)
            LevelSetup::AddAttackPath(id, point.x, point.y, point.z);
    }

    static void ExpectNear(const std::vector<Vec3>& points, std::initializer_list<Vec3> expected) {
        // A failed ASSERT leaves only this helper, not the calling test, and keeps the loop from
        // reading past the shorter list.
        ASSERT_EQ(points.size(), expected.size());
        for (std::size_t i = 0; i < points.size(); ++i)
            EXPECT_LT(Vec3::Distance(points[i], std::data(expected)[i]), 1e-4f) << i << ToText(points[i]);
    }
};

TEST_F(MapTest, SideLanesKeepOneUnitOffAndLeadToTheSameWall) {
    LevelSetup::AddWall(50, {3}, 3);
    AddPath(3, {{0, 0, 0}, {0, 0, 10}, {-10, 0, 10}});
    State().Map.SplitAttackLine(3);
    EXPECT_EQ(LevelSetup::SetEnemyData(MakeMonster(), 0, 3, 3, nullptr), nullptr) << "there are two lanes";
    // Path 3 yields lanes 401 and 402. The path turns towards -x, so lane 401 runs inside, where x
    // = -1 meets z = 9, and lane 402 outside, where x = 1 meets z = 11.
    ExpectNear(PointsOf(401), {{-1, 0, 0}, {-1, 0, 9}, {-10, 0, 9}});
    ExpectNear(PointsOf(402), {{1, 0, 0}, {1, 0, 11}, {-10, 0, 11}});

    WallHp& walls = State().Datas.comWallHP;
    // Path 3 and its lanes share the wall's hit points: 50 - 30 = 20 through lane 401, which is
    // 0.4 of the whole. Protection stops the loss at 1, and lane 402 takes that last point
    // afterwards.
    EXPECT_EQ(walls.DelHp(401, 30), 20);
    EXPECT_FLOAT_EQ(walls.HPPercent(), 0.4f);
    State().IsEndPointProtect = true;
    EXPECT_EQ(walls.DelHp(3, 80), 1);
    EXPECT_EQ(walls.DelHp(3, 5), 1);
    State().IsEndPointProtect = false;
    EXPECT_FALSE(walls.IsEnd());
    EXPECT_EQ(walls.DelHp(402, 5), 0);
    EXPECT_TRUE(walls.IsEnd());
}

// Where a path doubles back, its shifted legs are parallel and meet nowhere, so the corner needs a
// limit. At the sharp corner they do meet, about 6.2 units before or after z = 10, and x = -1 and
// 1 show that the lanes keep to it.
TEST_F(MapTest, SideLanesTurnBackWhereTheirPathDoes) {
    AddPath(3, {{0, 0, 0}, {0, 0, 10}, {0, 0, 0}});
    State().Map.SplitAttackLine(3);
    for (const int lane : {401, 402})
        EXPECT_LT(Vec3::Distance(PointsOf(lane)[1], {0, 0, 10}), 5);

    AddPath(4, {{0, 0, 0}, {0, 0, 10}, {2, 0, 4}}); // a sharp corner, but no more
    State().Map.SplitAttackLine(4);
    EXPECT_NEAR(PointsOf(501)[1].x, -1, 1e-4f);
    EXPECT_NEAR(PointsOf(502)[1].x, 1, 1e-4f);
}

TEST_F(MapTest, PathsAnswerWhereAWalkerStands) {
    AddPath(1, {{0, 0, 0}, {10, 0, 0}, {10, 0, 10}});
    const AttackLine& path = *State().Map.GetPath(1);
    EXPECT_EQ(path.GetNearLinePoint({4, 0, 3}).end, (Vec3{4, 0, 0}));
    EXPECT_EQ(path.GetNearLinePoint({12, 0, 5}).nextIndex, 2);
    EXPECT_EQ(path.GetClosestPoint({0, 0, 0}).nextIndex, 1);
    EXPECT_FLOAT_EQ(path.GetDistanceToPathEnd({4, 0, 0}, 1), 16);
    EXPECT_EQ(State().Map.GetStartPointListByOffSet(2).front(), (Vec3{2, 0, 0}));
    EXPECT_EQ(State().Map.GetPath(99), nullptr);
}

TEST_F(MapTest, WalksAlongThePathStopAtItsEnds) {
    AddPath(1, {{0, 0, 0}, {10, 0, 0}, {10, 0, 10}});
    ComForward& forward = *MakeMonster().Forward;
    forward.AttackPaths = State().Map.GetPath(1);
    forward.NextAttackPathIndex = 1;
    // The walk starts 4 units along. A distance of 9 uses 6 up to the corner and 3 on the second
    // leg, while 99 and -9 stop at the ends. The sign alone gives the direction, so both settings
    // of the flag must agree.
    const struct {
        float distance;
        Vec3 place;
        int next;
    } cases[] = {{3, {7, 0, 0}, 1},  {9, {10, 0, 3}, 2}, {99, {10, 0, 10}, 2},
                 {-3, {1, 0, 0}, 1}, {-9, {0, 0, 0}, 1}, {0, {4, 0, 0}, 1}};
    for (const bool isReverse : {false, true}) {
        forward.SetIsReverseForward(isReverse);
        for (const auto& [distance, place, next] : cases) {
            const ComForwardData data = forward.GetData(distance, {4, 0, 0});
            EXPECT_LT(Vec3::Distance(data.Pos, place), 1e-4f) << distance << isReverse;
            EXPECT_EQ(data.NextIndex, next) << distance << isReverse;
        }
    }
    // The loop leaves the flag at true, so the next corner is the one behind.
    EXPECT_EQ(forward.NextPos(), Vec3::Zero);
    forward.SetIsReverseForward(false);
    EXPECT_EQ(forward.NextPos(), (Vec3{10, 0, 0}));
}

TEST_F(MapTest, EndPointsSpeak) {
    Build(6);
    BubbleUnit bubble;
    bubble.text = "Hold!";
    bubble.duration = 2;
    BubbleData bubbles;
    bubbles.AddBubbleData(bubble);
    EndPointsMgr& ends = State().Datas.EndPointsMgr;
    ends.AddBubbleEvent(&bubbles);
    EXPECT_TRUE(SpeechBubbles::IsEntityHasBubble(ends.Find(1)->ID()));
}

} // namespace
} // namespace Orvan
