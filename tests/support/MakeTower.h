#pragma once

#include "battle/pve/LevelSetup.h"
#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

// Not on the field yet.
inline AttributeTower& MakeTower(int partnerId = 1, const Vec3& place = {}) {
    return Cast<AttributeTower>(*LevelSetup::GetTower(partnerId, place.x, place.y, place.z, 1));
}

} // namespace Orvan
