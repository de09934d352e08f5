/*
 * Works out how much of a text to show and the swings of a punch or a shake. GrowingText counts
 * characters in its constructor and cuts in First, and both loops must skip tags alike for the
 * counts to agree. Punch and Shake make lists of turning points, which SwingAt walks through from
 * zero.
 */
#include "ui/widgets/motion/TweenShapes.h"

#include <algorithm>

#include "base/Random.h"
#include "base/Text.h"

namespace Orvan {

GrowingText::GrowingText(const std::string& text, bool hasTags) : mUnits(ToUtf16(text)), mHasTags(hasTags) {
    for (std::size_t i = 0; i < mUnits.size(); ++i) {
        const std::size_t end = mHasTags && mUnits[i] == '<' ? mUnits.find(u'>', i) : std::u16string::npos;
        if (end != std::u16string::npos) {
            i = end;
        } else {
            CharacterAt(mUnits, i);
            ++mLength;
        }
    }
}

std::string GrowingText::First(int count) const {
    std::vector<std::u16string> open; // names of tags
    std::size_t i = 0;
    for (; i < mUnits.size(); ++i) {
        const std::size_t end = mHasTags && mUnits[i] == '<' ? mUnits.find(u'>', i) : std::u16string::npos;
        if (end == std::u16string::npos) {
            // Stops only at the next character, so tags right after the last one shown still get
            // in: one character of "a<b>c</b>" gives "a<b></b>".
            if (count-- <= 0) break;
            CharacterAt(mUnits, i);
        } else {
            if (mUnits[i + 1] != '/') {
                // The name ends at the equals sign, so "<color=red>" is closed by "</color>".
                open.push_back(mUnits.substr(i + 1, mUnits.find_first_of(u"=>", i) - i - 1));
            } else if (!open.empty()) {
                open.pop_back();
            }
            i = end;
        }
    }
    std::u16string shown = mUnits.substr(0, i);
    for (; !open.empty(); open.pop_back())
        shown += u"</" + open.back() + u">";
    return ToUtf8(shown);
}

namespace {

int CountOf(float seconds, int vibrato) {
    // At least 2, since the last entry gets no swing of its own.
    return std::clamp(TruncToInt(static_cast<float>(vibrato) * seconds), 2, 10000);
}

Vec3 Clamped(const Vec3& offset, float length) {
    return offset.Length() > length ? offset.Normalized() * length : offset;
}

} // namespace

Swings Punch(const Vec3& strength, float seconds, int vibrato, float elasticity) {
    Swings swings(static_cast<std::size_t>(CountOf(seconds, vibrato)));
    const float length = strength.Length(), step = length / static_cast<float>(swings.size());
    for (std::size_t i = 0; i + 1 < swings.size(); ++i) {
        const float left = length - step * static_cast<float>(i);
        // With length 1, five entries and elasticity 0.5 the swings are 1, -0.4, 0.6 and -0.2.
        swings[i] = i % 2 == 0 ? Clamped(strength, left) : -Clamped(strength, left * Clamp01(elasticity));
    }
    return swings;
}

Swings Shake(const Vec3& strength, float seconds, int vibrato, float randomness) {
    Random& random = Random::Presentation();
    const auto stray = [&] { return random.Range(-std::abs(randomness), std::abs(randomness)); };
    Swings swings(static_cast<std::size_t>(CountOf(seconds, vibrato)));
    float angle = random.Range(0.0f, 360.0f);
    for (std::size_t i = 0; i + 1 < swings.size(); ++i) {
        if (i > 0) angle += 180 + stray(); // to the other side
        const float left = 1 - static_cast<float>(i) / static_cast<float>(swings.size());
        // The tilt about the up axis gives the flat direction some depth; strength then scales
        // each axis by itself.
        const Vec3 way = Quaternion::AngleAxis(stray(), Vec3::Up) *
                         Vec3{std::cos(angle * DegToRad), std::sin(angle * DegToRad), 0};
        swings[i] = Vec3::Scale(strength, way) * left;
    }
    return swings;
}

Vec3 SwingAt(const Swings& swings, float part, Ease ease, const AnimationCurve& curve) {
    const float place = Clamp01(part) * static_cast<float>(swings.size());
    // At part 1 the place equals the size, so the index is held at the last entry and within
    // becomes 1. The list must not be empty.
    const auto index = std::min(static_cast<std::size_t>(place), swings.size() - 1);
    const float within = place - static_cast<float>(index);
    const Vec3 from = index > 0 ? swings[index - 1] : Vec3::Zero;
    return from +
           (swings[index] - from) * (ease == Ease::Curve ? curve.Evaluate(within) : Eased(ease, within));
}

} // namespace Orvan
