/*
 * Tells a material how large a target rectangle is and where it lies, as fractions of the
 * component's own size, and marks the images below a mask when the mask is created.
 */
#include "ui/controls/MaskEx.h"

namespace Orvan {

ORVAN_DEFINE(AntiMask)
ORVAN_DEFINE(MaskEx)
ORVAN_DEFINE(Rect2DMaskEx)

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
    // A 50 by 20 target at (10, 5) in a 100 by 40 rectangle gives 0.5, 0.5, 0.1, 0.125.
    _value = {target.x / own.x, target.y / own.y, place.x / own.x, place.y / own.y};
    if (_mat) _mat->Set("Offset", _value);
}

void MaskEx::OnObjectCreated() {
    for (ImageEx* image : GetSceneObject().GetComponentsInChildren<ImageEx>())
        image->IsMask = true;
}

} // namespace Orvan
