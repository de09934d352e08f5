#pragma once

#include <string>
#include <vector>

#include "engine/scene/Tween.h"

// What tweens of texts, punches and shakes go through.
namespace Orvan {

// The first characters of a text; the tags among them are no characters, and are closed.
class GrowingText {
public:
    GrowingText(const std::string& text, bool hasTags);
    int Length() const { return mLength; }
    std::string First(int count) const;

private:
    std::u16string mUnits;
    bool mHasTags;
    int mLength = 0;
};

// Offsets that swing to and fro, and end at zero. Each swing is shorter than the one before.
using Swings = std::vector<Vec3>;
Swings Punch(const Vec3& strength, float seconds, int vibrato, float elasticity);
Swings Shake(const Vec3& strength, float seconds, int vibrato, float randomness); // degrees
// Where they are after a part of the way; each swing follows the ease.
Vec3 SwingAt(const Swings& swings, float part, Ease ease, const AnimationCurve& curve);

} // namespace Orvan
