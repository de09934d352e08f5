/*
 * Shows the health of a wall on a flag. The flag is made only when the battle shows end points, so
 * the health setters and the hiding test for it and do their other work without it.
 */
#include "battle/view/pve/EntityEndPoint.h"

#include "battle/pve/BattleProxy.h"
#include "core/util/UtilMath.h"

namespace Orvan {

ORVAN_DEFINE_AS(EntityEndPoint, "Orvan.Render.EntityEndPoint")

void EntityEndPoint::InitMono() {
    const BattleProxy& battle = BattleProxy::Instance();
    GetTransform().SetLocalPosition(Vector3Ex::farAway);
    if (!battle.Datas.IsShowEndPoint) return;
    flag = Flag::SetFlag(GetSceneObject(), battle.Map.MapId, Flag::kUnset, Flag::kUnset);
}

void EntityEndPoint::InitPoolable(const Value& entity) {
    EntityTowerBase::InitPoolable(entity);
    const int hp = static_cast<int>(ComAttribute->MaxHp());
    SetMaxHp(hp);
    SetCurHp(hp);
}

void EntityEndPoint::SetMaxHp(int value) {
    if (flag) flag->SetMaxValue(value);
}

void EntityEndPoint::SetCurHp(int value) {
    if (flag) flag->SetCurValue(value);
    ComAttribute->IsModify = true;
}

void EntityEndPoint::OnFrame() {
    EntityTowerBase::OnFrame();
    UpdateVisible();
}

void EntityEndPoint::UpdateVisible() {
    EntityTowerBase::UpdateVisible();
    const bool isHidden = ComAttribute->IsHide(); // a blasted flag hides by itself
    // The exchange keeps the last state, so the flag is told only when hiding begins or ends.
    if (std::exchange(mIsFlagHidden, isHidden) != isHidden && flag) flag->SetVisible(!isHidden);
}

void EntityEndPoint::Remove() {
    // The member is emptied first, so setters called later skip the flag.
    Flag::RemoveFlag(std::exchange(flag, nullptr).get());
    EntityTowerBase::Remove();
}

} // namespace Orvan
