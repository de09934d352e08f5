/*
 * Shows the cast area on the ground with one pooled item that is kept between casts. Drag places,
 * scales and colours it; Active turns it on or off and chooses the shape. The template has a
 * circle and a rectangle, of which ShowShape shows one at most.
 */
#include "battle/hud/cast/CastAreaMgr.h"

#include "battle/shared/Const.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

ORVAN_DEFINE(CastAreaItem)
ORVAN_DEFINE(CastAreaMgr)

void CastAreaItem::InitBody() {
    SceneRoot::Instance().AddTo(RootTag::Pandant, &GetSceneObject());
    // Hands out the part and, through the reference, its material; both stay null when the part is
    // missing.
    const auto find = [this](const char* name, Ref<Material>& material) {
        SceneObject* part = UtilGameObject::FindChild(_goMain.get(), name);
        auto* renderer = part ? part->GetComponent<Renderer>() : nullptr;
        material = renderer ? renderer->GetMaterial() : nullptr;
        return part;
    };
    circleObj = find("Plane", _matCircle);
    rectObj = find("RectPlane", _matRect);
    // The shape may have been chosen before the body was there.
    ShowShape();
}

void CastAreaItem::OnRefresh() {
    Main().SetPosition(_data.CurPos);
    Main().SetLocalScale(_data.CurScale);
    _goMain->SetActive(_data.IsActive);
    for (const auto& material : {_matCircle, _matRect}) // the shape may be chosen later
        if (material) material->Set("_Color", _data.Col);
}

void CastAreaItem::SetActive(bool isActive, eRangeType type) {
    mIsActive = isActive;
    rangeType = type;
    ShowShape();
    GetSceneObject().SetActive(isActive);
}

void CastAreaItem::ShowShape() {
    // With other range types both parts stay hidden.
    if (circleObj) circleObj->SetActive(mIsActive && rangeType == eRangeType::Circle);
    if (rectObj) rectObj->SetActive(mIsActive && rangeType == eRangeType::Rect);
}

void CastAreaMgr::Init() {
    _comp = UIPoolableFactory::Get<CastAreaItem>({});
}

void CastAreaMgr::Drag(const Vec3& pos, float scaleX, float scaleY, const Color& col) {
    // Takes an item if Init hasn't run or the old one is gone.
    if (!_comp) Init();
    // The area lies flat, so scaleY goes to the z axis.
    _comp->Set({pos + Const::vEFFECT_OFFSET, {scaleX, 0, scaleY}, true, col});
}

void CastAreaMgr::Active(bool isActive, eRangeType rangeType) {
    if (_comp) _comp->SetActive(isActive, rangeType);
}

} // namespace Orvan
