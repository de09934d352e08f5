#pragma once

#include "engine/SceneObject.h"
#include "engine/scene/Tween.h"

// Tweens of what objects hold. The start value is read when the tween begins.
namespace Orvan {

template <class C, class G, class S>
Tween* TweenProperty(C& owner, G (C::*get)() const, void (C::*set)(S), const std::decay_t<S>& end,
                     float seconds) {
    return Tween::To(
        &owner, seconds, end, [&owner, get] { return (owner.*get)(); },
        [&owner, set](const std::decay_t<S>& value) { (owner.*set)(value); });
}

template <class C, class T>
Tween* TweenField(C& owner, T C::*field, const std::type_identity_t<T>& end, float seconds) {
    return Tween::To(
        &owner, seconds, end, [&owner, field] { return owner.*field; },
        [&owner, field](const T& value) { owner.*field = value; });
}

// Whole numbers, the nearest ones.
Tween* TweenInt(EngineObject& target, std::function<int()> from, int end, std::function<void(int)> show,
                float seconds);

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
