/*
 * Draws the progress of a skill on a pooled slider over an entity. `ChantMgr` takes a bar from the
 * pool and puts it under its root; each `Set` then stores the start frame and length, moves the
 * bar and redraws it from the battle's frame count. The slider belongs to a template that may
 * arrive after the first `Set`, so the bar is drawn again on arrival. Hiding a bar forgets its
 * start frame.
 */
#include "battle/hud/bars/ChantBars.h"

#include "battle/hud/bars/BarRoot.h"
#include "battle/pve/BattleProxy.h"
#include "battle/shared/Const.h"
#include "core/util/ConstLayer.h"
#include "core/util/UtilGameObject.h"
#include "io/assets/ModelPoolMgr.h"

namespace Orvan {

ORVAN_DEFINE(ChantBars)

namespace {

constexpr Vec3 posParamLocalVector3{1.28f, 0.117f, 0}; // of the template below the bar

} // namespace

void ChantBars::Set(Transform* _hangingPoint, int _curValue, int _ValueLength, float _TypeValue) {
    mIsFilling = _TypeValue != 0;
    // A filling bar keeps its first frame through repeated calls, while an emptying one starts
    // anew at each.
    if (!mIsFilling || (_TypeValue == 1 && iBeginValue == -1)) iBeginValue = _curValue;
    // A length of 0 would divide by zero in `Refresh`.
    iValueLength = _ValueLength == 0 ? 1 : _ValueLength;
    if (!std::exchange(mIsRequested, true)) Load();
    if (_hangingPoint) GetTransform().SetPosition(_hangingPoint->Position());
    Refresh();
}

void ChantBars::Load() {
    const auto arrived = [self = Ref(this)](SceneObject* go, Resource*) {
        go->GetTransform().SetParent(&self->GetTransform(), false);
        go->GetTransform().SetLocalPosition(posParamLocalVector3);
        self->sld_Self = go->GetComponent<Slider>();
        self->Refresh();
    };
    ModelPoolMgr::Instance().LoadWithInitPos(ConstString::ChantBar, Vec3::Zero, ResourceRefType::UI, arrived,
                                             [self = Ref(this)] { return static_cast<bool>(self); });
}

void ChantBars::Refresh() {
    if (!sld_Self) return;
    // Begun at frame 100 with a length of 50, frame 120 gives 20 / 50 = 0.4 when filling and 0.6
    // when emptying.
    const int passed = BattleProxy::Instance().Datas.FrameCount() - iBeginValue;
    const float progress = static_cast<float>(passed) / static_cast<float>(iValueLength);
    sld_Self->SetValue(mIsFilling ? progress : 1 - progress);
}

void ChantBars::SetActive(bool active) {
    if (!active) iBeginValue = -1;
    GetSceneObject().SetActive(active);
}

void ChantBars::ResetPoolable(const Value&) {
    mIsParked = false;
    SetActive(true);
}

void ChantBars::Remove() {
    mIsParked = true;
    SetActive(false);
}

void ChantBars::Delete() {
    UtilGameObject::DestroySelf(&GetSceneObject());
}

ChantBars* ChantMgr::GetChantBar() {
    auto* bar = GOMonoPoolMgr::Instance().GetObject<ChantBars>("ChantBars");
    UtilGameObject::AddChild(&Root().GetSceneObject(), &bar->GetSceneObject());
    return bar;
}

void ChantMgr::Dispose(ChantBars* bar) {
    // A parked bar must not enter the pool twice, or two entities could be given the same one.
    if (bar && !bar->mIsParked) GOMonoPoolMgr::Instance().Dispose(bar);
}

Transform& ChantMgr::Root() {
    if (!_root) _root = CreateBarRoot("ChantMgr", ConstLayer::Attacker, 1000);
    return _root->GetTransform();
}

} // namespace Orvan
