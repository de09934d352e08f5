#pragma once

#include "base/Enum.h"

namespace Orvan {

// What an entity may be doing in a logic tick.
ORVAN_ENUM(eEntityState, None = 0, AffectSkill = 1, MonsterSkill = 2, Skill = 3, SkillSingleUse = 4,
           SkillDead = 5, ChaseLiner = 6, ChaseCurve = 7, ChasePoint = 8, ChaseLikeMissile = 9, Dead = 10,
           Forward = 11, Idle = 12, Patrol = 13, Summon = 14, EnterTower = 15, Damage = 16, Caution = 17,
           EnemyStand = 18, Act = 19, MoveCameraAndIdle = 20, ActiveSkill = 21, TowerChangingShape = 22,
           Knock = 23, Hurt = 24, WaitResurrection = 25, Fear = 26, Explode = 27, ExplodeAOE = 28,
           EffectIdle = 29, Disappear = 30, Reflect = 31, ExplodeBounceBullet = 32, GateTransfer = 33,
           Transfer = 34, BumpMonster = 35, ForwardByProgress = 36, Sacrifice = 37, MoveToTargetPoint = 38,
           StayIdleByFrame = 39, SummonMonster = 40, NPCFallDown = 41, ScrapeByDirection = 42, Falling = 43,
           Born = 44, ShapeShifting = 45, Sheep = 46, Wander = 47, WandererSkill = 48,
           WandererStateChanging = 49, DelayIdle = 50, SkillCastState = 51, AddEnergy = 52, Boomerang = 53,
           SpinningBall = 54, PlayBuffAnim = 55)

} // namespace Orvan
