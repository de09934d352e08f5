#include "io/devtools/PreviewTools.h"

#include "engine/EngineLoop.h"
#include "engine/device/Gizmos.h"
#include "engine/device/Input.h"

namespace Orvan {

ORVAN_DEFINE_AS(PreviewItem, "PreviewItem")
ORVAN_DEFINE_AS(ArtistPreview, "ArtistPreview")
ORVAN_DEFINE_AS(LineRenderTest, "LineRenderTest")
ORVAN_DEFINE_AS(ScenePointDrawer, "ScenePointDrawer")
ORVAN_DEFINE_AS(MyInspectCamera, "MyInspectCamera")

namespace {

float ClampAngle(float angle, float min, float max) {
    if (angle < -360) angle += 360;
    if (angle > 360) angle -= 360;
    return std::min(std::max(angle, min), max);
}

} // namespace

void ArtistPreview::ResetList() {
    time = 0;
    for (const auto& item : items) {
        if (item->target) item->target->SetActive(false);
        item->isDone = false;
    }
}

void ArtistPreview::OnFrameUpdate() {
    time += EngineTime::DeltaTime();
    for (const auto& item : items) {
        const Ref<SceneObject>& target = item->target;
        if (!target || item->isDone || item->delayTime > time || target->ActiveSelf()) continue;
        const Transform& place = target->GetTransform();
        SceneObject::Clone(*target, place.Position(), place.Rotation())->SetActive(true);
        item->isDone = true;
    }
    if (Input::WasReleased(Key::Space)) ResetList();
}

void LineRenderTest::OnObjectStart() {
    const auto found = GetSceneObject().GetComponentsInChildren<LineRenderer>(true);
    lineRenderers.assign(found.begin(), found.end());
}

void LineRenderTest::OnFrameUpdate() {
    PositionList.clear();
    if (!trans.empty()) PositionList.push_back(GetTransform().Position());
    for (const Ref<Transform>& point : trans) {
        if (point) PositionList.push_back(point->Position());
    }
    for (const Ref<LineRenderer>& line : lineRenderers) {
        if (line) line->points = PositionList;
    }
}

void ScenePointDrawer::OnGizmos() {
    Gizmos::SetColor(Color::Yellow);
    for (int i = 0; i < GetTransform().ChildCount(); ++i) {
        const Transform* group = GetTransform().Child(i);
        if (!group || !group->GetSceneObject().ActiveInHierarchy()) continue;
        for (int k = 0; k < group->ChildCount(); ++k) {
            if (const Transform* point = group->Child(k)) Gizmos::DrawSphere(point->Position(), radius);
        }
    }
}

void MyInspectCamera::Describe(TypeInfo& type) {
    type.Field("targetPos", &MyInspectCamera::targetPos)
        .Field("CamTransform", &MyInspectCamera::CamTransform)
        .Field("distance", &MyInspectCamera::distance)
        .Field("minDistance", &MyInspectCamera::minDistance)
        .Field("maxDistance", &MyInspectCamera::maxDistance)
        .Field("zoomInLimit", &MyInspectCamera::zoomInLimit)
        .Field("zoomOutLimit", &MyInspectCamera::zoomOutLimit)
        .Field("xSpeed", &MyInspectCamera::xSpeed)
        .Field("ySpeed", &MyInspectCamera::ySpeed)
        .Field("yMinLimit", &MyInspectCamera::yMinLimit)
        .Field("yMaxLimit", &MyInspectCamera::yMaxLimit)
        .Field("yOffset", &MyInspectCamera::yOffset);
}

void MyInspectCamera::OnObjectStart() {
    if (!CamTransform) return;
    const Vec3 outward = (CamTransform->Position() - targetPos).Normalized();
    CamTransform->SetPosition(targetPos + outward * distance);
    CamTransform->LookAt(targetPos);
    x = CamTransform->Euler().y;
    y = CamTransform->Euler().x;
}

void MyInspectCamera::OnLateFrameUpdate() {
    if (!CamTransform) return;
    if (Input::IsHeld(Key::MouseRight)) {
        x += Input::PointerAxes().x * xSpeed * 0.02f;
        y = ClampAngle(y - Input::PointerAxes().y * ySpeed * 0.02f, yMinLimit, yMaxLimit);
    }
    const Quaternion rotation = Quaternion::Euler(y, x, 0);
    CamTransform->SetRotation(rotation);
    CamTransform->SetPosition(rotation * Vec3{0, yOffset, -distance} + targetPos);
}

} // namespace Orvan
