#include "battle/pvp/entities/PVPEntityBullet.h"

#include "battle/pvp/entities/ComHitBomb.h"

namespace Orvan {

ORVAN_DEFINE(PVPEntityBullet, "Orvan.PVPEntityBullet")
ORVAN_DEFINE(PVPEntityBulletBounce, "Orvan.PVPEntityBulletBounce")
ORVAN_DEFINE(PVPEntityHitBomb, "Orvan.PVPEntityHitBomb")
ORVAN_DEFINE(ComHitBomb, "Orvan.ComHitBomb")

void ComHitBomb::RemoveBomb(const PVPEntityHitBomb& bomb) {
    std::erase_if(mHitBombList, [&](const Ref<PVPEntityHitBomb>& other) { return other == &bomb; });
}

} // namespace Orvan
