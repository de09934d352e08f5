/*
 * Checks geometry helpers and two ordered containers against small results worked out by hand.
 * Edge inputs have fixed answers too: no points, a segment without length, points on a border,
 * removal of an absent element. Node serves as the element of both containers, and its reversed
 * comparison puts the lowest cost first.
 */
#include "core/util/UtilMath.h"

#include <gtest/gtest.h>

#include "core/util/PriorityQueue.h"

namespace Orvan {
namespace {

TEST(UtilMathTest, Measures) {
    EXPECT_EQ(UtilMath::PointDistanceIgnoreY({0, 9, 0}, {3, -9, 4}), 5);
    const Vec3 points[] = {{0, 2, -1}, {4, 0, 0}, {1, 1, 1}};
    // The centre is the middle of the bounds, not the average: x is (0 + 4) / 2 = 2, where the
    // mean would be 5 / 3.
    EXPECT_EQ(UtilMath::GetCenterForPoints(points), (Vec3{2, 1, 0}));
    EXPECT_TRUE(std::isinf(UtilMath::GetCenterForPoints({}).x));
    EXPECT_TRUE(Vector2Ex::IsAlmostZero({0.01f, -0.01f}));
    EXPECT_FALSE(Vector2Ex::IsAlmostZero({0.0101f, 0}));
}

TEST(LineTest, FindsClosestPointsAndCircles) {
    EXPECT_EQ(Line::ClosestPointOnSegment({0, 0}, {4, 0}, {1, 5}), (Vec2{1, 0}));
    // The nearest point is the end {4, 0}, which leaves the offset {3, 4} and so a distance of 5.
    EXPECT_EQ(Line::distanceFromPointToSegment({0, 0}, {4, 0}, {7, 4}), 5);
    // A segment without length gives NaN, so callers must rule that case out beforehand.
    EXPECT_TRUE(std::isnan(Line::ClosestPointOnSegment({1, 1}, {1, 1}, {0, 0}).x));

    EXPECT_TRUE(Line::IsCircleIntersectLineSeg(2, 1, 1, 0, 0, 4, 0)); // touches
    EXPECT_FALSE(Line::IsCircleIntersectLineSeg(2, 1.01f, 1, 0, 0, 4, 0));
    EXPECT_TRUE(Line::IsCircleIntersectLineSeg(5, 0, 1, 0, 0, 4, 0));
    EXPECT_FALSE(Line::IsCircleIntersectLineSeg(-2, 0, 1, 0, 0, 4, 0));
    EXPECT_FALSE(Line::IsCircleIntersectLineSeg(1, 1, 1, 1, 1, 1, 1)); // no length
}

TEST(PolygonTest, TellsInsideFromOutside) {
    const Vec2 square[] = {{0, 0}, {1, 0}, {1, 1}, {0, 1}};
    EXPECT_TRUE(Polygon::isBelong(square, {0.5f, 0.5f}));
    EXPECT_TRUE(Polygon::isBelong(square, {1, 0.5f}));
    // Borders aren't treated alike: a point on the right edge is inside, one on the left edge
    // outside.
    EXPECT_FALSE(Polygon::isBelong(square, {0, 0.5f}));
    EXPECT_FALSE(Polygon::isBelong(square, {0.5f, 2}));
    EXPECT_FALSE(Polygon::isBelong({}, {0, 0}));
}

struct Node {
    int cost = 0;
    char name = 0;

    // The sign is reversed: cost 1 against cost 3 gives 1, which makes the cheaper node the
    // greater.
    int CompareTo(const Node& other) const { return (cost < other.cost) - (other.cost < cost); }

    bool operator==(const Node&) const = default;
};

TEST(HeapTest, KeepsTheGreatestFirst) {
    Heap<const Node*> heap;
    EXPECT_EQ(heap.Max(), nullptr);
    const Node nodes[] = {{3}, {1}, {2}, {1}};
    for (const Node& node : nodes)
        heap.Add(&node);
    EXPECT_EQ(heap.Max(), &nodes[1]);
    const Node stranger{0};
    heap.Remove(&stranger);
    EXPECT_EQ(heap.Count, 4);
    heap.Remove(&nodes[1]);
    heap.Remove(&nodes[3]);
    EXPECT_EQ(heap.Max(), &nodes[2]);
    EXPECT_EQ(heap.Count, 2);
}

TEST(PriorityQueueTest, HandsOutInOrder) {
    // The 1 is no limit on size, since nine elements are held at once below.
    PriorityQueue<Node> queue(1);
    EXPECT_THROW(queue.Top(), OverflowError);
    EXPECT_THROW(queue.Pop(), OverflowError);
    queue.Push({5, 'a'});
    queue.Push({5, 'b'});
    EXPECT_EQ(queue.Top().name, 'a');
    for (int cost : {9, 2, 7, 2, 8, 1, 3})
        queue.Push({cost, 'x'});
    std::vector<int> costs;
    for (; queue.Count() > 0; queue.Pop())
        costs.push_back(queue.Top().cost);
    EXPECT_EQ(costs, (std::vector<int>{1, 2, 2, 3, 5, 5, 7, 8, 9}));
    queue.Push({4, 'x'});
    queue.Clear();
    EXPECT_EQ(queue.Count(), 0);
}

} // namespace
} // namespace Orvan
