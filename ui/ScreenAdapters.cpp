/*
 * Fits objects to the screen's shape and to the places and sizes of other objects. The border
 * shift and the camera size are worked out when the object is enabled. The scaler, anchors and
 * size changers compare in each frame and write only when something differs. Anchors may form a
 * chain, in which one that moves updates its follower at once instead of leaving it a frame
 * behind.
 */
#include "ui/ScreenAdapters.h"

#include "core/log/Logger.h"
#include "core/util/Util.h"
#include "engine/device/Screen.h"
#include "engine/scene/Camera.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layout.h"
#include "engine/ui/UiSpace.h"

namespace Orvan {

ORVAN_DEFINE(CanvasAutoScaler)
ORVAN_DEFINE(QorlFullScreen)
ORVAN_DEFINE(AutoCamSize)
ORVAN_DEFINE(UIFollowCam)
ORVAN_DEFINE(QorlAnchor)
ORVAN_DEFINE(QorlSizeChanger)
ORVAN_DEFINE(UISoftClip)

void CanvasAutoScaler::OnObjectEnabled() {
    Logger::Log("screen " + std::to_string(Screen::width) + " " + std::to_string(Screen::height));
    // Zero is no real ratio, so the update below sets the scaler even when the screen hasn't
    // changed since the last time.
    mRatio = 0;
    OnFrameUpdate();
}

void CanvasAutoScaler::OnFrameUpdate() {
    const float ratio = Util::GetScreenRatio();
    if (std::exchange(mRatio, ratio) == ratio) return;
    // The reference of 1136 by 640 has a ratio of 1.775. A screen with a ratio of 2 gets 1, and
    // one with 1.33 gets 0.
    if (auto* scaler = GetComponent<CanvasScaler>())
        scaler->match = ratio > referenceResolution.x / referenceResolution.y ? 1 : 0;
}

void QorlFullScreen::OnObjectEnabled() {
    const RectPlacement* rect = GetTransform().Rect();
    // Stretched rectangles, whose two anchors differ, are left alone.
    if (!IsFullScreen || !rect || rect->anchorMin != rect->anchorMax) return;
    Vec3 place = GetTransform().LocalPosition();
    // Only anchors in the four corners count; one at (0, 0.5) stays where it is. With a Width of
    // 40, a left one at x 10 goes to 50, and a right one at x -10 goes to -50.
    if (rect->anchorMin == ZeroAndZero || rect->anchorMin == ZeroAndOne) {
        place.x += Width;
    } else if (rect->anchorMin == OneAndZero || rect->anchorMin == OneAndOne) {
        place.x -= Width;
    }
    GetTransform().SetLocalPosition(place);
}

void AutoCamSize::Describe(TypeInfo& type) {
    type.Field("NormalSize", &AutoCamSize::NormalSize)
        .Field("NormalRatio", &AutoCamSize::NormalRatio)
        .Field("AddSizeUnit", &AutoCamSize::AddSizeUnit);
}

void AutoCamSize::OnObjectEnabled() {
    const float ratio = Util::GetScreenRatio();
    Camera* camera = GetComponent<Camera>();
    // With the default values, a ratio of 2 gives 2 - 0.2222 * 0.93, which is about 1.79. At or
    // below NormalRatio the camera keeps its size.
    if (camera && ratio > NormalRatio)
        camera->orthographicSize = NormalSize - (ratio - NormalRatio) * AddSizeUnit;
}

void UIFollowCam::OnObjectStart() {
    const SceneObject* root = SceneObject::Find("CamRoot");
    // Looked up once, at the start. If the root or the camera is missing, the object isn't turned.
    cam = root ? root->GetTransform().Find("2DCam") : nullptr;
}

void UIFollowCam::OnFrameUpdate() {
    if (cam) GetTransform().SetRotation(cam->Rotation());
}

void QorlAnchor::Describe(TypeInfo& type) {
    type.Field("anchor", &QorlAnchor::anchor)
        .Field("target", &QorlAnchor::target)
        .Field("offSet", &QorlAnchor::offSet);
}

void QorlAnchor::OnObjectCreated() {
    QorlAnchor* head = target ? target->GetComponent<QorlAnchor>() : nullptr;
    if (!head) return;
    // A head has room for one follower, so the last one created takes the place. Others that aim
    // at the same head follow in their own frame update.
    head->OnPosChange = [self = Ref(this)] {
        if (self) self->UpdatePositionByAnchor();
    };
}

void QorlAnchor::UpdatePositionByAnchor() {
    // Each anchor is the middle of two corners, which may be the same.
    static constexpr std::pair<int, int> kCorners[] = {{1, 2}, {0, 3}, {0, 1}, {2, 3},
                                                       {1, 1}, {2, 2}, {0, 0}, {3, 3}};
    if (!target) return;
    const auto index = static_cast<std::size_t>(anchor);
    Vec3 place;
    // The anchor's value is the index, so eAnchorType and kCorners must keep the same order. Left
    // is 2 and takes the middle of corners 0 and 1; TopLeft is 4 and takes corner 1 itself. A
    // value beyond the table gives zero, without the offset.
    if (index < std::size(kCorners)) {
        const std::array<Vec3, 4> corners = UiSpace::Corners(*target);
        const auto [a, b] = kCorners[index];
        const Vec3 world = (corners[static_cast<std::size_t>(a)] + corners[static_cast<std::size_t>(b)]) / 2;
        const Transform* parent = GetTransform().Parent();
        place = (parent ? parent->ToLocal(world) : world) + offSet;
    }
    // An anchor that is already in place stops here, and its follower isn't called.
    if (place == GetTransform().LocalPosition()) return;
    GetTransform().SetLocalPosition(place);
    if (OnPosChange) OnPosChange();
}

void QorlSizeChanger::Describe(TypeInfo& type) {
    type.Field("IncludeRects", &QorlSizeChanger::IncludeRects)
        .Field("IsVertical", &QorlSizeChanger::IsVertical)
        .Field("Offset", &QorlSizeChanger::Offset);
}

void QorlSizeChanger::OnFrameUpdate() {
    // A pointer to the member lets the same code add up heights or widths.
    float Vec2::*const part = IsVertical ? &Vec2::y : &Vec2::x;
    float sum = Offset;
    for (const Ref<Transform>& rect : IncludeRects) {
        if (rect && rect->GetSceneObject().ActiveInHierarchy()) sum += rect->RectSize().*part;
    }
    // Example: an Offset of 10 and visible rectangles of 100 and 50 give 160; a hidden one of 30
    // adds nothing. The size is written only when it differs, so the layout isn't touched in each
    // frame.
    if (GetTransform().RectSize().*part != sum)
        Layout::SetSize(GetTransform(), IsVertical ? Axis::Vertical : Axis::Horizontal, sum);
}

void UISoftClip::Describe(TypeInfo& type) {
    type.Field("ClipX", &UISoftClip::ClipX)
        .Field("ClipY", &UISoftClip::ClipY)
        .Field("IsLeftBottom", &UISoftClip::IsLeftBottom)
        .Field("IsRightTop", &UISoftClip::IsRightTop)
        .Field("IsUI", &UISoftClip::IsUI)
        .Field("IsGray", &UISoftClip::IsGray);
}

} // namespace Orvan
