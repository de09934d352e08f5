/*
 * Turns a tap on the field into a touch on one entity. OnTap accepts only views of three exact
 * types; when a monster was picked, a tower on the same ray takes the tap instead. The ray tests
 * walk the entity lists in order, so the first hit is the first in the list and not the nearest to
 * the camera. Init and Clear add and remove the touch layer that feeds OnTap.
 */
#include "battle/hud/cast/AttackerTouchMgr.h"

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/TouchPicking.h"
#include "battle/view/pve/BattleRender.h"
#include "battle/view/pve/EntityPlayer.h"
#include "ui/guide/GuideMgr.h"

namespace Orvan {

ORVAN_DEFINE(AttackerTouchMgr)

namespace {

template <class TView, class T> TView* FirstHit(const PVEAttributes<T>& entities, const Ray& ray) {
    for (int i = 0; i < entities.Count(); ++i) {
        auto* view = As<TView>(BattleRender::Instance().SafeGetEntityBy(entities.GetIndex(i)->ID()));
        // Entities without a view, or with one of another type, are passed over.
        if (view && view->IsRayHitCollider(ray)) return view;
    }
    return nullptr;
}

} // namespace

void AttackerTouchMgr::Init() {
    constexpr int kPriority = 10000;
    layer = std::make_shared<LayerInfo>(kPriority);
    (*layer)[TouchEventType::Tap] = {this, &AttackerTouchMgr::OnTap};
    TouchMgr::Instance().AddLayer(layer);
}

void AttackerTouchMgr::Clear() {
    // The member is emptied first, so a second Clear finds nothing to remove.
    if (const TouchMgr::LayerPtr old = std::exchange(layer, nullptr)) TouchMgr::Instance().RemoveLayer(old);
}

bool AttackerTouchMgr::OnTap(const TouchGesture& gesture) {
    if (BattleProxy::Instance().IsGuaji()) return false;
    // Comes before the checks, so a tap that hits nothing also closes the range on show.
    BattleController::Instance().ShowRange(nullptr);
    auto* view = gesture.pickedObject ? gesture.pickedObject->GetComponent<EntityAttacker>() : nullptr;
    if (!view || !view->ComAttribute) return false;
    const TypeInfo* kind = &view->GetType(); // what derives from these isn't touched
    const bool isMonster = kind == &EntityPlayer::StaticType();
    const bool isTower = kind == &EntityTower::StaticType();
    if (!isMonster && !isTower && kind != &EntityBox::StaticType()) return false;
    if (isMonster && !CheckTouchHit(gesture)) return true;
    // During a pause a tower isn't touched, yet the tap still counts as handled.
    if (!isTower || IsCanTouchTower()) view->DoTouch();
    return true;
}

bool AttackerTouchMgr::CheckTouchHit(const TouchGesture& gesture) {
    EntityTower* tower = GetFirstHitTowerByScreenPos(gesture.position);
    if (tower && IsCanTouchTower()) tower->DoTouch();
    // A tower that can't be touched now still keeps the tap from the monster.
    return !tower;
}

bool AttackerTouchMgr::IsCanTouchTower() {
    return !BattleProxy::Instance().IsPause() || GuideMgr::Instance().IsRunning();
}

EntityTower* AttackerTouchMgr::GetFirstHitTower(const Ray& ray) {
    return FirstHit<EntityTower>(BattleProxy::Instance().Datas.Towers, ray);
}

EntityTower* AttackerTouchMgr::GetFirstHitTowerByScreenPos(const Vec2& screen) {
    return GetFirstHitTower(UtilBattle::ScreenRay(screen));
}

bool AttackerTouchMgr::CheckHitTowerSlot(const TouchGesture& gesture) {
    const Ray ray = UtilBattle::ScreenRay(gesture.position);
    return GetFirstHitTower(ray) ||
           FirstHit<EntityEmptyTower>(BattleProxy::Instance().Datas.EmptyTowers, ray);
}

} // namespace Orvan
