#pragma once

#include "base/Enum.h"

namespace Orvan {

// Shape of an area.
ORVAN_ENUM(eRangeType, Circle = 1, Rect = 2, Fan = 3, RectByTarget = 4, RectByScrape = 5, Ring = 6)

// Which kind of bullet a shot is.
ORVAN_ENUM(BulletRangeType, Single = 0, AOE = 1, Bounce = 2, Missile = 3)

ORVAN_ENUM(eBulletMoveWay, Liner = 0, Curve = 1, ChaseTarget = 2, MissileChase = 3, ScrapeByDirection = 4)

ORVAN_ENUM(eBulletDisappearWay, ShotPlane = 0, Reflect = 1)

ORVAN_ENUM(ePVPBulletType, Attack = 1, Heal = 2, MissileAttack = 3, Scrape = 4, Sticky = 5, Through = 6,
           Bounce = 7)

ORVAN_ENUM(eBulletSpecialEffect, AddBuffByProbability = 0, AddStickyBullet = 1)

// What a bullet does around its target.
ORVAN_ENUM(eSpreadEffect, AddBuff = 1, Knock = 2, TurnSheep = 3, BulletCollectionAllyBuff = 4)

ORVAN_ENUM(eKnockType, Back = 1, EveryDirection = 2, AttackDirection = 3, Forward = 4, Up = 5)

} // namespace Orvan
