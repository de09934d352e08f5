/*
 * Switches the battle's floor between two qualities and, separately, connects a camera with an
 * image. In high quality the main camera draws the floor layers itself. In low quality it leaves
 * them out, and an image shows the texture that this object's own camera fills.
 */
#include "battle/view/camera/CameraToRT.h"

#include "base/Number.h"
#include "battle/view/MainCamera.h"
#include "core/util/ConstLayer.h"
#include "core/util/Util.h"

namespace Orvan {

ORVAN_DEFINE(CameraToRT)
ORVAN_DEFINE(RenderTextureMaker)

namespace {

constexpr int kJiaos = Detail::LayerOf("jiaos");
// A culling mask has one bit per layer, so layer 8 would be 1 << 8 = 256. The shift binds tighter
// than the |.
constexpr int kWithoutFloor =
    1 << ConstLayer::Default | 1 << ConstLayer::Attacker | 1 << kJiaos | 1 << ConstLayer::General;
constexpr int kWithFloor = kWithoutFloor | 1 << ConstLayer::Floor | 1 << ConstLayer::FloorLight;

} // namespace

void CameraToRT::Describe(TypeInfo& type) {
    // The name must match the one given to CallLater and CancelCalls.
    type.Method("HideCamera", &CameraToRT::HideCamera);
}

void CameraToRT::InitMono() {
    SingletonBehaviour<CameraToRT>::InitMono();
    mCamera = GetComponent<Camera>();
    // Uses mCamera and the main camera, so both must exist by now.
    SetHighQuality();
}

void CameraToRT::SetHighQuality() {
    if (image) image->GetSceneObject().SetActive(false);
    mCamera->SetEnabled(false);
    MainCamera::Instance().Camera->cullingMask = kWithFloor;
}

void CameraToRT::SetLowQuality() {
    // An orthographic size of 5 gives 5 * 4 * 0.5 * 100 = 1000; with a ratio of 2 the image is
    // 2000 by 1000 and the texture half that each way. Texture and image are made once and keep
    // their first size.
    const float size = mCamera->orthographicSize * 4 * 0.5f * 100, ratio = Util::GetScreenRatio();
    if (!rt) {
        rt = Texture::CreateTarget(TruncToInt(ratio * size * 0.5f), TruncToInt(size * 0.5f));
        mCamera->targetTexture = rt;
    }
    if (!image) {
        Transform& place = SceneObject::Create("RT_Image")->GetTransform();
        place.AddRect().sizeDelta = {ratio * size, size};
        place.SetParent(&Ref(SceneObject::Find("UI_3D/3DUI"))->GetTransform(), false);
        place.SetLocalPosition({87, 247, 4879});
        place.GetSceneObject().layer = ConstLayer::RenderTexture;
        image = place.AddComponent<RawImageEx>();
        image->texture = rt;
        // Keeps the image from catching touches.
        image->raycastTarget = false;
    }
    image->GetSceneObject().SetActive(true);
    // Switches the camera on now and schedules its hiding, so it draws only for a while.
    SetCameraVisible(true);
    SetCameraVisible(false);
    MainCamera::Instance().Camera->cullingMask = kWithoutFloor;
}

void CameraToRT::SetCameraVisible(bool isVisible) {
    if (!rt) return;
    if (isVisible) {
        // A hiding still pending would otherwise hit the camera just shown.
        CancelCalls("HideCamera");
        mCamera->SetEnabled(true);
    } else {
        CallLater("HideCamera", 2);
    }
}

void RenderTextureMaker::Describe(TypeInfo& type) {
    type.Field("reanderCameral", &RenderTextureMaker::reanderCameral)
        .Field("image", &RenderTextureMaker::image);
}

void RenderTextureMaker::OnObjectCreated() {
    if (!image) image = GetComponent<RawImage>();
}

void RenderTextureMaker::OnObjectStart() {
    // An image left unset has been looked up in OnObjectCreated by now. The texture gets the
    // image's size with fractions cut off, 256.7 becoming 256, and is shared by both.
    if (!reanderCameral || !image) return;
    const Vec2 size = image->GetTransform().RectSize();
    reanderCameral->targetTexture = Texture::CreateTarget(TruncToInt(size.x), TruncToInt(size.y));
    image->texture = reanderCameral->targetTexture;
}

} // namespace Orvan
