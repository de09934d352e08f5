/*
 * Shows a tower's attack range on the ground as a disc or a ring. InitBody finds both shapes, and
 * OnRefresh picks one, scales it to the record and puts it at the tower.
 */
#include "battle/hud/ranges/RangeDisplayComp.h"

#include "battle/pve/BattleProxy.h"
#include "core/SceneRoot.h"
#include "core/util/UtilGameObject.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Renderer.h"

namespace Orvan {

ORVAN_DEFINE(RangeDisplayComp)

void RangeDisplayComp::InitBody() {
    SceneRoot::Instance().AddTo(RootTag::Entity, &GetSceneObject());
    GetTransform().SetLocalPosition({});
    GetSceneObject().AddComponent<BoxCollider>()->size = {1, 0, 1};
    if (const auto* disc = UtilGameObject::GetChild<Renderer>(_goMain.get(), "NormalRange/pln_range"))
        _mat = const_cast<Renderer*>(disc)->GetMaterial();
    NormalRange = UtilGameObject::GetChild(_goMain.get(), "NormalRange");
    RingRange = UtilGameObject::GetChild(_goMain.get(), "RingRange");
    OuterRange = UtilGameObject::GetChild(RingRange.get(), "OutRange");
    InnerRange = UtilGameObject::GetChild(RingRange.get(), "InnerRange");
}

void RangeDisplayComp::OnRefresh() {
    constexpr Vec3 kAbove{0, 0.4f, 0};
    const AttributeEntity* tower = BattleProxy::Instance().Datas.GetEntity(_data->OwnerId);
    // The record holds only an id, so the tower may be gone; the display then stays as it was.
    if (!tower) return;
    Main().SetPosition(tower->PosCurrent() + kAbove);
    GetSceneObject().SetActive(true);
    const auto scale = [](const Ref<SceneObject>& range, float radius) {
        // The scale is a diameter: a radius of 3 gives 6.
        if (range) range->GetTransform().SetLocalScale({2 * radius, 1, 2 * radius});
    };
    // A Range of 5 with a RingRadius of 2 gives a ring with scales 10 and 4; a RingRadius of 0
    // gives the plain disc.
    const bool isRing = _data->RingRadius > 0;
    if (NormalRange) NormalRange->SetActive(!isRing);
    if (RingRange) RingRange->SetActive(isRing);
    if (isRing) {
        scale(OuterRange, _data->Range);
        scale(InnerRange, _data->RingRadius);
    } else {
        scale(NormalRange, _data->Range);
    }
    if (_mat) _mat->Set("_Color", _data->Col);
}

} // namespace Orvan
