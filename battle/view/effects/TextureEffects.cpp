/*
 * Moves the visible part of a texture by changing its scale and offset in a material, or the
 * rectangle of a raw image. UvAnimator derives its cell from the game clock, while UvFlow and
 * RawImageUVAnimation add a step each frame and jump to the other end at a limit. FlowLight writes
 * only what differs from the values it applied last.
 */
#include "battle/view/effects/TextureEffects.h"

#include "engine/EngineTime.h"
#include "engine/assets/TexturePlace.h"

namespace Orvan {

ORVAN_DEFINE(UvAnimator)
ORVAN_DEFINE(UvFlow)
ORVAN_DEFINE(FlowLight)
ORVAN_DEFINE(RawImageUVAnimation)

void UvAnimator::Describe(TypeInfo& type) {
    type.Field("tileX", &UvAnimator::tileX)
        .Field("tileY", &UvAnimator::tileY)
        .Field("fps", &UvAnimator::fps)
        .Field("delayTime", &UvAnimator::delayTime)
        .Field("isLoop", &UvAnimator::isLoop)
        .Field("playTimes", &UvAnimator::playTimes)
        .Field("isPlay", &UvAnimator::isPlay)
        .Method("DelayFunc", &UvAnimator::DelayFunc);
}

void UvAnimator::OnObjectStart() {
    if (delayTime <= 0) return;
    GetSceneObject().SetActive(false);
    // The method is passed by name, the one that Describe registers; the two must stay the same.
    CallLater("DelayFunc", delayTime);
}

void UvAnimator::OnFrameUpdate() {
    const int columns = static_cast<int>(tileX), count = static_cast<int>(tileX * tileY);
    Material* material = mRender ? mRender->GetMaterial() : nullptr;
    // While isLoop is set, clearing isPlay has no effect, as it is set again each frame.
    if (isLoop) isPlay = true;
    if (!isPlay || !material || columns <= 0 || count <= 0) return;
    const int tick = static_cast<int>(EngineTime::Time() * static_cast<double>(fps));
    // Makes the first cell 0 whatever the clock says. At 10 fps and a start at 7.35 seconds the
    // tick is 73 and the offset -73; at 7.55 seconds the tick is 75, so cell 2 shows.
    if (!_offsetIndex) _offsetIndex = -tick;
    const int cell = (tick + *_offsetIndex) % count;
    // Offsets count from the bottom but cells from the top. With 4 by 2 tiles, cell 5 is in column
    // 1 of the lower row: 2 - 1 - 1 = 0, so the offset is 0.25 and 0.
    const int row = static_cast<int>(tileY) - cell / columns - 1;
    TexturePlace{{1 / tileX, 1 / tileY},
                 {static_cast<float>(cell % columns) / tileX, static_cast<float>(row) / tileY}}
        .ApplyTo(*material);
    if (!isLoop && cell == count - 1 && ++_playCount == playTimes) isPlay = false;
}

void UvFlow::Describe(TypeInfo& type) {
    type.Field("xSpeed", &UvFlow::xSpeed).Field("ySpeed", &UvFlow::ySpeed).Field("End", &UvFlow::End);
}

void UvFlow::InitMono() {
    auto* renderer = GetComponent<Renderer>();
    mMat = renderer ? renderer->GetMaterial() : nullptr;
    if (mMat) Start = mUV = TexturePlace::Of(*mMat).offset;
}

void UvFlow::OnFrameUpdate() {
    constexpr float kStep = 0.02f; // seconds, whatever the frame took
    if (!mMat) return;
    const auto move = [](float& place, float way, float start, float end) {
        place += way;
        // Between 0 and 1, a place of 1.01 becomes 0 and one of -0.01 becomes 1; the excess is not
        // carried over.
        place = place > end ? start : place < start ? end : place;
    };
    move(mUV.x, xSpeed * kStep, Start.x, End.x);
    move(mUV.y, ySpeed * kStep, Start.y, End.y);
    // Only the offset moves; the scale is read back from the material and kept.
    TexturePlace{TexturePlace::Of(*mMat).scale, mUV}.ApplyTo(*mMat);
}

void FlowLight::Describe(TypeInfo& type) {
    type.Field("target", &FlowLight::target)
        .Field("spr", &FlowLight::spr)
        .Field("mat", &FlowLight::mat)
        .Field("tiling", &FlowLight::tiling)
        .Field("offset", &FlowLight::offset)
        .Field("power", &FlowLight::power);
}

void FlowLight::OnObjectStart() {
    if (!target) target = GetComponent<Image>();
    if (!target || !mat) return;
    // The image gets its own copy, so the changes below and in the frame update do not reach
    // others that use `mat`.
    Material* own = Material::Copy(*mat);
    own->Set("_SpeedX", 0.0f);
    target->SetMaterial(own);
    target->sprite = spr;
}

void FlowLight::OnFrameUpdate() {
    Material* material = target ? target->OwnMaterial().get() : nullptr;
    if (!material) return;
    // The last values start at zero, so the default tiling and power differ from them and are
    // written in the first frame that has a material.
    if (tiling != lastTiling || offset != lastOffset)
        TexturePlace{tiling, offset}.ApplyTo(*material, "_FlowlightTex");
    if (power != lastPower) material->Set("_Power", power);
    lastTiling = tiling;
    lastOffset = offset;
    lastPower = power;
}

void RawImageUVAnimation::Describe(TypeInfo& type) {
    type.Field("rawImg", &RawImageUVAnimation::rawImg)
        .Field("xySpeed", &RawImageUVAnimation::xySpeed)
        .Field("xyMin", &RawImageUVAnimation::xyMin)
        .Field("xyMax", &RawImageUVAnimation::xyMax);
}

void RawImageUVAnimation::OnObjectCreated() {
    if (!rawImg) rawImg = GetComponent<RawImage>();
}

void RawImageUVAnimation::OnFrameUpdate() {
    if (!rawImg) return;
    const auto move = [](float& place, float speed, float min, float max) {
        place += speed * EngineTime::DeltaTime();
        // Only the limit that lies in the direction of movement is tested, so a place that starts
        // beyond the other one moves in without a jump. From -1 to 1 at a speed of 1, a pass takes
        // two seconds.
        if (speed > 0 && place > max) place = min;
        if (speed < 0 && place < min) place = max;
    };
    move(rawImg->uvRect.x, xySpeed.x, xyMin.x, xyMax.x);
    move(rawImg->uvRect.y, xySpeed.y, xyMin.y, xyMax.y);
}

} // namespace Orvan
