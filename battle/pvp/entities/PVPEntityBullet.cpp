#include "battle/pvp/entities/PVPEntityBullet.h"

#include "battle/pvp/entities/ComHitBomb.h"

namespace Orvan {

ORVAN_DEFINE(PVPEntityBullet, "Orvan.PVPEntityBullet")
ORVAN_DEFINE(PVPEntityBulletBounce, "Orvan.PVPEntityBulletBounce")
ORVAN_DEFINE(PVPEntityHitBomb, "Orvan.PVPEntityHitBomb")
ORVAN_DEFINE(ComHitBomb, "Orvan.ComHitBomb")

void PVPEntityBullet::OnDispose() {
    PVPEntity::OnDispose();
    Owner = nullptr;
    moveWay = eBulletMoveWay::Curve;
    PosNext = {};
    bulletType = BulletRangeType::Single;
    SouceSkill = nullptr;
    ListAttacked.clear();
    SkillCastCount = Index = ExtraAtk = hangingPoint = 0;
    IsSecondAttack = false;
}

void PVPEntityBulletBounce::OnDispose() {
    PVPEntityBullet::OnDispose();
    BounceCount = 0;
    BounceEnd = false;
}

void PVPEntityHitBomb::OnDispose() {
    PVPEntityBullet::OnDispose();
    ChaseTarget = nullptr;
    IsAllyAccept = false;
    ExplodeLevel = mHitCount = 0;
}

void ComHitBomb::RemoveBomb(const PVPEntityHitBomb& bomb) {
    std::erase_if(mHitBombList, [&](const Ref<PVPEntityHitBomb>& other) { return other == &bomb; });
}

} // namespace Orvan
