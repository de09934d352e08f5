#pragma once

#include <vector>

namespace Orvan {

struct Keyframe {
    float time = 0.0f;
    float value = 0.0f;
    float inTangent = 0.0f;
    float outTangent = 0.0f;

    bool operator==(const Keyframe&) const = default;
};

// A smooth curve through keys in order of time; a copy is independent.
class AnimationCurve {
public:
    AnimationCurve() = default;
    // Takes the keys in any order.
    explicit AnimationCurve(std::vector<Keyframe> keys);

    // The nearest end's value outside the keys, 0 without keys. An infinite tangent holds the value of
    // the key before until the next one.
    float Evaluate(float time) const;
    const std::vector<Keyframe>& Keys() const { return mKeys; }
    int Length() const { return static_cast<int>(mKeys.size()); }

    // The new key's index; -1 when a key stands at that time already.
    int AddKey(const Keyframe& key);
    // Both throw IndexRange. Moving gives the key's new index; it keeps its old time when the new one is
    // taken.
    void RemoveKey(int index);
    int MoveKey(int index, const Keyframe& key);

private:
    void Check(int index) const;

    std::vector<Keyframe> mKeys;
};

} // namespace Orvan
