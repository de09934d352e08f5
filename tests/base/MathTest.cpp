/*
 * Pins down the geometry, curve and random number code by worked examples. Results that must agree
 * bit for bit are compared with EXPECT_EQ, while those that gather rounding errors go through
 * ExpectNear or a tolerance. Many cases sit where a formula would break down: zero vectors,
 * opposite directions, rays along a plane, matrices without an inverse.
 */
#include "base/Math.h"

#include <limits>

#include <gtest/gtest.h>

#include "base/Curve.h"
#include "base/Error.h"
#include "base/Random.h"

namespace Orvan {
namespace {

// The tolerance bounds the distance between the two points, not the error of each coordinate.
void ExpectNear(const Vec3& actual, const Vec3& expected, float tolerance = 1e-4f) {
    EXPECT_LE(Vec3::Distance(actual, expected), tolerance) << ToText(actual) << " for " << ToText(expected);
}

// The C library's functions for floats give other last bits for these in one version than in the next.
TEST(MathTest, AnglesAreTheSameOnEveryMachine) {
    // Hexadecimal literals name the exact bits of a float, so a difference in the last bit fails.
    EXPECT_EQ(Tan(0.71f), 0x1.b81422p-1f);
    EXPECT_EQ(Tan(1.12f), 0x1.08713ap+1f);
    EXPECT_EQ(Acos(-0.8f), 0x1.3fc176p+1f);
    EXPECT_EQ(Acos(0.39f), 0x1.2b8feap+0f);
    EXPECT_EQ(Atan2(-12, 10), -0x1.c08aaep-1f);
    EXPECT_EQ(Atan2(-9, -10), -0x1.3452d2p+1f);
    EXPECT_EQ(Vec2::Angle({1, 0}, {-3, 1}), 0x1.43214ep+7f);
    EXPECT_EQ(Quaternion::Angle({}, {1, 0, 0, 7}), 0x1.0429ccp+4f);
}

TEST(MathTest, VectorsMoveAndTurn) {
    // A vector this short counts as having no direction; dividing by its length would blow up
    // rounding noise.
    EXPECT_EQ((Vec3{0, 9e-6f, 0}.Normalized()), Vec3::Zero);
    EXPECT_EQ(Vec3::Cross(Vec3::Up, Vec3::Forward), Vec3::Right);
    EXPECT_EQ(Vec3::Lerp(Vec3::Zero, Vec3::One, 3.0f), Vec3::One);
    EXPECT_EQ(Vec3::MoveTowards(Vec3::Zero, {10, 0, 0}, 4), (Vec3{4, 0, 0}));
    // Start and goal coincide, so their distance of 0 must not become a divisor.
    EXPECT_EQ(Vec3::MoveTowards(Vec3::One, Vec3::One, 0), Vec3::One);
    EXPECT_EQ(Vec3::Angle(Vec3::Up, Vec3::Zero), 0.0f);
    EXPECT_FLOAT_EQ(Vec3::Angle(Vec3::Up, Vec3::Down), 180.0f);
    // Direction and length are blended separately: halfway between forward and right, with the
    // length (1 + 3) / 2 = 2.
    ExpectNear(Vec3::Slerp(Vec3::Forward, Vec3::Right * 3, 0.5f), Vec3{1, 0, 1}.Normalized() * 2);
    // Opposite directions leave the plane of the turn open, so just the length is checked.
    EXPECT_NEAR(Vec3::Slerp(Vec3::Up, Vec3::Down, 0.5f).Length(), 1.0f, 1e-5f);
}

// In the case of three right angles, z takes right to up, x takes up to forward, and y takes
// forward back to right.
TEST(MathTest, RotationsFollowTheLeftHand) {
    ExpectNear(Quaternion::Euler(0, 90, 0) * Vec3::Forward, Vec3::Right);
    ExpectNear(Quaternion::Euler(90, 0, 0) * Vec3::Forward, Vec3::Down);
    ExpectNear(Quaternion::Euler(0, 0, 90) * Vec3::Right, Vec3::Up);
    // z first, x next, y last.
    ExpectNear(Quaternion::Euler(90, 90, 90) * Vec3::Right, Vec3::Right);
    Quaternion turn = Quaternion::Euler(10, 20, 30);
    ExpectNear(turn.Inverse() * (turn * Vec3::One), Vec3::One);
    EXPECT_NEAR(Quaternion::Angle(Quaternion::Euler(0, 350, 0), Quaternion::Euler(0, 10, 0)), 20.0f, 1e-3f);
    // The short way leads from -10 to 10 degrees through 0, and three quarters of it end at -10 +
    // 15 = 5.
    ExpectNear(
        Quaternion::Slerp(Quaternion::Euler(0, 350, 0), Quaternion::Euler(0, 10, 0), 0.75f).EulerAngles(),
        {0, 5, 0}, 1e-3f);
}

TEST(MathTest, EulerAnglesReadBack) {
    struct Case {
        Vec3 set, read;
    };

    // Angles read back from 0 up to 360, so -30 becomes 330. An x of 100 comes back as 80 with y
    // and z turned by 180. Straight down or up, y and z turn about the same axis and merge into y:
    // 50 - 20 = 30 at 90, 50 + 20 = 70 at -90.
    for (const auto& [set, read] : {Case{{0, 0, 0}, {0, 0, 0}}, Case{{10, 200, 300}, {10, 200, 300}},
                                    Case{{-30, -90, 720}, {330, 270, 0}}, Case{{0, 180, 0}, {0, 180, 0}},
                                    Case{{100, 0, 0}, {80, 180, 180}}, Case{{90, 50, 20}, {90, 30, 0}},
                                    Case{{-90, 50, 20}, {270, 70, 0}}}) {
        ExpectNear(Quaternion::Euler(set).EulerAngles(), read, 2e-3f);
    }
}

TEST(MathTest, LookRotationPointsForward) {
    // Up and Down lie along the up axis, where a cross product with it yields no sideways
    // direction.
    for (Vec3 to : {Vec3{1, 2, 3}, Vec3{0, 0, -1}, Vec3::Up, Vec3::Down, Vec3::Left}) {
        ExpectNear(Quaternion::LookRotation(to) * Vec3::Forward, to.Normalized());
    }
    ExpectNear(Quaternion::LookRotation(Vec3::Back) * Vec3::Up, Vec3::Up);
    EXPECT_EQ(Quaternion::LookRotation(Vec3::Zero), Quaternion::Identity);
}

TEST(MathTest, PlaneRaycastAlwaysGivesTheDistance) {
    Plane ground = Plane::Through({0, 1, 0}, {0, 5, 0});
    // A value that no case expects, so a call that leaves it unset is noticed.
    float along = -7;
    EXPECT_TRUE(ground.Raycast({{0, 4, 0}, Vec3::Down}, along));
    EXPECT_FLOAT_EQ(along, 3);
    // The plane lies behind the ray: the answer is false, but the distance is still written, as a
    // negative number. A parallel ray writes 0.
    EXPECT_FALSE(ground.Raycast({{0, 4, 0}, Vec3::Up}, along));
    EXPECT_FLOAT_EQ(along, -3);
    EXPECT_FALSE(ground.Raycast({{0, 4, 0}, Vec3::Right}, along));
    EXPECT_EQ(along, 0);
    EXPECT_FLOAT_EQ(ground.SignedDistance({9, 0, 9}), -1);
}

TEST(MathTest, MatricesCombineAndInvert) {
    Matrix4 parent = Matrix4::TRS({1, 2, 3}, Quaternion::Euler(0, 90, 0), {2, 2, 2});
    // Scale, then rotation, then translation: forward becomes (0,0,2), then (2,0,0), then (3,2,3).
    // A direction skips the last step but keeps the scale.
    ExpectNear(parent.TransformPoint(Vec3::Forward), {3, 2, 3});
    ExpectNear(parent.TransformDirection(Vec3::Forward), {2, 0, 0});
    Matrix4 both = parent * Matrix4::TRS({5, 0, 0}, Quaternion::Euler(30, 0, 0), {1, 3, 1});
    ExpectNear(both.Inverse().TransformPoint(both.TransformPoint({4, 5, 6})), {4, 5, 6});
    // A scale of 0 can't be undone, and the inverse has 0 in the corner where that of a regular
    // transform has 1.
    EXPECT_EQ(Matrix4::TRS({}, {}, {1, 0, 1}).Inverse()(3, 3), 0.0f);
}

TEST(MathTest, ColorsConvertToBytes) {
    EXPECT_EQ((Color{1.5f, -1, 0.5f, 1}.ToColor32()), (Color32{255, 0, 128, 255}));
    EXPECT_EQ(Color::From({1, 99, 254, 0}).ToColor32(), (Color32{1, 99, 254, 0}));
}

TEST(CurveTest, EvaluatesBetweenAndOutsideKeys) {
    constexpr float Step = std::numeric_limits<float>::infinity();
    // The keys are given out of order on purpose. At 0.5, a quarter of the way from 0 to 4 with
    // flat tangents, the curve gives 4 * 0.15625 = 0.625. At 3 the incoming tangent 2 pulls the
    // middle value 6 down to 5.5. The infinite outgoing tangent holds 8 until the next key.
    AnimationCurve curve({{2, 4, 0, 0}, {0, 0, 0, 0}, {4, 8, 2, Step}, {5, 1, 0, 0}});
    EXPECT_EQ(AnimationCurve().Evaluate(1), 0);
    EXPECT_EQ(curve.Evaluate(-1), 0);
    EXPECT_FLOAT_EQ(curve.Evaluate(0.5f), 0.625f);
    EXPECT_FLOAT_EQ(curve.Evaluate(3), 5.5f);
    EXPECT_EQ(curve.Evaluate(4.9f), 8);
    EXPECT_EQ(curve.Evaluate(9), 1);
}

TEST(CurveTest, KeysStayInOrder) {
    AnimationCurve curve({{0, 0}, {1, 1}, {2, 2}});
    EXPECT_EQ(curve.AddKey({1, 5}), -1);
    EXPECT_EQ(curve.AddKey({0.5f, 5}), 1);
    // The moved key passes those at 1 and 2, so its index changes from 1 to 3.
    EXPECT_EQ(curve.MoveKey(1, {3, 6}), 3);
    // Time 2 is taken, so the key stays at time 0 and takes over just the new value.
    EXPECT_EQ(curve.MoveKey(0, {2, 7}), 0);
    EXPECT_EQ(curve.Keys()[0], (Keyframe{0, 7}));
    curve.RemoveKey(3);
    EXPECT_EQ(curve.Length(), 3);
    EXPECT_THROW(curve.RemoveKey(3), IndexRange);
}

TEST(RandomTest, SameSeedSameNumbersWithinTheRange) {
    Random a(7), b(7);
    bool seen[3] = {};
    for (int i = 0; i < 200; ++i) {
        int value = a.Range(-1, 2);
        ASSERT_EQ(value, b.Range(-1, 2));
        ASSERT_TRUE(value >= -1 && value < 2);
        seen[value + 1] = true;
        ASSERT_NEAR(a.OnUnitSphere().Length(), 1.0f, 1e-5f);
        // Draws what a has just drawn, or the two generators would be out of step in the next
        // round.
        b.OnUnitSphere();
    }
    EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
    EXPECT_EQ(a.Range(4, 4), 4);
}

} // namespace
} // namespace Orvan
