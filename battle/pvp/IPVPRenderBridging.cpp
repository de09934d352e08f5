/*
 * Makes sure that the fight has a bridge to talk to: an empty one stands in until another is set,
 * and its positions come from the entities themselves.
 */
#include "battle/pvp/IPVPRenderBridging.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/shared/UtilBattle.h"

namespace Orvan {

namespace {
IPVPRenderBridging gNobody;
}

// Starts at the empty bridge and never becomes null, which lets `Instance` dereference it
// unchecked.
IPVPRenderBridging* PVPRenderCtrl::mBridging = &gNobody;

void PVPRenderCtrl::SetBridging(IPVPRenderBridging* bridging) {
    mBridging = bridging ? bridging : &gNobody;
}

Vec3 IPVPRenderBridging::GetPointForEffect(const PVPEntity* owner, int, int) {
    return owner ? owner->Position() : Vec3::Zero;
}

Vec3 IPVPRenderBridging::GetPoint(int targetId, int) {
    const PVPEntity* target = PVPController::Instance().GetAttrByID(targetId);
    return target ? target->Position() : Vec3::Zero;
}

Vec3 IPVPRenderBridging::GetTipTextPoint(int targetId, PVPDatas&) {
    // Goes through the virtual `GetPoint`, so a bridge that overrides that one moves the tips too.
    return GetPoint(targetId, eHangingPoint::Top);
}

AnimationCurve IPVPRenderBridging::CreateCurveFromConfig(const ValueList& keys) {
    return UtilBattle::CreateCurveFromConfig(keys);
}

} // namespace Orvan
