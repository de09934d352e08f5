/*
 * Draws the charge, the icon and the ready effects of a tower's active skills. The items hold only
 * the tower's id and look the entity up when they need it, so a refresh for a tower that is gone
 * returns early. OnRefresh places an item and decides whether it is seen; RefreshUI, run from
 * OnUpdateFrame, reads the charge and picks the skill whose icon is shown. To be seen, an item
 * needs both a tower with a finished view and mIsShow, which Remove sets back to true for the next
 * use.
 */
#include "battle/hud/cast/ActiveSkillInfo.h"

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/hud/cast/ActiveSkillMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/shared/UtilBattle.h"
#include "battle/types/Effect.h"
#include "core/util/UtilGameObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "ui/OrvanExt.h"
#include "ui/ViewMgr.h"
#include "ui/ViewTool.h"

namespace Orvan {

ORVAN_DEFINE(ActiveSkillInfo)
ORVAN_DEFINE(ActiveSkillReadyFx)

namespace {

void Fill(const Ref<Image>& image, float part) {
    if (image) image->SetFillAmount(part);
}

} // namespace

AttributeTower* ActiveSkillData::Owner() const {
    return AsKind<AttributeTower>(BattleProxy::Instance().Datas.GetEntity(OwnerId));
}

std::string ActiveSkillInfo::MainAsset() const {
    // Without the tower the name of the pool serves, which is the template's name as well.
    const AttributeTower* tower = _data.Owner();
    return fmt::format("Battle/Role/{}.prefab", tower ? tower->SkillUIPrefab : PoolName);
}

void ActiveSkillInfo::InitBody() {
    ViewMgr::Instance().AddTo3D(GetSceneObject());
    GetTransform().SetEuler({});
    const SceneObject* charge = UtilGameObject::FindChild(_goMain.get(), "rect_cd");
    const SceneObject* icon = UtilGameObject::FindChild(_goMain.get(), "rect_Icon");
    imgCd = UtilGameObject::FindChild<Image>(charge, "img_cd");
    imgCd2 = UtilGameObject::FindChild<Image>(charge, "img_cd2");
    imgCd2Effect = UtilGameObject::FindChild<Image>(charge, "img_cd2_effect");
    // Empty from the start, so the fill saved in the template isn't seen before RefreshUI first
    // runs.
    for (const Ref<Image>& image : {imgCd, imgCd2, imgCd2Effect})
        Fill(image, 0);
    iconImg = UtilGameObject::GetChild<ImageEx>(icon, "rect_icon/icon");
    objFrameAni = UtilGameObject::GetChild(icon, "rect_icon/rect_Icon_animiation");
    objReadyFx = UtilGameObject::FindChild(_goMain.get(), "rect_effectReady");
    objReadyFx2 = UtilGameObject::FindChild(_goMain.get(), "rect_secondFx");
    const AttributeTower* tower = _data.Owner();
    if (const auto skill = tower ? tower->CurActiveSkill() : nullptr) ShowIconOf(*skill);
}

void ActiveSkillInfo::OnRefresh() {
    const AttributeTower* tower = _data.Owner();
    if (!_goMain || !tower) return;
    Main().SetPosition(tower->PosCurrent());
    _goMain->SetActive(tower->IsFinishRender && mIsShow);
    const float scale = tower->SkillUIScale;
    // The scale is the same on all axes, so comparing x is enough to skip a needless write.
    if (Main().LocalScale().x != scale) Main().SetLocalScale({scale, scale, scale});
}

void ActiveSkillInfo::SetActive(bool isActive) {
    mIsShow = isActive;
    Refresh();
}

void ActiveSkillInfo::Remove() {
    mIsShow = true;
    // The scale came from this tower, so it is taken back while the item still has its body.
    if (_goMain) Main().SetLocalScale(Vec3::One);
    UIPoolableUpdateBase::Remove();
}

void ActiveSkillInfo::SetIconImage(const std::string& iconName) {
    if (!iconImg) return;
    // The callback may run later. It checks that the item still exists and reads isGrayIcon at
    // that moment, so a change made while the sprite was loading isn't lost.
    OrvanExt::SetSprite(iconImg.get(), iconName, [item = Ref(this)] {
        if (item) item->SetGray(item->isGrayIcon);
    });
}

void ActiveSkillInfo::ShowIconOf(const PVESkill& skill) {
    // Remembered so that RefreshUI asks for a sprite only when the skill changes, not on each
    // frame.
    lastActiveSkillId = skill.SkillConfigId;
    SetIconImage(ToText(skill.Config().icon));
}

void ActiveSkillInfo::SetGray(bool isGray) {
    isGrayIcon = isGray;
    if (iconImg) ViewTool::SetGrayImage(iconImg.get(), isGray);
}

void ActiveSkillInfo::RefreshUI() {
    AttributeTower* tower = _data.Owner();
    const auto first = tower ? tower->FirstActiveSkill() : nullptr;
    if (!first) return;
    const auto second = tower->SecondActiveSkill();
    RefreshFills(*tower, *first, second.get());

    // A ready second skill goes before the first, both for the icon and for the ready effect.
    const bool isSecondReady = second && second->IsVaildCD();
    const PVESkill& next = isSecondReady ? *second : *first;
    if (next.SkillConfigId != lastActiveSkillId) ShowIconOf(next); // first: only an icon can become gray
    const bool isCastable = tower->IsActiveSkillValidNow();
    // Gray has to be the opposite of castable, so equal values mean that the icon is out of date.
    if (isGrayIcon == isCastable) SetGray(!isCastable);
    if (objFrameAni) objFrameAni->SetActive(isCastable);
    if (objReadyFx) objReadyFx->SetActive(first->IsVaildCD() && !isSecondReady);
    if (objReadyFx2) objReadyFx2->SetActive(isSecondReady);
}

// The second skill charges on where the first has all its energy.
void ActiveSkillInfo::RefreshFills(const AttributeTower& tower, const PVESkill& first,
                                   const PVESkill* second) {
    Fill(imgCd, first.PercentCD());
    if (!second) {
        if (imgCd) imgCd->GetSceneObject().SetActive(true);
        Fill(imgCd2, 0);
        return Fill(imgCd2Effect, 0);
    }
    const bool isFirstReady = first.IsVaildCD();
    if (imgCd2) imgCd2->GetSceneObject().SetActive(isFirstReady);
    if (!isFirstReady) return;
    // With needs of 100 and 150 and an energy of 120, the second bar shows (120 - 100) / 50 = 0.4.
    // If the second skill needs no more than the first, the division would make no sense and its
    // own percentage is used.
    const int more = second->NeedEnergy - first.NeedEnergy;
    const float part =
        more > 0 ? static_cast<float>(tower.CurEnergy() - first.NeedEnergy) / static_cast<float>(more)
                 : second->PercentCD();
    Fill(imgCd2, part);
    Fill(imgCd2Effect, part);
}

// Ready

std::string ActiveSkillReadyFx::MainAsset() const {
    return UtilBattle::GetBattleEffectPath("800021");
}

void ActiveSkillReadyFx::InitBody() {
    // The manager's root must exist by now, as the effect is hung below it.
    ActiveSkillMgr::Instance().AddFxItem(*this);
}

void ActiveSkillReadyFx::OnRefresh() {
    const AttributeTower* tower = _data.Owner();
    if (!_goMain || !tower) return;
    // The hanging point is asked for only when the view is finished; until then the next line
    // hides the effect.
    if (tower->IsFinishRender) Main().SetPosition(Presentation::GetPoint(tower, eHangingPoint::Bottom));
    _goMain->SetActive(tower->IsFinishRender && mIsShow);
}

void ActiveSkillReadyFx::SetActive(bool isActive) {
    mIsShow = isActive;
    Refresh();
}

void ActiveSkillReadyFx::Remove() {
    mIsShow = true;
    UIPoolableBase::Remove();
}

} // namespace Orvan
