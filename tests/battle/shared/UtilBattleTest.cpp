/*
 * Tests the helpers of UtilBattle, the curve that carries things along an arc, and the hit shapes
 * of ComTarget. Most cases sit right at an edge, such as halves when rounding or targets that just
 * touch a shape, because a change there would alter who is hit and when. The log test changes
 * static settings and sets the log root and the debug switch back itself.
 */
#include <gmock/gmock.h>

#include <filesystem>

#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/components/ComTarget.h"
#include "core/util/UtilFile.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

TEST(UtilBattleTest, CountsTimeInFrames) {
    // At 30 frames a second, exact halves go to the even neighbour: 1.5 becomes 2, 4.5 becomes 4,
    // 7.5 becomes 8 and 22.5 becomes 22.
    const std::pair<float, int> times[] = {{0, 0},     {0.05f, 2}, {0.1f, 3},
                                           {0.15f, 4}, {0.25f, 8}, {0.75f, 22}};
    for (const auto& [seconds, frames] : times)
        EXPECT_EQ(UtilBattle::GetFrameByTime(seconds), frames) << seconds;
    EXPECT_EQ(UtilBattle::GetSecondsByFrameCount(30), 1);
    // One frame over a full second already counts as another second.
    EXPECT_EQ(UtilBattle::GetSecondsByFrameCount(31), 2);
    EXPECT_EQ(UtilBattle::Seconds2TimeFormat(125), "02:05");
}

TEST(UtilBattleTest, ForeverIsNoFrameOfThePast) {
    // About 100000000 seconds are 3000000000 frames, more than an int holds. The result must stay
    // positive, and also leave room for a current frame to be added to it.
    EXPECT_GT(100000000 + UtilBattle::GetFrameByTime(99999999.0f), 0);
}

TEST(UtilBattleTest, SortsInFrontOfEquals) {
    const std::vector<std::string> source{"b1", "a1", "b2", "c1", "a2"};
    std::vector<std::string> sorted;
    // Each item goes in front of those it equals: a1 b1, then a1 b2 b1, then c1 at the end, and a2
    // before a1. Equals therefore end up in reverse order.
    UtilBattle::SortList(source, sorted, [](const auto& a, const auto& b) { return a[0] - b[0]; });
    EXPECT_THAT(sorted, ElementsAre("a2", "a1", "b2", "b1", "c1"));
}

TEST(UtilBattleTest, ArcsAndTheirLengthsFitTogether) {
    const std::pair<float, float> axes[] = {{1, 3}, {3, 1}, {2, 2}, {0, 5}};
    for (const auto& [a, b] : axes)
        EXPECT_NEAR(UtilBattle::GetEllipseB(UtilBattle::GetEllipseC(a, b), a), b, 1e-5f) << a << ", " << b;
    // A length of 1 is too short for an axis of 5, and the answer is 0 instead of something
    // negative.
    EXPECT_EQ(UtilBattle::GetEllipseB(1, 5), 0);
}

TEST(UtilBattleTest, APathIsMadeOnce) {
    const std::string& path = UtilBattle::GetBulletPathByResId(7);
    EXPECT_EQ(path, "Battle/Bullet/7.prefab");
    for (int id = 8; id < 100; ++id)
        UtilBattle::GetBulletPathByResId(id);
    // The reference taken first must survive 92 more entries, so the store may not move its
    // strings as it grows.
    EXPECT_EQ(&UtilBattle::GetBulletPathByResId(7), &path);
    EXPECT_EQ(UtilBattle::GetEffectPathByResId(7), "Battle/Effect/7.prefab");
}

TEST(UtilBattleTest, LogsEachBattleIntoAFileOfItsOwn) {
    const std::string root = UtilBattle::LogPathRoot;
    UtilBattle::LogPathRoot = testing::TempDir() + "battlelog/";
    // Leftovers must go first, because the test reads whichever file the directory lists first.
    UtilFile::DeleteDirectory(UtilBattle::LogPathRoot);
    // 12300 microseconds are 0.0123 seconds, the 0123 at the end of the file name. Day and hour
    // are left open in the pattern, as they depend on the time zone.
    UtilBattle::BattleStartNow =
        std::chrono::system_clock::from_time_t(1000000000) + std::chrono::microseconds(12300);
    UtilBattle::LogDebug("not now");
    ConstPVP::LOGBattleDebug = true;
    UtilBattle::LogDebug("hit ", 5, " ", true);
    ConstPVP::LOGBattleDebug = false;
    // Log writes although the debug switch is off again; only LogDebug heeds it, so "not now"
    // never reaches the file.
    UtilBattle::Log("end", eLogType::PVP);
    const std::filesystem::directory_iterator files(UtilBattle::LogPathRoot + "PVP");
    const std::string file = files->path().string();
    EXPECT_THAT(file, testing::ContainsRegex("/2001_09_0._.._46_40_0123\\.txt$"));
    EXPECT_EQ(UtilFile::ReadFile(file), "hit 5 True\nend\n");
    UtilFile::DeleteDirectory(UtilBattle::LogPathRoot);
    UtilBattle::LogPathRoot = root;
}

TEST(ComCurveTest, TakesWholeFramesForAWay) {
    ComCurve& curve = *New<ComCurve>();
    curve.CalcTotalTime(3, 0.5f);
    EXPECT_EQ(curve.TotalFrame, 6);
    // 3 / 0.7 is 4.29, which is cut to 4 whole frames.
    curve.CalcTotalTime(3, 0.7f);
    EXPECT_EQ(curve.TotalFrame, 4);
    curve.Curve = AnimationCurve({{0, 0, 0, 0}, {0.5f, 2, 0, 0}, {1, 0, 0, 0}});
    curve.StartFrame = 10;
    curve.EndPos = {4, 0, 0};
    EXPECT_EQ(curve.High(), 2);
    // Frame 12 is 2 of 4 frames after the start, so half the way: x is half of 4, and the curve
    // adds its height of 2 at 0.5.
    EXPECT_EQ(curve.PositionAt(12), Vec3(2, 2, 0));
    // A way of no frames is already at its end; there is nothing to divide by.
    curve.TotalFrame = 0;
    EXPECT_EQ(curve.PositionAt(12), curve.EndPos);
    ObjectHeap::Destroy(curve);
}

TEST(ComTargetTest, ShapesTouchThickTargets) {
    struct Case {
        eRangeType shape;
        float width, height;
        Vec3 target;
        float radius;
        bool inside;
    };
    for (const Case& c : {
             // Height (y) is ignored. The circle reaches 5 + 1 = 6 and leaves out 6 itself, while
             // the rectangle counts its edge, half its size from the centre. The ring begins just
             // beyond its inner 3. A Fan is refused here even at its centre.
             Case{eRangeType::Circle, 5, 0, {5.9f, 9, 0}, 1, true},
             Case{eRangeType::Circle, 5, 0, {6, 0, 0}, 1, false},
             Case{eRangeType::Rect, 4, 2, {2, 9, 1}, 0, true},
             Case{eRangeType::Rect, 4, 2, {2, 0, 1.1f}, 0, false},
             Case{eRangeType::Ring, 8, 3, {3, 0, 0}, 0, false},
             Case{eRangeType::Ring, 8, 3, {3.1f, 0, 0}, 0, true},
             Case{eRangeType::Fan, 8, 3, {0, 0, 0}, 0, false},
         }) {
        EXPECT_EQ(ComTarget::IsInRange({}, c.target, c.width, c.height, c.shape, c.radius), c.inside)
            << EnumName(c.shape) << ToText(c.target);
    }
}

TEST(ComTargetTest, ASectorReachesWhoTouchesItsEdge) {
    const auto isInFan = [](float degrees, float distance, float targetRadius) {
        const Vec3 target = Quaternion::Euler(0, degrees, 0) * Vec3::Forward * distance;
        // The 45 is measured to either side. At 50 degrees and distance 9 the target is 9 *
        // sin(5), about 0.78, from the edge, so a radius of 1 touches it. Straight ahead the reach
        // is 10 + 1.
        return ComTarget::IsInFan({}, Vec3::Forward, target, 10, 45, targetRadius);
    };
    EXPECT_TRUE(isInFan(44, 9, 0));
    EXPECT_FALSE(isInFan(50, 9, 0));
    EXPECT_TRUE(isInFan(-50, 9, 1));
    EXPECT_FALSE(isInFan(0, 11.1f, 1));
}

TEST(ComTargetTest, ACircleTouchesARectangle) {
    const Vec2 corners[] = {{0, 0}, {4, 0}, {4, 2}, {0, 2}};
    EXPECT_TRUE(ComTarget::RectCircleIntersect(corners, {1, 1}, 0));
    EXPECT_TRUE(ComTarget::RectCircleIntersect(corners, {2, 2.9f}, 1));
    // The nearest corner is (4, 2), about 1.41 away, so the circle misses although it would fit a
    // box widened by 1.
    EXPECT_FALSE(ComTarget::RectCircleIntersect(corners, {5, 3}, 1));
    EXPECT_TRUE(ComTarget::RectCircleIntersect(corners, {5, 2}, 1))
        << "a corner counts when it is just reached";
}

TEST(ComTargetTest, ARectangleLiesAheadInItsOwnFrame) {
    // Turned by 90 degrees, ahead is world +x, starting from x = 10. The rectangle reaches 2 to
    // either side and 6 ahead, and the radius of 1 widens it all round: 16.5 is 6.5 ahead and
    // counts, 17.5 is 7.5 and doesn't.
    const Matrix4 toLocal = Matrix4::TRS({10, 0, 0}, Quaternion::Euler(0, 90, 0), Vec3::One).Inverse();
    const auto isIn = [&](float x, float z) { return ComTarget::InInRect(toLocal, {x, 5, z}, 2, 6, 1); };
    EXPECT_TRUE(isIn(16.5f, 2.5f));
    EXPECT_TRUE(isIn(9.5f, -2.5f));
    EXPECT_FALSE(isIn(8.5f, 0)) << "behind";
    EXPECT_FALSE(isIn(12, 3.5f)) << "beside";
    EXPECT_FALSE(isIn(17.5f, 0)) << "too far ahead";
}

} // namespace
} // namespace Orvan
