/*
 * Keeps keys sorted by time, no matter how they come in, and blends between the two around a
 * moment. The search in `Evaluate` and `AddKey` relies on that order, so each change of a key goes
 * through removal and insertion.
 */
#include "base/Curve.h"

#include <algorithm>
#include <cmath>
#include <string>
#include <utility>

#include "base/Error.h"

namespace Orvan {

AnimationCurve::AnimationCurve(std::vector<Keyframe> keys) : mKeys(std::move(keys)) {
    // Stable: keys given with the same time stay in their order.
    std::ranges::stable_sort(mKeys, {}, &Keyframe::time);
}

float AnimationCurve::Evaluate(float time) const {
    if (mKeys.empty()) return 0.0f;
    // Written with "not" so that a NaN time ends here as well, and not in the search.
    if (!(time > mKeys.front().time)) return mKeys.front().value;
    if (time >= mKeys.back().time) return mKeys.back().value;

    // The time is strictly between the ends here, so there is a key on both sides.
    auto right = std::ranges::upper_bound(mKeys, time, {}, &Keyframe::time);
    const Keyframe& a = *(right - 1);
    const Keyframe& b = *right;
    if (std::isinf(a.outTangent) || std::isinf(b.inTangent)) return a.value;

    float span = b.time - a.time;
    float t = (time - a.time) / span;
    float t2 = t * t;
    float t3 = t2 * t;
    // Cubic Hermite form. Tangents are slopes per unit of time, but t runs from 0 to 1, hence the
    // factor `span`. Keys (0, 0) and (2, 4) with flat tangents give 2 at time 1.
    return (2 * t3 - 3 * t2 + 1) * a.value + (t3 - 2 * t2 + t) * a.outTangent * span +
           (3 * t2 - 2 * t3) * b.value + (t3 - t2) * b.inTangent * span;
}

int AnimationCurve::AddKey(const Keyframe& key) {
    auto place = std::ranges::lower_bound(mKeys, key.time, {}, &Keyframe::time);
    if (place != mKeys.end() && place->time == key.time) return -1;
    place = mKeys.insert(place, key);
    return static_cast<int>(place - mKeys.begin());
}

void AnimationCurve::RemoveKey(int index) {
    Check(index);
    mKeys.erase(mKeys.begin() + index);
}

int AnimationCurve::MoveKey(int index, const Keyframe& key) {
    Check(index);
    float oldTime = mKeys[static_cast<std::size_t>(index)].time;
    // Taken out first, or a key that keeps its time would be in its own way.
    RemoveKey(index);
    int moved = AddKey(key);
    if (moved >= 0) return moved;
    // The other keys haven't changed, so the old time still fits at the old index.
    mKeys.insert(mKeys.begin() + index, {oldTime, key.value, key.inTangent, key.outTangent});
    return index;
}

void AnimationCurve::Check(int index) const {
    if (index < 0 || index >= Length()) throw IndexRange("curve has no key " + std::to_string(index));
}

} // namespace Orvan
