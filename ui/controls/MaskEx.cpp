#include "ui/controls/MaskEx.h"

namespace Orvan {

ORVAN_DEFINE(AntiMask, "Orvan.AntiMask")
ORVAN_DEFINE(MaskEx, "Orvan.MaskEx")
ORVAN_DEFINE(Rect2DMaskEx, "Orvan.Rect2DMaskEx")
ORVAN_DEFINE(TextEx, "Orvan.TextEx")
ORVAN_DEFINE(UISetText, "Orvan.UISetText")
ORVAN_DEFINE(QorlColor, "Orvan.QorlColor")
ORVAN_DEFINE(CheckUIRaycast, "Orvan.CheckUIRaycast")
ORVAN_DEFINE(Radar, "Orvan.Radar")

void AntiMask::Describe(TypeInfo& type) {
    type.Field("targetRectTransform", &AntiMask::targetRectTransform)
        .Field("img", &AntiMask::img)
        .Field("_mat", &AntiMask::_mat);
}

void AntiMask::OnFrame() {
    if (targetRectTransform) SetData();
}

void AntiMask::SetData() {
    if (!targetRectTransform) return;
    const Vec2 own = GetTransform().RectSize(), target = targetRectTransform->RectSize();
    const Vec3 place = targetRectTransform->LocalPosition();
    _value = {target.x / own.x, target.y / own.y, place.x / own.x, place.y / own.y};
    if (_mat) _mat->Set("Offset", _value);
}

void MaskEx::OnObjectCreated() {
    for (ImageEx* image : GetSceneObject().GetComponentsInChildren<ImageEx>())
        image->IsMask = true;
}

void UISetText::OnObjectEnabled() {
    if (copyText.empty() || !copyText.front()) return;
    for (const Ref<Text>& text : copyText)
        if (text) text->text = copyText.front()->text;
}

void QorlColor::OnFrameUpdate() {
    const ImageEx* image = mat ? nullptr : GetComponent<ImageEx>();
    if (image) mat = image->OwnMaterial();
    if (mat) mat->Set("_Color", Color);
}

void Radar::Describe(TypeInfo& type) {
    type.Field("Values", &Radar::Values).Field("maxPoints", &Radar::maxPoints).Field("tex", &Radar::tex);
}

void Radar::refresh() {
    for (std::size_t i = 0; i < std::min(maxPoints.size(), vertexes.size()); ++i) {
        const RectPlacement* rect = maxPoints[i] ? maxPoints[i]->Rect() : nullptr;
        vertexes[i] =
            rect ? rect->anchoredPosition.ToVec3() * Clamp01(At(Values, static_cast<int>(i))) : Vec3();
    }
}

void Radar::BuildMesh(UiMesh& mesh) const {
    for (const Vec3& vertex : vertexes)
        mesh.vertices.push_back({vertex.ToVec2(), {0, 1}, Color::White});
    mesh.vertices.push_back({{0, 0}, {0.5f, 0.5f}, Color::White});
    for (int i = 0; i < 5; ++i)
        for (const int corner : {i, (i + 1) % 5, 5})
            mesh.triangles.push_back(corner);
}

} // namespace Orvan
