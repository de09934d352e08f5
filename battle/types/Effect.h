#pragma once

#include "base/Enum.h"

namespace Orvan {

// Named nodes of an entity's view.
ORVAN_KEYS(eHangingPoint, Null = 0, Shot = 1, Hit = 2, Top = 3, Bottom = 4, Turn = 5, NewWeapon = 6)

// How an effect follows its attacker or target.
ORVAN_ENUM(eEffectChaseType, Null = 0, ChaseHit = 1, NoChaseAndHit = 2, ChaseAttacker = 3,
           NoChaseAndAttacker = 4, NoChaseExplode = 5, AtkFaceTarget = 6, AtkKeepToTarget = 7,
           ChaseHitFollowDir = 8, ChaseAttackerFollowDir = 9, SameSideCenter = 10, EnemySideCenter = 11,
           SceneCenter = 12)

ORVAN_ENUM(eEffectRotateOption, None = 0, Default = 1, ZeroAngle = 2, FollowHangPoint = 3, Flip = 4)

} // namespace Orvan
