#pragma once

#include "base/Enum.h"

namespace Orvan {

// Filters of a PVE target selection, applied one after the other.
ORVAN_ENUM(eTargetConType, eConAttackRange = 0, eConIsAttackAndDead = 1, eConLast = 2, eConUnSameSide = 3,
           eConUnDead = 4, eConFireTarget = 5, eConSelf = 6, eConNearest = 7, eConNumber = 8,
           eComIsExclude = 9, eConInRangeRandom = 10, eConReturnSelf = 11, eConSelectUnAttacked = 12,
           eConSelectAffect = 13, eConSelectMonsterType = 14, eConSelectSameSize = 15, eConIsDead = 16,
           eConTower = 17, eExcludeSelf = 18, eNumberRandom = 19, eAttackRangeFromFirstDamage = 20,
           eConIsNotBox = 21, eConSortByMonsterType = 22, eConResurectable = 23,
           eConExcludeStaticMonster = 24)

// The same for PVP.
ORVAN_ENUM(ePVPTargetCondition, NotSide = 100, AllSameSide = 101, Number = 102, Nearest = 103, LowestHp = 104,
           NotFullHp = 105, RemoveSelf = 106, InRange = 107, Self = 108, SelfOnly = 109,
           NormalSkillTargetOnly = 110, Random = 111, SortByFar = 112, SortByFrontLine = 113,
           PhyAttacker = 114, MagAttacker = 115, SortByHasStickyBullet = 116, LowestMagDef = 117,
           MostAttack = 118, NeedGeneralId = 119, SelectNearSearchEnemy = 120, InRangeByPos = 121,
           HighestAtk = 122, Carrer = 123, TargetPartnerID = 124, TowerIndexLow = 125, TowerIndexMid = 126,
           TowerIndexHigh = 127, SameSide = 128, AllDead = 129, AllRole = 130, RemoveDead = 131)

// Comparison of a skill condition.
ORVAN_ENUM(eOPType, Greater = 0, Less = 1, GreaterOrEqual = 2, LessOrEqual = 3, Equals = 4, NotEqual = 5)

} // namespace Orvan
