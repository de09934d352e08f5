/*
 * Builds the tweens of single values, and the curve that a move can follow. Each function gives
 * Tween::Lead the object, a key for the value, a way to read it as stored, and a function that
 * runs at the beginning and returns the setter; Tween::Way makes that function from an end, a
 * start and a write. Tweens with the same key on one object compete for the same value, so all
 * movements go through TweenPlace with "place", and color and alpha share "color". CurvedPath
 * measures its length once, so that At can turn an even part of the way into an even movement.
 */
#include "ui/widgets/motion/TweenValues.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Slider.h"
#include "engine/ui/Text.h"
#include "ui/controls/GrayMgr.h"

namespace Orvan {
namespace {

// Runs in double, which holds whole numbers exactly up to 2^53, where float would lose them above
// 16777216. Each step is rounded to the nearest number: from 0 to 10, 2.6 gives 3. In the default
// rounding mode halves go to the even one, so 2.5 gives 2.
std::function<Tween::Setter()> WholeWay(std::function<std::int64_t()> from, std::int64_t end,
                                        std::function<void(std::int64_t)> set) {
    return Tween::Way(
        static_cast<double>(end), [from = std::move(from)] { return static_cast<double>(from()); },
        [set = std::move(set)](double value) { set(TruncToLong(std::nearbyint(value))); });
}

} // namespace

Tween* TweenPlace(Transform& place, float seconds, std::function<Tween::Setter()> begin) {
    const auto read = [&place] { // as it is stored: its parent may move and grow
        const Vec3 position = place.LocalPosition();
        // On a rect the anchored position is what counts, but it has no z, so that is taken from
        // the local position.
        return place.Rect() ? place.Rect()->anchoredPosition.ToVec3(position.z) : position;
    };
    return Tween::Lead(place, "place", seconds, read, std::move(begin));
}

// Start and end are in the scene, yet TweenPlace still watches the stored place, so a parent that
// moves is not taken for a change of this object.
Tween* TweenPosition(Transform& place, const Vec3& end, float seconds) {
    return TweenPlace(place, seconds,
                      Tween::Way(
                          end, [&place] { return place.Position(); },
                          [&place](const Vec3& position) { place.SetPosition(position); }));
}

Tween* TweenLocalPosition(Transform& place, const Vec3& end, float seconds) {
    return TweenPlace(place, seconds,
                      Tween::Way(
                          end, [&place] { return place.LocalPosition(); },
                          [&place](const Vec3& position) { place.SetLocalPosition(position); }));
}

// The rect is asked for anew at each step rather than kept as a pointer.
Tween* TweenAnchored(Transform& place, Vec2 end, float seconds) {
    return TweenPlace(place, seconds,
                      Tween::Way(
                          end, [&place] { return place.AddRect().anchoredPosition; },
                          [&place](Vec2 position) { place.AddRect().anchoredPosition = position; }));
}

Tween* TweenScale(Transform& place, const Vec3& end, float seconds) {
    const auto read = [&place] { return place.LocalScale(); };
    return Tween::Lead(place, "scale", seconds, read,
                       Tween::Way(end, read, [&place](const Vec3& scale) { place.SetLocalScale(scale); }));
}

// The start comes apart from the read value: one rotation can be written as different angles, so
// only the caller knows whether 0 or 360 is meant.
Tween* TweenAngles(Transform& place, std::function<Vec3()> from, const Vec3& end, float seconds) {
    return Tween::Lead(
        place, "rotation", seconds, [&place] { return place.LocalRotation(); },
        Tween::Way(end, std::move(from), [&place](const Vec3& angles) { place.SetLocalEuler(angles); }));
}

Tween* TweenColor(Graphic& graphic, const Color& end, float seconds) {
    const auto read = [&graphic] { return graphic.color; };
    return Tween::Lead(graphic, "color", seconds, read,
                       Tween::Way(end, read, [&graphic](const Color& color) { graphic.color = color; }));
}

// Reads the alpha alone, although it shares its key with TweenColor; what happens to red, green
// and blue does not show in the value.
Tween* TweenAlpha(Graphic& graphic, float seconds, std::function<Tween::Setter()> begin) {
    return Tween::Lead(
        graphic, "color", seconds, [&graphic] { return graphic.color.a; }, std::move(begin));
}

Tween* TweenSliderValue(Slider& slider, float end, float seconds) {
    const auto read = [&slider] { return slider.GetValue(); };
    return Tween::Lead(slider, "value", seconds, read,
                       Tween::Way(end, read, [&slider](float value) { slider.SetValue(value); }));
}

// Reading and writing both go through GrayText, so the watched text is the plain one that was
// written. The start number comes from the caller, as a formatted text such as "02:05" is no
// number.
Tween* TweenNumber(Text& text, std::function<std::int64_t()> from, std::int64_t end,
                   std::function<std::string(std::int64_t)> write, float seconds) {
    return Tween::Lead(
        text, "text", seconds, [&text] { return GrayText::Plain(text); },
        WholeWay(std::move(from), end, [&text, write = std::move(write)](std::int64_t value) {
            GrayText::SetPlain(text, write(value));
        }));
}

Tween* TweenFontSize(Text& text, int end, float seconds) {
    const auto read = [&text] { return text.fontSize; };
    return Tween::Lead(text, "fontSize", seconds, read, WholeWay(read, end, [&text](std::int64_t size) {
                           text.fontSize = static_cast<int>(size);
                       }));
}

namespace {

constexpr std::size_t kSteps = 10; // between two points

} // namespace

// Adds up straight lines between ten samples per stretch. For n points mLengths gets 10 * (n - 1)
// + 1 entries, 21 for three points, and entry k belongs to stretch k / 10 at k % 10 tenths. The
// lengths never fall, which the search in At relies on. One point gives the single entry 0.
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

// A Catmull-Rom curve: it passes through a at 0 and b at 1, and the neighbors bend it. At the
// ends, where a neighbor is missing, one is mirrored. With just the points 0 and 10 these are -10
// and 20, the square and cubic terms vanish, and what is left is 10 * t, a straight line. point +
// 1 must exist.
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
    // The first entry that is greater than the length, so the difference below is never zero, even
    // where equal points repeat an entry. A part below 0 stays on the first point, and one from 1
    // on stays on the last, when the path has a length. With entries 0, 1, ... 10 and part 0.25,
    // the length 2.5 finds entry 3; step is 2, within 0.5, and the curve is asked at 0.25.
    const auto next = std::upper_bound(mLengths.begin(), mLengths.end(), length);
    if (next == mLengths.begin()) return mPoints.front();
    if (next == mLengths.end()) return mPoints.back();
    const auto step = static_cast<std::size_t>(next - mLengths.begin()) - 1;
    const float within = (length - next[-1]) / (next[0] - next[-1]);
    return Between(step / kSteps, (static_cast<float>(step % kSteps) + within) / kSteps);
}

} // namespace Orvan
