#pragma once

#include "engine/assets/Texture.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

// These stand on effect templates and change settings of materials. `name` is the setting.

// Takes a colour to another one and back, each time as long as one of the times says.
class ShaderColorAnimation : public Behaviour {
    ORVAN_TYPE(ShaderColorAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    ShaderColorAnimation() { name = "_TintColor"; }

    Color Start, End;
    std::vector<float> Times; // seconds
    Color Current;            // shown last

private:
    void OnObjectCreated() override;
    void OnObjectEnabled() override { Begin(); }
    void OnFrameUpdate() override;
    void Begin();

    Ref<Material> mMat;
    float mCurrentTime = 0;
    std::size_t mCurrentIndex = 0; // of the time
    bool mIsLeft = true;           // on the way to `End`
};

// Keeps a number.
class ShaderRange : public Behaviour {
    ORVAN_TYPE(ShaderRange, Behaviour)

    static void Describe(auto& type) { type.Field("Range", &ShaderRange::Range); }

public:
    ShaderRange() { name = "_TintColor"; }

    float Range = 10;

private:
    void OnFrameUpdate() override;
};

// Keeps the place and size of the hole in a part of the UI.
class OffsetMaskShaderAnimation : public Behaviour {
    ORVAN_TYPE(OffsetMaskShaderAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float Size = 1;
    Vec4 Offset;

private:
    void OnFrameUpdate() override;
};

// Tells a camera's blur its settings. Nothing draws it.
class GaussianBlur : public Behaviour {
    ORVAN_TYPE(GaussianBlur, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Material> gaussianBlurMaterial; // empty: no blur
    float scale = 1;
    Ref<Texture> Rtex; // the blurred picture

private:
    void OnLateFrameUpdate() override;
};

} // namespace Orvan
