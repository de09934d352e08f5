#include "ui/widgets/motion/TweenValues.h"

#include <algorithm>

namespace Orvan {

Tween* TweenInt(EngineObject& target, std::function<int()> from, int end, std::function<void(int)> show,
                float seconds) {
    return Tween::To(
        &target, seconds, static_cast<double>(end),
        [from = std::move(from)] { return static_cast<double>(from()); },
        [show = std::move(show)](double value) { show(RoundEvenToInt(value)); });
}

namespace {

constexpr std::size_t kSteps = 10; // between two points

} // namespace

CurvedPath::CurvedPath(std::vector<Vec3> points) : mPoints(std::move(points)), mLengths{0} {
    if (mPoints.empty()) throw IndexRange("a path without points");
    Vec3 last = mPoints.front();
    for (std::size_t i = 0; i + 1 < mPoints.size(); ++i) {
        for (std::size_t step = 1; step <= kSteps; ++step) {
            const Vec3 next = Between(i, static_cast<float>(step) / kSteps);
            mLengths.push_back(mLengths.back() + Vec3::Distance(last, next));
            last = next;
        }
    }
}

Vec3 CurvedPath::Between(std::size_t point, float t) const {
    const Vec3 a = mPoints[point], b = mPoints[point + 1];
    const Vec3 before = point > 0 ? mPoints[point - 1] : a * 2 - b;
    const Vec3 after = point + 2 < mPoints.size() ? mPoints[point + 2] : b * 2 - a;
    return (a * 2 + (b - before) * t + (before * 2 - a * 5 + b * 4 - after) * (t * t) +
            (a * 3 - before - b * 3 + after) * (t * t * t)) *
           0.5f;
}

Vec3 CurvedPath::At(float part) const {
    const float length = part * mLengths.back();
    const auto next = std::upper_bound(mLengths.begin(), mLengths.end(), length);
    if (next == mLengths.begin()) return mPoints.front();
    if (next == mLengths.end()) return mPoints.back();
    const auto step = static_cast<std::size_t>(next - mLengths.begin()) - 1;
    const float within = (length - next[-1]) / (next[0] - next[-1]);
    return Between(step / kSteps, (static_cast<float>(step % kSteps) + within) / kSteps);
}

} // namespace Orvan
