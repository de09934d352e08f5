/*
 * Plays and measures animations for scripts, on two kinds of component: Animator, which plays
 * named states, and Animation, which plays named clips. Some calls look at the object alone,
 * others search its children too. They also differ in what happens when the component is missing:
 * some return quietly, some give -1, and those that use Need raise a script error. Check which one
 * a call does before swapping it for another.
 */
#include "core/SEntity.h"
#include "core/Timer.h"
#include "core/log/Logger.h"
#include "engine/SceneObject.h"
#include "engine/scene/Animation.h"
#include "engine/scene/Animator.h"
#include "script/bindings/util/Arguments.h"

namespace Orvan::Script {
namespace {

using Str = const std::string&;

// Also on hidden objects.
template <class T> T* InChild(const SceneObject& go) {
    return go.GetComponentInChildren<T>(true);
}

// Seconds, or -1 when there is no such clip.
float LengthOf(const ClipPlayer& player, Str clip) {
    return player.HasClip(clip) ? player.Length(clip) : -1;
}

void Play(Animator& animator, Str state, int layer = 0, float part = 0) {
    // A disabled animator is switched on before it is asked to play.
    animator.SetEnabled(true);
    animator.Play(state, layer, part);
}

void PlayAnimator(Maybe<SceneObject> go, Str state) {
    if (auto* animator = go ? go->GetComponent<Animator>() : nullptr) Play(*animator, state);
}

void PlayAnimatorInFixedTime(Maybe<SceneObject> go, Str state, int layer, float startTime) {
    auto* animator = go ? go->GetComponent<Animator>() : nullptr;
    if (!animator) return;
    // The start is given in seconds, but Play wants a part of the whole: 0.5 seconds into a clip
    // of 2 seconds is 0.25. An unknown clip has length -1, and it starts from 0 like an empty one,
    // which also avoids dividing by zero.
    const float length = LengthOf(*animator, state);
    Play(*animator, state, layer, length > 0 ? startTime / length : 0);
}

void PlayAnimatorInChild(const SceneObject& go, Str state) {
    Play(Need(InChild<Animator>(go)), state);
}

// On a hidden object a frame later, when it may have been shown.
void PlayAnimatorInChildByProcess(const SceneObject& go, Str state, float process) {
    auto* animator = InChild<Animator>(go);
    if (!animator) return;
    animator->SetEnabled(true);
    if (animator->GetSceneObject().ActiveInHierarchy()) return animator->Play(state, 0, process);
    // The call outlives this function, so state and process are copied into it, and the animator
    // is held by a Ref that is tested before use in case it is gone by then.
    Gamer::Get<CompTimer>()->RunFrame(1, [kept = Ref(animator), state, process](const Value&) {
        if (kept) kept->Play(state, 0, process);
    });
}

void SetAnimatorSpeed(Maybe<SceneObject> go, float speed) {
    if (!go) return Logger::LogError("SetAnimatorSpeed go is null");
    // A null object is just logged, but an object without an Animator raises an error.
    Need(InChild<Animator>(*go.object)).SetSpeed(speed);
}

void SetAnimatorProcess(const SceneObject& go, float p) {
    // Restarts the state the animator is already in, at point p of layer 0.
    if (auto* animator = go.GetComponent<Animator>()) animator->Play(std::string(animator->State()), 0, p);
}

void PlayAnim(Animation& animation, Str name) {
    animation.Play(name);
}

void PlayAnimWithGO(const SceneObject& go, Str name) {
    Need(go.GetComponent<Animation>()).Play(name);
}

// Clips don't mix here: what fades in is there at once.
void PlayAnimationInChildByProcess(const SceneObject& go, Str name, float) {
    auto& animation = Need(InChild<Animation>(go));
    animation.SetEnabled(true);
    animation.Play(name);
}

// The name is taken by value because the routine goes on after its caller has returned, when a
// reference could be dangling.
Routine PlayNext(Animation& animation, std::string name) {
    // If nothing is playing, the loop is skipped and the clip starts without waiting a frame.
    while (animation.IsPlaying())
        co_await NextFrame();
    animation.Play(name);
}

void CrossFadeQueuedAnimationInChildByProcess(const SceneObject& go, Str name, float) {
    auto& animation = Need(InChild<Animation>(go));
    animation.SetEnabled(true);
    animation.StartRoutine(PlayNext(animation, name));
}

float GetAnimLength(const SceneObject& go, Str name) {
    const auto* animator = InChild<Animator>(go);
    // An Animator that lacks the clip does not end the search; the Animation is asked next.
    if (animator && animator->HasClip(name)) return animator->Length(name);
    const auto* animation = InChild<Animation>(go);
    return animation ? LengthOf(*animation, name) : -1;
}

float PlayAnimLua(const SceneObject& go, Str name) {
    // Here an Animator settles the matter: if it lacks the clip the result is -1, and the
    // Animation is not tried, unlike in GetAnimLength.
    if (auto* animator = InChild<Animator>(go)) {
        animator->Play(name);
        return LengthOf(*animator, name);
    }
    auto* animation = InChild<Animation>(go);
    if (!animation) return -1;
    animation->Play(name);
    return LengthOf(*animation, name);
}

const Binding kAnimations("Orvan.UtilLua", [](const Module& util) {
    util.members<&PlayAnimator, &PlayAnimatorInFixedTime, &PlayAnimatorInChild, &PlayAnimatorInChildByProcess,
                 &SetAnimatorSpeed, &SetAnimatorProcess, &PlayAnim, &PlayAnimWithGO,
                 &PlayAnimationInChildByProcess, &CrossFadeQueuedAnimationInChildByProcess, &GetAnimLength,
                 &PlayAnimLua>()
        .bind<[](const SceneObject& go) { return go.GetComponent<Animation>(); }>("GetAnimComp");
});

} // namespace
} // namespace Orvan::Script
