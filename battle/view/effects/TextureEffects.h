#pragma once

#include "core/SBehaviour.h"
#include "engine/scene/Renderer.h"
#include "engine/ui/Image.h"

namespace Orvan {

// These stand on effect templates and move textures over surfaces.

// Shows the cells of a texture in turn, row by row from the top.
class UvAnimator : public SBehaviour {
    ORVAN_TYPE(UvAnimator, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    float tileX = 24, tileY = 1; // cells in a row, and rows
    float fps = 10;
    float delayTime = 0.1f; // seconds for which its object is hidden at first
    bool isLoop = false;
    int playTimes = 1;
    bool isPlay = true;

    void DelayFunc() { GetSceneObject().SetActive(true); }

protected:
    void InitMono() override { mRender = GetComponent<Renderer>(); }

private:
    void OnObjectStart() override;
    void OnFrameUpdate() override;

    int _playCount = 0;
    std::optional<int> _offsetIndex; // of the first cell; empty until it plays
    Ref<Renderer> mRender;
};

// Moves a texture steadily, between two ends.
class UvFlow : public SBehaviour {
    ORVAN_TYPE(UvFlow, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    float xSpeed = 0, ySpeed = 0; // of the texture's size a second
    Vec2 Start, End;              // it starts where the template's material has it

protected:
    void InitMono() override;

private:
    void OnFrameUpdate() override;

    Vec2 mUV;
    Ref<Material> mMat;
};

// Lets a light run over an image.
class FlowLight : public Behaviour {
    ORVAN_TYPE(FlowLight, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<Image> target; // its own object's unless the template sets one
    Ref<Sprite> spr;
    Ref<Material> mat; // the image gets a copy
    Vec2 tiling{1, 1}, offset;
    float power = 1;

private:
    void OnObjectStart() override;
    void OnFrameUpdate() override;

    Vec2 lastTiling, lastOffset;
    float lastPower = 0;
};

// Moves the texture of a raw image, and begins anew at the ends.
class RawImageUVAnimation : public Behaviour {
    ORVAN_TYPE(RawImageUVAnimation, Behaviour)
    static void Describe(TypeInfo& type);

public:
    Ref<RawImage> rawImg; // its own object's unless the template sets one
    Vec2 xySpeed{1, 0};   // a second
    Vec2 xyMin{-1, -1}, xyMax{1, 1};

private:
    void OnObjectCreated() override;
    void OnFrameUpdate() override;
};

} // namespace Orvan
