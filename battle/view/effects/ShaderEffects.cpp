/*
 * Writes the components' values into materials every frame, so a value changed at run time shows
 * without a further call. The colour animation finds its material once, at creation, while
 * ShaderRange and the mask look theirs up each frame and so follow a replaced one. The blur uses
 * the material that it was given. Without a material they do nothing.
 */
#include "battle/view/effects/ShaderEffects.h"

#include "base/Random.h"
#include "engine/EngineTime.h"
#include "engine/ui/Graphic.h"

namespace Orvan {

ORVAN_DEFINE(ShaderColorAnimation)
ORVAN_DEFINE(ShaderRange)
ORVAN_DEFINE(OffsetMaskShaderAnimation)
ORVAN_DEFINE(GaussianBlur)

namespace {

Material* MaterialOf(const Component& component) {
    auto* renderer = component.GetComponent<Renderer>();
    return renderer ? renderer->GetMaterial() : nullptr;
}

} // namespace

void ShaderColorAnimation::Describe(TypeInfo& type) {
    type.Field("Start", &ShaderColorAnimation::Start)
        .Field("End", &ShaderColorAnimation::End)
        .Field("Times", &ShaderColorAnimation::Times);
}

void ShaderColorAnimation::OnObjectCreated() {
    mMat = MaterialOf(*this);
}

void ShaderColorAnimation::Begin() {
    mIsLeft = true;
    mCurrentTime = 0;
    // A new time is drawn for each round trip. If Times is empty, the check in the frame update
    // stops before the index is used.
    mCurrentIndex = static_cast<std::size_t>(Random::Presentation().Range(0, static_cast<int>(Times.size())));
}

void ShaderColorAnimation::OnFrameUpdate() {
    if (!mMat || mCurrentIndex >= Times.size()) return;
    mCurrentTime += EngineTime::DeltaTime();
    // The way back uses the same time as the way out: 0.5 makes a round of about one second. What
    // a frame overshoots is dropped.
    if (mCurrentTime >= Times[mCurrentIndex]) {
        if (mIsLeft) {
            mIsLeft = false;
            mCurrentTime = 0;
        } else {
            Begin();
        }
    }
    // Begin may just have chosen another index, so the time is read anew. A time of 0 counts as
    // arrived, which avoids dividing by it.
    const float part = Times[mCurrentIndex] > 0 ? mCurrentTime / Times[mCurrentIndex] : 1;
    Current = mIsLeft ? Color::Lerp(Start, End, part) : Color::Lerp(End, Start, part);
    mMat->Set(name, Current);
}

void ShaderRange::OnFrameUpdate() {
    if (Material* material = MaterialOf(*this)) material->Set(name, Range);
}

void OffsetMaskShaderAnimation::Describe(TypeInfo& type) {
    type.Field("Size", &OffsetMaskShaderAnimation::Size).Field("Offset", &OffsetMaskShaderAnimation::Offset);
}

void OffsetMaskShaderAnimation::OnFrameUpdate() {
    const auto* graphic = GetComponent<Graphic>();
    Material* material = graphic ? graphic->GetMaterial() : nullptr;
    if (!material) return;
    material->Set("_Offset", Offset);
    material->Set("_Size", Size);
}

void GaussianBlur::Describe(TypeInfo& type) {
    type.Field("gaussianBlurMaterial", &GaussianBlur::gaussianBlurMaterial)
        .Field("scale", &GaussianBlur::scale)
        .Field("Rtex", &GaussianBlur::Rtex);
}

void GaussianBlur::OnLateFrameUpdate() {
    if (!gaussianBlurMaterial) return;
    gaussianBlurMaterial->SetMainTexture(Rtex.get());
    gaussianBlurMaterial->Set("scale", scale);
    gaussianBlurMaterial->Set("_EdgeOnly", 1.0f);
}

} // namespace Orvan
