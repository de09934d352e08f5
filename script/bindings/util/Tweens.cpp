#include "base/Random.h"
#include "engine/SceneObject.h"
#include "engine/scene/TweenAnimation.h"
#include "engine/ui/Slider.h"
#include "script/bindings/util/Arguments.h"

namespace Orvan::Script {
namespace {

using Object = SceneObject;

Tween* Calling(Tween* tween, const ScriptFunction& call) {
    if (call) tween->onComplete += [call] { call(); };
    return tween;
}

Tween* TweenDoMove(Object& go, Vec3 target, float duration) {
    Transform& place = go.GetTransform();
    return Tween::To(
        &go, duration, target, [&place] { return place.Position(); },
        [&place](Vec3 position) { place.SetPosition(position); });
}

Tween* TweenDoMoveLua(Object& go, float x, float y, float z, float duration, const ScriptFunction& call) {
    go.GetTransform().LookAt({x, y, z});
    return Calling(TweenDoMove(go, {x, y, z}, duration), call);
}

Tween* PlayMoveTween(Object& from, const Object& to, float duration, const ScriptFunction& callback) {
    return Calling(TweenDoMove(from, to.GetTransform().Position(), duration), callback);
}

Tween* PlayLocalMoveTween(Object& from, const Object& to, float duration, const ScriptFunction& callback) {
    Transform& place = from.GetTransform();
    Tween* tween = Tween::To(
        &from, duration, to.GetTransform().LocalPosition(), [&place] { return place.LocalPosition(); },
        [&place](Vec3 position) { place.SetLocalPosition(position); });
    return Calling(tween, callback);
}

Tween* PlaySliderTo(Slider& slider, float endValue, float duration, const ScriptFunction& callback) {
    Tween* tween = Tween::To(
        &slider, duration, endValue, [&slider] { return slider.GetValue(); },
        [&slider](float value) { slider.SetValue(value); });
    return Calling(tween, callback);
}

// The smooth curve through three points: `part` goes from 0 to 1.
Vec3 CurvePoint(Vec3 start, Vec3 middle, Vec3 end, float part) {
    const bool isFirst = part < 0.5f;
    const Vec3 a = isFirst ? start : middle, b = isFirst ? middle : end;
    const Vec3 before = isFirst ? start * 2 - middle : start, after = isFirst ? end : end * 2 - middle;
    const float t = part * 2 - (isFirst ? 0.0f : 1.0f);
    return (a * 2 + (b - before) * t + (before * 2 - a * 5 + b * 4 - after) * (t * t) +
            (a * 3 - before - b * 3 + after) * (t * t * t)) *
           0.5f;
}

// Swerves up or down by up to the offset.
Tween* PlayPathMoveTween(Object& go, Vec3 from, Vec3 to, float duration, float offset) {
    Transform& place = go.GetTransform();
    const Vec3 start{from.x, from.y, to.z};
    Vec3 middle = (start + to) * 0.5f;
    middle.y += Random::Global().Range(-offset, offset);
    place.SetPosition(start);
    return Tween::Create(&go, duration, [&place, start, middle, to]() -> Tween::Setter {
        return [&place, start, middle, to](float part) {
            place.SetPosition(CurvePoint(start, middle, to, part));
        };
    });
}

void KillTween(Maybe<Tween> tween) {
    if (tween && tween->IsPlaying()) tween->Kill();
}

void RestartTween(const Object& go) {
    for (TweenAnimation* animation : go.GetComponentsInChildren<TweenAnimation>())
        if (animation->IsAlive()) animation->Restart();
}

template <auto Action> void ForId(const std::string& id) {
    for (Tween* tween : Tween::Find(nullptr, id))
        if (tween->IsAlive()) Action(*tween);
}

const Binding kTweens("Orvan.UtilLua", [](const Module& util) {
    util.members<&TweenDoMove, &TweenDoMoveLua, &PlayMoveTween, &PlayLocalMoveTween, &PlaySliderTo,
                 &PlayPathMoveTween, &KillTween, &RestartTween>()
        .bind<&ForId<[](Tween& tween) { tween.Restart(); }>>("RestartTweenByID")
        .bind<&ForId<[](Tween& tween) { tween.Rewind(); }>>("RewindTweenByID")
        .bind<&ForId<[](Tween& tween) { tween.PlayBackwards(); }>>("Playback");
});

} // namespace
} // namespace Orvan::Script
