#pragma once

#include "engine/SceneObject.h"
#include "engine/scene/Tween.h"

namespace Orvan {

class Graphic;
class Slider;
class Text;

// Tweens of what objects hold. The start value is read when the tween begins. Each value has one at a time:
// the last one that began, until something else sets the value.
Tween* TweenPosition(Transform& place, const Vec3& end, float seconds); // in the scene
Tween* TweenLocalPosition(Transform& place, const Vec3& end, float seconds);
Tween* TweenAnchored(Transform& place, Vec2 end, float seconds);
Tween* TweenPlace(Transform& place, float seconds, std::function<Tween::Setter()> begin); // any movement
Tween* TweenScale(Transform& place, const Vec3& end, float seconds);
// Each angle as a plain number: 360 to 0 is a turn.
Tween* TweenAngles(Transform& place, std::function<Vec3()> from, const Vec3& end, float seconds);
Tween* TweenColor(Graphic& graphic, const Color& end, float seconds);
Tween* TweenAlpha(Graphic& graphic, float seconds, std::function<Tween::Setter()> begin);
Tween* TweenSliderValue(Slider& slider, float end, float seconds);

// Whole numbers, the nearest ones.
Tween* TweenNumber(Text& text, std::function<std::int64_t()> from, std::int64_t end,
                   std::function<std::string(std::int64_t)> write, float seconds);
Tween* TweenFontSize(Text& text, int end, float seconds);

// A smooth line through points, for even movements.
class CurvedPath {
public:
    explicit CurvedPath(std::vector<Vec3> points); // one at least
    Vec3 At(float part) const;                     // of its length

private:
    Vec3 Between(std::size_t point, float part) const; // that one and the next

    std::vector<Vec3> mPoints;
    std::vector<float> mLengths; // from the start to each tenth between two points
};

} // namespace Orvan
