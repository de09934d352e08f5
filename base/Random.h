#pragma once

#include <cstdint>
#include <random>

#include "base/Math.h"

namespace Orvan {

// Random numbers for what need not replay. The same seed gives the same numbers on every machine.
class Random {
public:
    explicit Random(std::uint64_t seed) : mEngine(seed) {}

    // The one of the main thread, seeded anew in each process; tests give it a seed.
    static Random& Global();
    // The same for what is only seen: a battle goes the same way whether somebody looks or not.
    static Random& Presentation();
    void Seed(std::uint64_t seed) { mEngine.seed(seed); }

    // 0..1, both ends included.
    float Value();
    // Both ends included.
    float Range(float min, float max);
    // `max` is excluded; `min` when both are equal.
    int Range(int min, int max);
    Vec3 OnUnitSphere();

private:
    std::mt19937_64 mEngine;
};

} // namespace Orvan
