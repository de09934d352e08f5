/*
 * Draws numbers from a 64-bit Mersenne Twister; both shared generators are seeded from the system
 * on first use.
 */
#include "base/Random.h"

namespace Orvan {

Random& Random::Presentation() {
    static Random random(std::random_device{}());
    return random;
}

Random& Random::Global() {
    static Random random{std::random_device{}()};
    return random;
}

float Random::Value() {
    // The top 24 bits, divided by their largest value 2^24 - 1, so that 1 can come up.
    return static_cast<float>(mEngine() >> 40) / 16777215.0f;
}

float Random::Range(float min, float max) {
    float t = Value();
    return min * (1.0f - t) + max * t;
}

int Random::Range(int min, int max) {
    if (min == max) return min;
    std::int64_t span = std::int64_t{max} - min;
    auto size = static_cast<std::uint64_t>(span < 0 ? -span : span);
    // Scales 32 random bits without a division: for 0 to 10, the bits 0x80000000 give 5.
    auto offset = static_cast<std::int64_t>(((mEngine() >> 32) * size) >> 32);
    return static_cast<int>(span < 0 ? min - offset : min + offset);
}

Vec3 Random::OnUnitSphere() {
    float z = Range(-1.0f, 1.0f);
    float angle = Range(0.0f, 2.0f * Pi);
    float radius = std::sqrt(1.0f - z * z);
    return {radius * std::cos(angle), radius * std::sin(angle), z};
}

} // namespace Orvan
