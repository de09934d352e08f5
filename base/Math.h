#pragma once

#include <array>
#include <cmath>
#include <cstdint>
#include <string>

namespace Orvan {

// Space is left-handed: x right, y up, z forward. Angles are degrees unless a name says otherwise.
inline constexpr float Pi = 3.14159265358979f;
inline constexpr float DegToRad = Pi / 180.0f;
inline constexpr float RadToDeg = 180.0f / Pi;

// Clamps to 0..1; not-a-number passes through.
constexpr float Clamp01(float value) {
    return value < 0.0f ? 0.0f : value > 1.0f ? 1.0f : value;
}

constexpr float Lerp(float a, float b, float t) {
    return a + (b - a) * Clamp01(t);
}

// Angles in radians, the same to the last bit with every C library, as battles need them: what std::tan,
// std::acos and std::atan2 give for floats isn't.
float Tan(float angle);
float Acos(float cosine);
float Atan2(float y, float x);

struct Vec3;

struct Vec2 {
    float x = 0.0f;
    float y = 0.0f;

    static const Vec2 Zero, One;

    bool operator==(const Vec2&) const = default;
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator+(Vec2 v) const { return {x + v.x, y + v.y}; }
    constexpr Vec2 operator-(Vec2 v) const { return {x - v.x, y - v.y}; }
    constexpr Vec2 operator*(float s) const { return {x * s, y * s}; }
    constexpr Vec2 operator/(float s) const { return {x / s, y / s}; }
    constexpr Vec2& operator+=(Vec2 v) { return *this = *this + v; }
    constexpr Vec2& operator-=(Vec2 v) { return *this = *this - v; }
    constexpr Vec2& operator*=(float s) { return *this = *this * s; }
    constexpr float LengthSquared() const { return x * x + y * y; }
    float Length() const { return std::sqrt(LengthSquared()); }

    // Zero when the vector is not longer than 0.00001.
    Vec2 Normalized() const;
    constexpr Vec3 ToVec3(float z = 0.0f) const;
    static constexpr float Dot(Vec2 a, Vec2 b) { return a.x * b.x + a.y * b.y; }
    static constexpr Vec2 Scale(Vec2 a, Vec2 b) { return {a.x * b.x, a.y * b.y}; }
    static float Distance(Vec2 a, Vec2 b) { return (a - b).Length(); }
    static constexpr Vec2 Lerp(Vec2 a, Vec2 b, float t) { return a + (b - a) * Clamp01(t); }
    static Vec2 MoveTowards(Vec2 from, Vec2 to, float maxStep);
    // 0..180; 0 when either vector is zero.
    static float Angle(Vec2 a, Vec2 b);
};

struct Vec3 {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;

    static const Vec3 Zero, One, Up, Down, Left, Right, Forward, Back;

    bool operator==(const Vec3&) const = default;
    constexpr Vec3 operator-() const { return {-x, -y, -z}; }
    constexpr Vec3 operator+(const Vec3& v) const { return {x + v.x, y + v.y, z + v.z}; }
    constexpr Vec3 operator-(const Vec3& v) const { return {x - v.x, y - v.y, z - v.z}; }
    constexpr Vec3 operator*(float s) const { return {x * s, y * s, z * s}; }
    constexpr Vec3 operator/(float s) const { return {x / s, y / s, z / s}; }
    constexpr Vec3& operator+=(const Vec3& v) { return *this = *this + v; }
    constexpr Vec3& operator-=(const Vec3& v) { return *this = *this - v; }
    constexpr Vec3& operator*=(float s) { return *this = *this * s; }
    constexpr float LengthSquared() const { return x * x + y * y + z * z; }
    float Length() const { return std::sqrt(LengthSquared()); }

    // Zero when the vector is not longer than 0.00001.
    Vec3 Normalized() const;
    constexpr Vec2 ToVec2() const { return {x, y}; }
    static constexpr float Dot(const Vec3& a, const Vec3& b) { return a.x * b.x + a.y * b.y + a.z * b.z; }

    static constexpr Vec3 Cross(const Vec3& a, const Vec3& b) {
        return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
    }

    static constexpr Vec3 Scale(const Vec3& a, const Vec3& b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
    static float Distance(const Vec3& a, const Vec3& b) { return (a - b).Length(); }
    static constexpr Vec3 Lerp(const Vec3& a, const Vec3& b, float t) { return a + (b - a) * Clamp01(t); }

    // Turns the direction evenly and blends the length.
    static Vec3 Slerp(const Vec3& a, const Vec3& b, float t);
    static Vec3 MoveTowards(const Vec3& from, const Vec3& to, float maxStep);
    // 0..180; 0 when either vector is zero.
    static float Angle(const Vec3& a, const Vec3& b);
};

struct Vec4 {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;
    float w = 0.0f;

    bool operator==(const Vec4&) const = default;
    constexpr Vec4 operator+(const Vec4& v) const { return {x + v.x, y + v.y, z + v.z, w + v.w}; }
    constexpr Vec4 operator-(const Vec4& v) const { return {x - v.x, y - v.y, z - v.z, w - v.w}; }
    constexpr Vec4 operator*(float s) const { return {x * s, y * s, z * s, w * s}; }
    static constexpr Vec4 Lerp(const Vec4& a, const Vec4& b, float t) { return a + (b - a) * Clamp01(t); }
};

inline constexpr Vec2 Vec2::Zero{0, 0};
inline constexpr Vec2 Vec2::One{1, 1};
inline constexpr Vec3 Vec3::Zero{0, 0, 0};
inline constexpr Vec3 Vec3::One{1, 1, 1};
inline constexpr Vec3 Vec3::Up{0, 1, 0};
inline constexpr Vec3 Vec3::Down{0, -1, 0};
inline constexpr Vec3 Vec3::Left{-1, 0, 0};
inline constexpr Vec3 Vec3::Right{1, 0, 0};
inline constexpr Vec3 Vec3::Forward{0, 0, 1};
inline constexpr Vec3 Vec3::Back{0, 0, -1};

constexpr Vec3 Vec2::ToVec3(float z) const {
    return {x, y, z};
}

// A rotation. `a * b` turns by b first, then by a.
struct Quaternion {
    float x = 0.0f;
    float y = 0.0f;
    float z = 0.0f;
    float w = 1.0f;

    static const Quaternion Identity;

    bool operator==(const Quaternion&) const = default;
    Quaternion operator*(const Quaternion& q) const;
    Vec3 operator*(const Vec3& v) const;

    Quaternion Normalized() const;
    constexpr Quaternion Inverse() const { return {-x, -y, -z, w}; }

    // Each angle is in 0..360; at x = ±90 the whole turn is given as y and z is 0.
    Vec3 EulerAngles() const;

    // Turns about z, then x, then y.
    static Quaternion Euler(const Vec3& degrees);
    static Quaternion Euler(float x, float y, float z) { return Euler(Vec3{x, y, z}); }

    // Identity when the axis is zero.
    static Quaternion AngleAxis(float degrees, const Vec3& axis);
    // The shortest turn that takes one direction to the other.
    static Quaternion FromTo(const Vec3& from, const Vec3& to);
    // Takes +z to `forward` and +y as near to `up` as it can; identity when `forward` is zero.
    static Quaternion LookRotation(const Vec3& forward, const Vec3& up = Vec3::Up);

    static constexpr float Dot(const Quaternion& a, const Quaternion& b) {
        return a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
    }

    // 0..180.
    static float Angle(const Quaternion& a, const Quaternion& b);
    // Takes the short way round.
    static Quaternion Slerp(const Quaternion& a, const Quaternion& b, float t);
};

inline constexpr Quaternion Quaternion::Identity{0, 0, 0, 1};

// Four bytes a pixel, as images and vertices store it.
struct Color32 {
    std::uint8_t r = 0;
    std::uint8_t g = 0;
    std::uint8_t b = 0;
    std::uint8_t a = 255;

    bool operator==(const Color32&) const = default;
};

struct Color {
    float r = 0.0f;
    float g = 0.0f;
    float b = 0.0f;
    float a = 1.0f;

    static const Color White, Black, Red, Green, Blue, Yellow, Gray, Clear;

    bool operator==(const Color&) const = default;
    constexpr Color operator+(const Color& c) const { return {r + c.r, g + c.g, b + c.b, a + c.a}; }
    constexpr Color operator-(const Color& c) const { return {r - c.r, g - c.g, b - c.b, a - c.a}; }
    constexpr Color operator*(const Color& c) const { return {r * c.r, g * c.g, b * c.b, a * c.a}; }
    constexpr Color operator*(float s) const { return {r * s, g * s, b * s, a * s}; }
    Color32 ToColor32() const;
    static Color From(Color32 c) { return {c.r / 255.0f, c.g / 255.0f, c.b / 255.0f, c.a / 255.0f}; }
    static constexpr Color Lerp(const Color& a, const Color& b, float t) { return a + (b - a) * Clamp01(t); }
};

inline constexpr Color Color::White{1, 1, 1, 1};
inline constexpr Color Color::Black{0, 0, 0, 1};
inline constexpr Color Color::Red{1, 0, 0, 1};
inline constexpr Color Color::Green{0, 1, 0, 1};
inline constexpr Color Color::Blue{0, 0, 1, 1};
inline constexpr Color Color::Yellow{1, 0.92156863f, 0.015686275f, 1};
inline constexpr Color Color::Gray{0.5f, 0.5f, 0.5f, 1};
inline constexpr Color Color::Clear{0, 0, 0, 0};

// x, y is the corner with the smallest coordinates.
struct Rect {
    float x = 0.0f;
    float y = 0.0f;
    float width = 0.0f;
    float height = 0.0f;

    bool operator==(const Rect&) const = default;
    constexpr float XMax() const { return x + width; }
    constexpr float YMax() const { return y + height; }
    constexpr Vec2 Center() const { return {x + width * 0.5f, y + height * 0.5f}; }
    constexpr Vec2 Size() const { return {width, height}; }

    // The edges at the largest coordinates lie outside.
    constexpr bool Contains(Vec2 p) const { return p.x >= x && p.x < XMax() && p.y >= y && p.y < YMax(); }
};

struct Ray {
    Vec3 origin;
    Vec3 direction = Vec3::Forward;
    constexpr Vec3 GetPoint(float distance) const { return origin + direction * distance; }
};

// The points p with Dot(normal, p) + distance = 0.
struct Plane {
    Vec3 normal = Vec3::Up;
    float distance = 0.0f;

    static Plane Through(const Vec3& point, const Vec3& normal);
    constexpr float SignedDistance(const Vec3& point) const { return Vec3::Dot(normal, point) + distance; }
    constexpr bool IsPositiveSide(const Vec3& point) const { return SignedDistance(point) > 0.0f; }

    // Whether the plane is ahead of the ray. `along` is set in any case: negative when the plane lies
    // behind, 0 when the ray is parallel to it.
    bool Raycast(const Ray& ray, float& along) const;
};

// Columns one after the other; points are columns on the right side.
struct Matrix4 {
    std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

    bool operator==(const Matrix4&) const = default;

    constexpr float operator()(int row, int column) const {
        return m[static_cast<std::size_t>(column * 4 + row)];
    }

    constexpr float& operator()(int row, int column) { return m[static_cast<std::size_t>(column * 4 + row)]; }
    Matrix4 operator*(const Matrix4& b) const;

    static Matrix4 TRS(const Vec3& position, const Quaternion& rotation, const Vec3& scale);
    // All zero when the matrix has no inverse.
    Matrix4 Inverse() const;
    // Moves, turns and scales; does not divide by w.
    Vec3 TransformPoint(const Vec3& p) const;
    // Turns and scales only.
    Vec3 TransformDirection(const Vec3& d) const;
    Vec4 operator*(const Vec4& v) const;
};

// "(1.0, 2.5, 0.0)": one decimal place each.
std::string ToText(Vec2 v);
std::string ToText(const Vec3& v);

} // namespace Orvan
