/*
 * Keeps an animation, used as a camera track, in step with a scroll view. A scroll event reads the
 * view's position, shows that part of the animation and shifts RootTs; a call of SetProcessByTime
 * can go the other way and move the view, at once or over some seconds.
 */
#include "battle/view/camera/SchoolCamProcess.h"

#include "engine/scene/Tween.h"

namespace Orvan {

ORVAN_DEFINE(SchoolCamProcess)

namespace {

const std::string kAnimation = "CamProcess";

} // namespace

void SchoolCamProcess::Describe(TypeInfo& type) {
    type.Field("RootTs", &SchoolCamProcess::RootTs)
        .Field("RootAnimator", &SchoolCamProcess::RootAnimator)
        .Field("SCV", &SchoolCamProcess::SCV)
        .Field("Process", &SchoolCamProcess::Process)
        .Field("MIN_POS_X", &SchoolCamProcess::MIN_POS_X)
        .Field("MAX_POS_X", &SchoolCamProcess::MAX_POS_X)
        .Field("IsNeedSetSCV", &SchoolCamProcess::IsNeedSetSCV);
}

void SchoolCamProcess::OnObjectCreated() {
    sInstance = this;
    _animator = RootAnimator->GetComponent<Animator>();
    // Needs the animator from above, and comes before OnScroll is added, so this first setting of
    // the view does not call it.
    SetProcessByTime(Process, 0, true);
    SCV->onValueChanged += {this, &SchoolCamProcess::OnScroll};
}

void SchoolCamProcess::SetProcessByTime(float process, float time, bool isNeedSetSCV) {
    // A timed call leaves Process alone, so the Play at the end shows the part reached before.
    if (time == 0) {
        _animator->Play(kAnimation, 0, process);
        Process = process;
    }
    if (isNeedSetSCV && time > 0) {
        ScrollRectEx* scroll = &*SCV;
        Tween::To(
            scroll, time, process, [scroll] { return scroll->GetNormalizedPosition(Axis::Horizontal); },
            [scroll](float to) { scroll->SetNormalizedPosition(to, Axis::Horizontal); });
    } else if (isNeedSetSCV) {
        SCV->SetNormalizedPosition(process, Axis::Horizontal);
    }
    _animator->Play(kAnimation, 0, Process);
}

void SchoolCamProcess::SetProgressBySCV() {
    if (!IsNeedSetSCV) return;
    const float seen = SCV->GetNormalizedPosition(Axis::Horizontal);
    // The false keeps a scroll event from writing back to the view it came from. The animation
    // stays off its very ends, while x below uses the full range: 0.25 of 0 to 1136 is 284.
    SetProcessByTime(std::min(std::max(seen, 0.01f), 0.99f), 0, false);
    Vec3 place = RootTs->LocalPosition();
    place.x = Lerp(MIN_POS_X, MAX_POS_X, seen);
    RootTs->SetLocalPosition(place);
}

} // namespace Orvan
