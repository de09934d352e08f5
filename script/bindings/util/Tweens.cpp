/*
 * Starts tweens on objects and sliders for scripts, and kills, restarts, rewinds or reverses
 * existing ones. The functions that start a tween return it, so a script can keep it and hand it
 * to KillTween later; most also pass it through Calling, which hooks up the script's function for
 * the end. Other tweens are reached by their id, or through the animation components below an
 * object.
 */
#include "base/Random.h"
#include "engine/SceneObject.h"
#include "engine/scene/TweenAnimation.h"
#include "engine/ui/Slider.h"
#include "script/bindings/util/Arguments.h"
#include "ui/widgets/motion/TweenValues.h"

namespace Orvan::Script {
namespace {

// Adds to onComplete instead of replacing it, so handlers already there still run. An empty
// function adds nothing, and the tween comes back either way so that calls can be nested.
Tween* Calling(Tween* tween, const ScriptFunction& call) {
    if (call) tween->onComplete += [call] { call(); };
    return tween;
}

Tween* TweenDoMove(SceneObject& go, Vec3 target, float duration) {
    Tween* tween = TweenPosition(go.GetTransform(), target, duration);
    tween->target = &go;
    return tween;
}

Tween* TweenDoMoveLua(SceneObject& go, float x, float y, float z, float duration,
                      const ScriptFunction& call) {
    go.GetTransform().LookAt({x, y, z});
    return Calling(TweenDoMove(go, {x, y, z}, duration), call);
}

Tween* PlayMoveTween(SceneObject& from, const SceneObject& to, float duration,
                     const ScriptFunction& callback) {
    // The goal is read once, now: if the other object moves later, the tween still ends at its old
    // place.
    return Calling(TweenDoMove(from, to.GetTransform().Position(), duration), callback);
}

Tween* PlayLocalMoveTween(SceneObject& from, const SceneObject& to, float duration,
                          const ScriptFunction& callback) {
    // Both positions are local, each to its own parent, so the two objects meet only if their
    // parents agree.
    Tween* tween = TweenLocalPosition(from.GetTransform(), to.GetTransform().LocalPosition(), duration);
    tween->target = &from;
    return Calling(tween, callback);
}

Tween* PlaySliderTo(Slider& slider, float endValue, float duration, const ScriptFunction& callback) {
    return Calling(TweenSliderValue(slider, endValue, duration), callback);
}

// Swerves up or down by up to the offset.
Tween* PlayPathMoveTween(SceneObject& go, Vec3 from, Vec3 to, float duration, float offset) {
    Transform& place = go.GetTransform();
    // Takes its depth from the goal, which keeps the whole path at one z: from (0, 0, 5) to (10,
    // 0, 2) starts at (0, 0, 2), and with an offset of 3 the middle is (5, y, 2) with y from -3 to
    // 3.
    const Vec3 start{from.x, from.y, to.z};
    Vec3 middle = (start + to) * 0.5f;
    middle.y += Random::Global().Range(-offset, offset);
    place.SetPosition(start);
    const auto show = [&place, path = CurvedPath({start, middle, to})](float part) {
        place.SetPosition(path.At(part));
    };
    // The setter holds a finished path, so the random swerve is drawn once for the tween.
    Tween* tween = TweenPlace(place, duration, [show]() -> Tween::Setter { return show; });
    tween->target = &go;
    return tween;
}

void KillTween(Maybe<Tween> tween) {
    if (tween && tween->IsPlaying()) tween->Kill();
}

void RestartTween(const SceneObject& go) {
    for (TweenAnimation* animation : go.GetComponentsInChildren<TweenAnimation>())
        if (animation->IsAlive()) animation->Restart();
}

template <auto Action> void ForId(const std::string& id) {
    // Aliveness is tested right before each action, since acting on one tween may end another in
    // the list.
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
