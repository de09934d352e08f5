#pragma once

#include "base/Enum.h"

namespace Orvan {

// How the amount of a buff applies.
ORVAN_ENUM(eMathType, Null = 0, PerType = 1, IntType = 2, PercentBySource = 3, PercentByAll = 4,
           PercentByBuff = 5)

ORVAN_ENUM(eBuffExecuteType, ContinuedAttribute = 0, Once = 1, ContinuedExecuteAndFirstExecute = 2,
           BuffValue = 3, ContinuedExecute = 4)

// What happens between buffs of one stacking group.
ORVAN_ENUM(eBuffRuleType, Mutex = 1, Time = 2, Value = 3, Priority = 4, IgnoreSame = 5, AppendValue = 6)

ORVAN_ENUM(eShapeShiftTrigger, Cd = 1, HpRatio = 2, AttackedCount = 3, PathPoint = 4, BuffTrgger = 5)

ORVAN_ENUM(eAnimationState, Null = 0, Move = 1, Idle = 2, Attack = 3, Damage = 4, Dead = 5, GotHurt = 6,
           ActiveSkill = 7, Act = 8, MoveWithUnsetSpeed = 9, Other = 10, Falling = 11, Stunned = 12)

} // namespace Orvan
