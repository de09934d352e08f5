/*
 * Works out directions, rotations, planes and matrices, handing matrix products, inverses and
 * rotation blending to glm through small converters. Vec2 and Vec3 share templates for
 * normalizing, stepping and angles. A direction too short to point anywhere normalizes to zero,
 * which the functions that build rotations test for before they go on. Turning a vector and
 * `Inverse` are right only for unit quaternions. No state is kept between calls.
 */
#include "base/Math.h"

#include <algorithm>
#include <limits>

#include <fmt/format.h>
#include <glm/gtc/quaternion.hpp>
#include <glm/gtc/type_ptr.hpp>
#include <glm/mat4x4.hpp>

namespace Orvan {
namespace {

constexpr float MinLength = 1e-5f;

template <class V> V NormalizedOf(const V& v) {
    float length = v.Length();
    return length > MinLength ? v / length : V{};
}

template <class V> V MoveTowardsOf(const V& from, const V& to, float maxStep) {
    V way = to - from;
    float length = way.Length();
    // Returning the target itself prevents overshoot. A negative step moves away from it, and then
    // the second test stops a division by zero when both points are equal.
    if (length <= maxStep || length < std::numeric_limits<float>::denorm_min()) return to;
    return from + way / length * maxStep;
}

template <class V> float AngleOf(const V& a, const V& b) {
    float lengths = std::sqrt(a.LengthSquared() * b.LengthSquared());
    if (lengths < 1e-15f) return 0.0f;
    // Rounding can put the quotient just outside -1..1, where the arc cosine is not a number.
    return Acos(std::clamp(V::Dot(a, b) / lengths, -1.0f, 1.0f)) * RadToDeg;
}

glm::quat ToGlm(const Quaternion& q) {
    return glm::quat(q.w, q.x, q.y, q.z);
}

Quaternion FromGlm(const glm::quat& q) {
    return {q.x, q.y, q.z, q.w};
}

glm::vec3 ToGlm(const Vec3& v) {
    return {v.x, v.y, v.z};
}

Matrix4 FromGlm(const glm::mat4& source) {
    Matrix4 result;
    std::copy_n(glm::value_ptr(source), 16, result.m.begin());
    return result;
}

// Any direction at a right angle to a unit vector.
Vec3 Orthogonal(const Vec3& unit) {
    // With |y| at 0.9 or more the vector is within about 26 degrees of vertical, and its cross
    // product with Up would come near zero.
    return Vec3::Cross(std::abs(unit.y) < 0.9f ? Vec3::Up : Vec3::Right, unit).Normalized();
}

// Noise just below zero reads as zero, not as a full turn.
float PositiveDegrees(double radians) {
    auto degrees = static_cast<float>(radians * 57.29577951308232);
    // -90 becomes 270, while -0.003 becomes 0 instead of 359.997.
    if (degrees < -0.005f) return degrees + 360.0f;
    return degrees > 0.0f ? degrees : 0.0f;
}

} // namespace

float Tan(float angle) {
    return static_cast<float>(std::tan(double{angle}));
}

float Acos(float cosine) {
    return static_cast<float>(std::acos(double{cosine}));
}

float Atan2(float y, float x) {
    return static_cast<float>(std::atan2(double{y}, double{x}));
}

Vec2 Vec2::Normalized() const {
    return NormalizedOf(*this);
}

Vec2 Vec2::MoveTowards(Vec2 from, Vec2 to, float maxStep) {
    return MoveTowardsOf(from, to, maxStep);
}

float Vec2::Angle(Vec2 a, Vec2 b) {
    return AngleOf(a, b);
}

Vec3 Vec3::Normalized() const {
    return NormalizedOf(*this);
}

Vec3 Vec3::MoveTowards(const Vec3& from, const Vec3& to, float maxStep) {
    return MoveTowardsOf(from, to, maxStep);
}

float Vec3::Angle(const Vec3& a, const Vec3& b) {
    return AngleOf(a, b);
}

Vec3 Vec3::Slerp(const Vec3& a, const Vec3& b, float t) {
    t = Clamp01(t);
    Vec3 from = a.Normalized();
    Vec3 to = b.Normalized();
    Vec3 axis = Cross(from, to);
    // Without an axis the directions are parallel, opposed or zero. Only opposed ones have a
    // negative dot product, and they can turn about any axis at a right angle.
    if (axis.Length() <= MinLength) {
        if (Dot(from, to) >= 0.0f) return Lerp(a, b, t);
        axis = Orthogonal(from);
    }
    float length = Orvan::Lerp(a.Length(), b.Length(), t);
    // The unit direction is turned first, then given its length: halfway from (2, 0, 0) to (0, 4,
    // 0) is 45 degrees about z at length 3, near (2.12, 2.12, 0).
    return Quaternion::AngleAxis(Angle(from, to) * t, axis) * from * length;
}

Quaternion Quaternion::operator*(const Quaternion& q) const {
    return {w * q.x + x * q.w + y * q.z - z * q.y, w * q.y + y * q.w + z * q.x - x * q.z,
            w * q.z + z * q.w + x * q.y - y * q.x, w * q.w - x * q.x - y * q.y - z * q.z};
}

Vec3 Quaternion::operator*(const Vec3& v) const {
    Vec3 axis{x, y, z};
    Vec3 twice = Vec3::Cross(axis, v) * 2.0f;
    return v + twice * w + Vec3::Cross(axis, twice);
}

Quaternion Quaternion::Normalized() const {
    float length = std::sqrt(Dot(*this, *this));
    if (length <= MinLength) return Identity;
    return {x / length, y / length, z / length, w / length};
}

Vec3 Quaternion::EulerAngles() const {
    Quaternion unit = Normalized();
    double qx = unit.x, qy = unit.y, qz = unit.z, qw = unit.w;
    double sinX = 2 * (qw * qx - qy * qz);
    double row1X = 2 * (qx * qy + qw * qz);
    double row1Y = 1 - 2 * (qx * qx + qz * qz);
    // The two entries are the sine and cosine of z, both scaled by the cosine of x, so their
    // length is that cosine. It is never negative, which keeps the pitch in -90..90.
    double cosX = std::hypot(row1X, row1Y);
    double pitch = std::atan2(sinX, cosX);
    // Straight up or down, y and z turn about the same axis and the usual yaw would come from
    // noise, so other matrix entries give the joint turn.
    if (cosX < 1e-5) {
        double yaw = std::atan2(2 * (qw * qy - qx * qz), 1 - 2 * (qy * qy + qz * qz));
        return {PositiveDegrees(pitch), PositiveDegrees(yaw), 0.0f};
    }
    double yaw = std::atan2(2 * (qx * qz + qw * qy), 1 - 2 * (qx * qx + qy * qy));
    return {PositiveDegrees(pitch), PositiveDegrees(yaw), PositiveDegrees(std::atan2(row1X, row1Y))};
}

Quaternion Quaternion::Euler(const Vec3& degrees) {
    return AngleAxis(degrees.y, Vec3::Up) * AngleAxis(degrees.x, Vec3::Right) *
           AngleAxis(degrees.z, Vec3::Forward);
}

Quaternion Quaternion::AngleAxis(float degrees, const Vec3& axis) {
    Vec3 unit = axis.Normalized();
    if (unit == Vec3::Zero) return Identity;
    // A quaternion holds half the angle: 90 degrees about Up gives (0, 0.7071, 0, 0.7071).
    double half = degrees * (3.141592653589793 / 360.0);
    Vec3 part = unit * static_cast<float>(std::sin(half));
    return {part.x, part.y, part.z, static_cast<float>(std::cos(half))};
}

Quaternion Quaternion::FromTo(const Vec3& from, const Vec3& to) {
    Vec3 a = from.Normalized();
    Vec3 b = to.Normalized();
    if (a == Vec3::Zero || b == Vec3::Zero) return Identity;
    if (Vec3::Dot(a, b) < -0.999999f) return AngleAxis(180.0f, Orthogonal(a));
    Vec3 axis = Vec3::Cross(a, b);
    // Normalizing (sine, 1 + cosine) yields the sine and cosine of the half angle. At a right
    // angle both are 1 and become 0.7071. Opposed directions would leave nothing to normalize,
    // hence the case above.
    return Quaternion{axis.x, axis.y, axis.z, 1.0f + Vec3::Dot(a, b)}.Normalized();
}

Quaternion Quaternion::LookRotation(const Vec3& forward, const Vec3& up) {
    Vec3 z = forward.Normalized();
    if (z == Vec3::Zero) return Identity;
    Vec3 x = Vec3::Cross(up.Normalized(), z).Normalized();
    if (x == Vec3::Zero) return FromTo(Vec3::Forward, z);
    // The columns are where the three axes end up; they must be unit length and at right angles
    // for quat_cast.
    return FromGlm(glm::quat_cast(glm::mat3(ToGlm(x), ToGlm(Vec3::Cross(z, x)), ToGlm(z))));
}

float Quaternion::Angle(const Quaternion& a, const Quaternion& b) {
    Quaternion turn = a.Inverse() * b;
    // q and -q are the same rotation, so dropping the sign of w keeps the result within 180.
    return 2.0f * Atan2(Vec3{turn.x, turn.y, turn.z}.Length(), std::abs(turn.w)) * RadToDeg;
}

Quaternion Quaternion::Slerp(const Quaternion& a, const Quaternion& b, float t) {
    return FromGlm(glm::slerp(ToGlm(a), ToGlm(b), Clamp01(t))).Normalized();
}

Color32 Color::ToColor32() const {
    auto byte = [](float part) {
        // Not-a-number passes through Clamp01 but fails this comparison, so it becomes 0 and never
        // reaches the cast.
        return part > 0.0f ? static_cast<std::uint8_t>(std::nearbyint(Clamp01(part) * 255.0f))
                           : std::uint8_t{0};
    };
    return {byte(r), byte(g), byte(b), byte(a)};
}

Plane Plane::Through(const Vec3& point, const Vec3& normal) {
    Vec3 unit = normal.Normalized();
    return {unit, -Vec3::Dot(unit, point)};
}

bool Plane::Raycast(const Ray& ray, float& along) const {
    float approach = Vec3::Dot(ray.direction, normal);
    // Counted in lengths of `direction`. From (0, 10, 0) straight down to the plane y = 0 it is
    // -10 / -1 = 10. A ray that starts on the plane gets 0 and false.
    along = std::abs(approach) < 1e-6f ? 0.0f : -SignedDistance(ray.origin) / approach;
    return along > 0.0f;
}

Matrix4 Matrix4::operator*(const Matrix4& b) const {
    return FromGlm(glm::make_mat4(m.data()) * glm::make_mat4(b.m.data()));
}

Matrix4 Matrix4::TRS(const Vec3& position, const Quaternion& rotation, const Vec3& scale) {
    // The columns are the turned axes, each scaled, so a point is scaled first, then turned, then
    // moved.
    Vec3 x = rotation * Vec3::Right * scale.x;
    Vec3 y = rotation * Vec3::Up * scale.y;
    Vec3 z = rotation * Vec3::Forward * scale.z;
    return {{x.x, x.y, x.z, 0, y.x, y.y, y.z, 0, z.x, z.y, z.z, 0, position.x, position.y, position.z, 1}};
}

Matrix4 Matrix4::Inverse() const {
    glm::mat4 source = glm::make_mat4(m.data());
    return glm::determinant(source) == 0.0f ? FromGlm(glm::mat4(0.0f)) : FromGlm(glm::inverse(source));
}

Vec3 Matrix4::TransformPoint(const Vec3& p) const {
    return TransformDirection(p) + Vec3{m[12], m[13], m[14]};
}

Vec3 Matrix4::TransformDirection(const Vec3& d) const {
    // The bottom row is left out, so a projection needs the Vec4 product instead.
    return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
            m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Vec4 Matrix4::operator*(const Vec4& v) const {
    glm::vec4 result = glm::make_mat4(m.data()) * glm::vec4(v.x, v.y, v.z, v.w);
    return {result.x, result.y, result.z, result.w};
}

std::string ToText(Vec2 v) {
    return fmt::format("({:.1f}, {:.1f})", v.x, v.y);
}

std::string ToText(const Vec3& v) {
    return fmt::format("({:.1f}, {:.1f}, {:.1f})", v.x, v.y, v.z);
}

} // namespace Orvan
