#pragma once

#include <functional>

#include "engine/SceneObject.h"
#include "engine/assets/Material.h"
#include "engine/ui/UIBehaviour.h"

namespace Orvan {

// Fits the scaler of its canvas to the shape of the screen.
class CanvasAutoScaler : public Behaviour {
    ORVAN_TYPE(CanvasAutoScaler, Behaviour)

    static void Describe(auto& type) {
        type.Field("referenceResolution", &CanvasAutoScaler::referenceResolution);
    }

public:
    Vec2 referenceResolution{1136, 640};

private:
    void OnObjectEnabled() override;
    void OnFrameUpdate() override; // the player may change the window's size

    float mRatio = 0; // of the screen that it fits
};

// Moves what sticks to a side of the screen inwards by the width of the screen's border.
class QorlFullScreen : public Behaviour {
    ORVAN_TYPE(QorlFullScreen, Behaviour)

    static void Describe(auto& type) { type.Field("IsFullScreen", &QorlFullScreen::IsFullScreen); }

public:
    static constexpr Vec2 ZeroAndZero{0, 0}, ZeroAndOne{0, 1}, OneAndZero{1, 0}, OneAndOne{1, 1};
    static inline float Width = 0;

    bool IsFullScreen = true;

private:
    void OnObjectEnabled() override;
};

// Brings its flat camera closer on wide screens.
class AutoCamSize : public Behaviour {
    ORVAN_TYPE(AutoCamSize, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float NormalSize = 2, NormalRatio = 1.77778f, AddSizeUnit = 0.93f;

private:
    void OnObjectEnabled() override;
};

// Turns its object as the battle's UI camera is turned.
class UIFollowCam : public Behaviour {
    ORVAN_TYPE(UIFollowCam, Behaviour)

public:
    Ref<Transform> cam;

private:
    void OnObjectStart() override;
    void OnFrameUpdate() override;
};

enum class eAnchorType { Top, Bottom, Left, Right, TopLeft, TopRight, BottomLeft, BottonRight };

// Pins its object to a point of another rectangle.
class QorlAnchor : public Behaviour {
    ORVAN_TYPE(QorlAnchor, Behaviour)
    static void Describe(TypeInfo& type);

public:
    eAnchorType anchor = eAnchorType::Top;
    Ref<Transform> target;
    Vec3 offSet;
    std::function<void()> OnPosChange; // a chain of anchors follows its head within the frame

    void UpdatePositionByAnchor();

private:
    void OnObjectCreated() override;
    void OnFrameUpdate() override { UpdatePositionByAnchor(); }
};

// Makes its rectangle as long as others together.
class QorlSizeChanger : public Behaviour {
    ORVAN_TYPE(QorlSizeChanger, Behaviour)
    static void Describe(TypeInfo& type);

public:
    std::vector<Ref<Transform>> IncludeRects; // hidden ones don't count
    bool IsVertical = true;
    float Offset = 0;

private:
    void OnFrameUpdate() override;
};

// Settings of a soft edge; `ViewTool::GetSoftClip` makes the material.
class UISoftClip : public Behaviour {
    ORVAN_TYPE(UISoftClip, Behaviour)
    static void Describe(TypeInfo& type);

public:
    float ClipX = 1, ClipY = 1;
    bool IsLeftBottom = true, IsRightTop = true;
    bool IsUI = false, IsGray = false;
    SlotMap<std::string, Ref<Material>> mMaterials;
    Ref<SceneObject> Target;

private:
    void OnObjectDestroyed() override { mMaterials.Clear(); }
};

} // namespace Orvan
