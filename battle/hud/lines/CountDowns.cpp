/*
 * Moves countdown sliders along with what they belong to and works out their value anew every
 * frame from the battle's own counters, so no time is kept here. Gate clocks come and go by two
 * commands; `Init` must have run before one is shown, as it makes the root they hang below. An
 * area's clock gives itself back when the area ends, while a gate clock merely hides and a hero's
 * bar stands still until someone else ends them.
 */
#include "battle/hud/lines/CountDowns.h"

#include "battle/hud/lines/LineItem.h"
#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "core/SceneRoot.h"
#include "core/modules/EventKeys.h"
#include "core/util/UtilGameObject.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE_AS(GateTransferClockItem, "Orvan.GateTransferMgr.GateTransferClockItem")
ORVAN_DEFINE(GateTransferMgr)
ORVAN_DEFINE(AffectCountDownItem)
ORVAN_DEFINE(LifeCountDownItem)

// Gates

void GateTransferClockItem::InitBody() {
    _sld = UtilGameObject::FindChild<Slider>(_goMain.get(), "sld_clock");
}

void GateTransferClockItem::OnUpdateFrame() {
    const auto* monster = AsKind<AttributeEnemy>(BattleProxy::Instance().Datas.GetEntity(_data.Owner));
    if (!monster) return _goMain->SetActive(false); // taken away within the gate
    if (!_sld) return;
    Main().SetPosition(GetHudPoint(*monster, eHangingPoint::Top));
    // The slider fills as the wait shrinks: a `GateCD` of 0.25 puts it at 0.75.
    _sld->SetValue(1 - monster->GateCD());
    // Only the body is hidden. The item itself stays enabled, so this runs on and can show the
    // clock again.
    _goMain->SetActive(monster->IsFinishRender && !monster->IsDead() && !monster->IsDeleteFun());
}

void GateTransferMgr::Init() {
    // Listening and root are guarded apart, because `Clear` ends the first and keeps the second.
    if (!std::exchange(mIsListening, true)) {
        RegisterCommand<AttributeBase*>(ConstCtrl::BattleGateClockShow, {this, &GateTransferMgr::OnShow});
        RegisterCommand<AttributeBase*>(ConstCtrl::BattleGateClockHide, {this, &GateTransferMgr::OnHide});
    }
    if (_root) return;
    _root = SceneObject::Create("GateTransferMgr");
    _root->GetTransform().AddRect();
    ViewMgr::Instance().AddTo3D(*_root);
}

void GateTransferMgr::Clear() {
    if (std::exchange(mIsListening, false)) {
        UnRegisterCommand<AttributeBase*>(ConstCtrl::BattleGateClockShow, {this, &GateTransferMgr::OnShow});
        UnRegisterCommand<AttributeBase*>(ConstCtrl::BattleGateClockHide, {this, &GateTransferMgr::OnHide});
    }
    // Forgets the clocks without giving them back; those still shown return through
    // `UIPoolableFactory::Clear`.
    _dic.Clear();
}

void GateTransferMgr::OnShow(std::int32_t key, AttributeBase* monster) {
    // A clock still up for this monster goes back first. Once its entry is overwritten, `OnHide`
    // could no longer reach it.
    OnHide(key, monster);
    auto* clock = UIPoolableFactory::Get<GateTransferClockItem>({monster->ID()});
    UtilGameObject::AddViewToParent(&_root->GetTransform(), &clock->GetSceneObject());
    _dic.Set(monster->ID(), clock);
}

void GateTransferMgr::OnHide(std::int32_t, AttributeBase* monster) {
    // Empty when there was no clock or its showing is over, so an item that the pool has lent
    // again is left alone.
    const auto clock = _dic.GetOr(monster->ID(), {});
    _dic.Remove(monster->ID());
    if (clock) clock->Dispose();
}

// Areas

void AffectCountDownItem::InitBody() {
    _sld = UtilGameObject::FindChild<Slider>(_goMain.get(), "sld_clock");
    GetTransform().SetParent(&DamageTextMgr::Instance().Root(), false);
    GetTransform().SetLocalScale(Vec3::One);
}

void AffectCountDownItem::OnUpdateFrame() {
    const AttributeAffect* area = _data.Owner.get();
    if (!area || area->IsDeleteFun()) return Dispose();
    const AttributeEntity* target =
        _data.ChaseTargetID != 0 ? BattleProxy::Instance().Datas.GetEntity(_data.ChaseTargetID) : nullptr;
    // An area that follows nobody, or whose target is not found, carries the clock itself.
    Main().SetPosition(GetHudPoint(target ? *target : *area, eHangingPoint::Top));
    if (_sld)
        _sld->SetValue(static_cast<float>(area->FramesToDisappear()) / static_cast<float>(_data.TotalTime));
    if (area->IsDead()) Dispose();
}

// Copies of heroes

void LifeCountDownItem::InitBody() {
    SceneRoot::Instance().AddTo(RootTag::Pandant, &GetSceneObject());
    lifeSlider = UtilGameObject::FindChild<Slider>(_goMain.get(), "sld_lifeRatio");
}

void LifeCountDownItem::OnUpdateFrame() {
    const PVPEntity* hero = _data.datas ? _data.datas->GetRole(_data.OwnerId) : nullptr;
    const auto* life = hero ? hero->GetComp<PVPComClone>() : nullptr;
    if (!life || !lifeSlider) return;
    // A copy that started at frame 100 with 300 frames to live has 150 left at frame 250, which
    // puts the slider at 0.5.
    const int left = life->LifeStartFrame + life->CloneLifeTime - hero->Now();
    lifeSlider->SetValue(static_cast<float>(left) / static_cast<float>(life->CloneLifeTime));
    GetTransform().SetPosition(PVPRenderCtrl::Instance().GetPoint(hero->ID(), eHangingPoint::Top));
}

} // namespace Orvan
