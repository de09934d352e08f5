/*
 * Shows a caption with the name and icon of a skill above its caster: InitBody finds the parts of
 * the template, OnRefresh fills them from the record, and OnLateFrameUpdate keeps the caption over
 * the moving hero until the time set in Reset has run out.
 */
#include "battle/hud/notices/SkillCastInfo.h"

#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "core/util/UtilGameObject.h"
#include "ui/OrvanExt.h"
#include "ui/UICamera.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(SkillCastInfoAtk)
ORVAN_DEFINE(SkillCastInfoDef)

void SkillCastInfoAtk::InitBody() {
    ViewMgr::Instance().AddToAndCanvas(ROOT_ABOVE_MAIN, GetSceneObject());
    GetTransform().SetLocalScale(Vec3::One);
    GetTransform().SetLocalPosition({});
    mText = UtilGameObject::GetChild<Text>(_goMain.get(), "pivot/txt_Name");
    imgHeadIcon = UtilGameObject::GetChild<ImageEx>(_goMain.get(), "pivot/mask/img_HeadIcon");
    _canvasGroup = _goMain->GetComponent<CanvasGroup>();
}

void SkillCastInfoAtk::Reset() {
    constexpr float kSeconds = 1;
    EndAfter(kSeconds);
}

void SkillCastInfoAtk::OnRefresh() {
    if (!mText) return;
    mText->text = _data.skillName;
    if (imgHeadIcon) OrvanExt::SetSprite(imgHeadIcon.get(), _data.heroIcon);
    RefreshPos();
}

void SkillCastInfoAtk::RefreshPos() {
    constexpr Vec3 kAbove{0, 6, 0};
    // Without an owner the caption stays where it was.
    if (!_data.Owner) return;
    const Vec3 place = _data.Owner->Position() + kAbove;
    const Vec2 onScreen = UICamera::Instance().FromScenePoint(place, Camera::Main());
    // The projected point has only x and y, so the caption keeps its own z.
    GetTransform().SetPosition(onScreen.ToVec3(GetTransform().Position().z));
}

void SkillCastInfoAtk::OnLateFrameUpdate() {
    if (!IsCreated()) return;
    RefreshPos();
    // Alpha hides the caption during a half pause while its object stays active.
    if (_canvasGroup) _canvasGroup->alpha = PVPHalfPauseMgr::IsAnyHalfPausingNow() ? 0 : 1;
}

} // namespace Orvan
