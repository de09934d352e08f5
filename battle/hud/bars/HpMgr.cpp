/*
 * Takes HP bars from the object pool, puts them under one of two roots and sets them up.
 * `GetHpBarByType` picks the pool and the class, attaches the bar and only then calls `Set`;
 * `CloseHp` gives it back. The roots are made on first use. Bars for PVP heroes come from a
 * separate factory.
 */
#include "battle/hud/bars/HpMgr.h"

#include "battle/hud/bars/BarRoot.h"
#include "battle/hud/bars/PVPHPBarWithUIPool.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "core/util/UtilGameObject.h"
#include "ui/UIDepth.h"
#include "ui/ViewMgr.h"

namespace Orvan {

ORVAN_DEFINE(HpMgr)

SceneObject* CreateBarRoot(const std::string& name, int layer, int order) {
    SceneObject* root = SceneObject::Create(name, &ViewMgr::Instance().Canvas3D->GetTransform());
    root->GetTransform().AddRect();
    root->GetTransform().SetAsFirst();
    root->layer = layer;
    root->AddComponent<UIDepth>()->SetOrder(order);
    return root;
}

Transform& HpMgr::Root() {
    if (!_root) _root = CreateBarRoot("hpMgr", ConstLayer::Attacker, 1000);
    return _root->GetTransform();
}

Transform& HpMgr::FxLayerRoot() {
    if (!_FxRoot) _FxRoot = CreateBarRoot("hpMgrFx", ConstLayer::FxLayer, 4000);
    return _FxRoot->GetTransform();
}

HpBars* HpMgr::GetHpBarByType(eHpBarType type, Transform* hangingPion, std::int64_t maxBlood,
                              std::int64_t curBlood, eHpType hpType, eBattleSide side, bool isNotHide) {
    if (BattleProxy::Instance().IsGuaji()) return nullptr;
    GOMonoPoolMgr& pools = GOMonoPoolMgr::Instance();
    HpBars* bar = nullptr;
    if (type == eHpBarType::Normal) {
        bar = pools.GetObject<HpBars>(HpBars::PoolOf(hpType));
    } else if (type == eHpBarType::EndLess) {
        bar = pools.GetObject<EndLessHpBar>(std::string(EndLessHpBar::StaticType().FullName()));
    } else if (type == eHpBarType::Special) {
        auto* special = pools.GetObject<SpecialHpBar>(std::string(SpecialHpBar::StaticType().FullName()));
        // Must come before `Set`, which may redraw at once and needs the number of layers computed
        // here.
        special->InitValue(maxBlood, curBlood);
        bar = special;
    } else {
        throw Error("error hp type");
    }
    AddToNormalRoot(*bar);
    // A pooled bar keeps the flag of its last use, so it is written each time. Endless and special
    // bars are always kept from hiding by themselves.
    bar->SetIsForceNoHide(isNotHide || type != eHpBarType::Normal);
    bar->Set(hangingPion, maxBlood, curBlood, hpType, side);
    return bar;
}

PVPHPBarWithUIPool* HpMgr::GetPVPHpBar(PVPEntity& comData) {
    const auto data = std::make_shared<PVPHPBarData>();
    data->OwerId = comData.ID();
    // The HP at this moment is the level from which the bar measures its first loss.
    data->HPPercent = comData.GetHpRatio();
    if (comData.GetSide() != eBattleSide::Attack) return UIPoolableFactory::Get<PVPDefenderHPBar>(data);
    return UIPoolableFactory::Get<PVPAttackerHPBar>(data);
}

void HpMgr::CloseHp(HpBars* hp) {
    // Giving back a parked bar again would put it in the pool twice.
    if (hp && !hp->IsParked()) GOMonoPoolMgr::Instance().Dispose(hp);
}

void HpMgr::Clear() {
    // Counts on the values of `eHpType` running from 0 to `Hide` without gaps; one added after
    // `Hide` would be missed.
    for (int type = 0; type <= static_cast<int>(eHpType::Hide); ++type)
        GOMonoPoolMgr::Instance().Clear(HpBars::PoolOf(static_cast<eHpType>(type)));
}

void HpMgr::SetRootState(bool show) {
    Root().GetSceneObject().SetActive(show);
}

void HpMgr::AddToNormalRoot(HpBars& bar) {
    UtilGameObject::AddViewToParent(&Root(), &bar.GetSceneObject());
}

void HpMgr::AddToFxRoot(HpBars& bar) {
    UtilGameObject::AddViewToParent(&FxLayerRoot(), &bar.GetSceneObject());
}

} // namespace Orvan
