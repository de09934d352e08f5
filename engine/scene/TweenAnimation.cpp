/*
 * Hands each playback call on to the tween that the component holds, and does nothing while there
 * is none.
 */
#include "engine/scene/TweenAnimation.h"

namespace Orvan {

ORVAN_DEFINE(TweenAnimation)

void TweenAnimation::Play() {
    if (tween) tween->Play();
}

void TweenAnimation::PlayForward() {
    if (tween) tween->PlayForward();
}

void TweenAnimation::PlayBackwards() {
    if (tween) tween->PlayBackwards();
}

void TweenAnimation::Pause() {
    if (tween) tween->Pause();
}

void TweenAnimation::TogglePause() {
    if (tween) tween->IsPlaying() ? tween->Pause() : tween->Play();
}

void TweenAnimation::Rewind() {
    if (tween) tween->Rewind();
}

void TweenAnimation::Restart(bool) {
    if (tween) tween->Restart();
}

void TweenAnimation::Complete() {
    if (tween) tween->Complete();
}

void TweenAnimation::Kill() {
    // The field is emptied before the kill, so whatever the kill sets off finds no tween here any
    // more.
    if (const Ref<Tween> ended = std::exchange(tween, nullptr)) ended->Kill();
}

bool TweenAnimation::TellEnd(const std::string& id, const std::function<void()>& call) {
    if (!tween || tween->id != id) return false;
    // This drops every listener of `onComplete`, also those that were added elsewhere.
    tween->onComplete.Clear();
    tween->onComplete += call;
    return true;
}

} // namespace Orvan
