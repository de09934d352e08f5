/*
 * Decides where the small texts hang in the scene, and runs the pooled effects. Miss and energy
 * texts share the root of DamageTextMgr, while buff texts go to the 3D part of ViewMgr. An effect
 * passes from Show through OnRefresh, which places and times it, to Remove.
 */
#include "battle/hud/texts/TipTexts.h"

#include "battle/hud/texts/DamageTextMgr.h"
#include "battle/shared/UtilBattle.h"
#include "core/util/ConstLayer.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(MissText)
ORVAN_DEFINE(InvinsibleText)
ORVAN_DEFINE(EnergyText)
ORVAN_DEFINE(BuffText)
ORVAN_DEFINE(FloatEffect)

namespace {

void AddToTexts(Transform& item) {
    // The scale is set after the parent, as it is relative to that parent.
    item.SetParent(&DamageTextMgr::Instance().Root());
    item.SetLocalScale(Vec3::One);
}

} // namespace

void MissText::InitParent() {
    AddToTexts(GetTransform());
}

void EnergyText::InitParent() {
    AddToTexts(GetTransform());
}

void BuffText::InitParent() {
    ViewMgr::Instance().AddTo3D(GetSceneObject());
}

// Each effect has a pool of its own, as an item keeps the template that it was made with.
void FloatEffect::Show(int effectId, const Vec3& pos) {
    const std::string& path = UtilBattle::GetEffectPath(effectId);
    if (!path.empty()) UIPoolableFactory::Get<FloatEffect>({effectId, pos}, "FloatEffect " + path);
}

std::string FloatEffect::MainAsset() const {
    return UtilBattle::GetEffectPath(_data.ID);
}

void FloatEffect::OnRefresh() {
    _goMain->GetTransform().SetPosition(_data.Pos);
    UtilGameObject::SetLayer(_goMain.get(), ConstLayer::FxLayer, true);
    const auto* row = Config::ConfigMgr::GetEffectConfig().GetItem(_data.ID);
    // An effect without a row still ends, after one second, instead of staying for good.
    EndAfter(row ? UtilBattle::GetEffectTime(row->res) : 1);
}

void FloatEffect::Remove() {
    // Undoes the layer set in OnRefresh before the base class takes the item back.
    UtilGameObject::SetLayer(_goMain.get(), ConstLayer::Default, true);
    UIPoolableBase::Remove();
}

} // namespace Orvan
