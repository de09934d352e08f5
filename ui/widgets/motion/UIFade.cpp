/*
 * Moves values on by the frame time, without tweens. Enabling or replaying sets a counter back,
 * OnFrameUpdate adds to it and writes the result, and once the counter reaches its end the updates
 * return early. The fields that Describe registers are the settings; the counters stay private.
 */
#include "ui/widgets/motion/UIFade.h"

#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE_AS(EasyAnimation, "EasyAnimation")
ORVAN_DEFINE_AS(FillImageAnimation, "FillImageAnimation")
ORVAN_DEFINE_AS(TriangleAnimation, "TriangleAnimation")
ORVAN_DEFINE_AS(UIFade, "UIFade")

void FillImageAnimation::Describe(TypeInfo& type) {
    type.Field("img", &FillImageAnimation::img)
        .Field("target", &FillImageAnimation::target)
        .Field("time", &FillImageAnimation::time);
}

// Fills from empty at each showing, whatever the image held before. A time of 0 makes the speed
// useless, but then OnFrameUpdate jumps to the target without it.
void FillImageAnimation::OnObjectEnabled() {
    ori = 0;
    speed = target / time;
}

// From 0.4 to 1 in 0.3 seconds the speed is 2 a second. An image at or above the target is set to
// it at once.
void FillImageAnimation::Play() {
    ori = img->GetFillAmount();
    speed = (target - ori) / time;
    if (ori < target) return;
    img->SetFillAmount(target);
    ori = img->GetFillAmount();
}

void FillImageAnimation::OnFrameUpdate() {
    if (ori >= target) return;
    ori = time > 0 ? ori + speed * EngineTime::DeltaTime() : target;
    img->SetFillAmount(ori);
}

void TriangleAnimation::Describe(TypeInfo& type) {
    type.Field("render", &TriangleAnimation::render)
        .Field("points", &TriangleAnimation::points)
        .Field("Speed", &TriangleAnimation::Speed);
}

void TriangleAnimation::Replay() {
    process = 0;
    render->points = points;
    // Puts the line in its first state before it is shown, or the full set of points would be
    // visible for a moment.
    OnFrameUpdate();
    render->SetEnabled(true);
}

void TriangleAnimation::OnFrameUpdate() {
    constexpr float kEnd = 4;
    if (process >= kEnd) return;
    process += EngineTime::DeltaTime() * Speed;
    std::vector<Vec3>& drawn = render->points;
    drawn.resize(points.size());
    for (std::size_t i = 1; i < points.size(); ++i) {
        const float part = process - static_cast<float>(i - 1);
        // At process 1.5, point 2 is halfway from points[1] to points[2]; point 3 has part -0.5
        // and lies on point 2, so the rest has no length. Point 0 stays as Replay set it.
        drawn[i] = part > 0 ? Vec3::Lerp(points[i - 1], points[i], part) : drawn[i - 1];
    }
}

void UIFade::Describe(TypeInfo& type) {
    type.Field("delay", &UIFade::delay)
        .Field("duration", &UIFade::duration)
        .Field("fromAlpha", &UIFade::fromAlpha)
        .Field("toAlpha", &UIFade::toAlpha);
}

void UIFade::OnObjectEnabled() {
    fadeTime = 0;
    fading = true;
}

// With a delay of 1 and a duration of 2, second 2 is half of the way. A duration of 0 jumps to
// toAlpha and avoids the division.
float UIFade::TagetAlpha() const {
    if (fadeTime < delay) return fromAlpha;
    return duration > 0 ? Lerp(fromAlpha, toAlpha, (fadeTime - delay) / duration) : toAlpha;
}

void UIFade::OnFrameUpdate() {
    if (!fading) return;
    fadeTime += EngineTime::DeltaTime();
    targetGraphic->color.a = TagetAlpha();
    // Checked after the alpha is written, so the frame that reaches the end still sets its value.
    fading = fadeTime < delay + duration;
}

} // namespace Orvan
