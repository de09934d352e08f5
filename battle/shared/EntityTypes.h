#pragma once

#include <cstdint>

#include "battle/types/Buff.h"
#include "battle/types/Skill.h"

namespace Orvan {

ORVAN_ENUM(eBattleSide, Attack = 0, Defense = 1)

// Decides where an entity is filed and what view it gets; scripts change it.
ORVAN_ENUM(eEntityCategory, None = 0, Allied = 1, Enemy = 2, Tower = 3, Bullet = 4, Effect = 5,
           BulletUseRenderBase = 6, BulletAOE = 7, Affect = 8, BulletBounce = 9, Obstacle = 10, Gate = 11,
           SummonAlly = 12, EndPoint = 13, Npc = 14, Generals = 15, StartPoint = 16, Box = 17,
           EmptyTower = 18, SimpleTower = 19, StaticMonster = 20, Wanderer = 21, HitBomb = 22,
           StickyBullet = 23, IndependentSkill = 24)

ORVAN_ENUM(eCareer, Fire = 1, Earth = 2, Wind = 3, Water = 4)

// The class families of battle entities, one bit each: an entity has the bits of its class and of all bases.
enum class EntityKind : std::uint32_t {
    // PVE
    Entity = 1u << 0,
    Skiller = 1u << 1,
    Player = 1u << 2,
    Tower = 1u << 3,
    SimpleTower = 1u << 4,
    Ally = 1u << 5,
    Enemy = 1u << 6,
    Box = 1u << 7,
    StaticMonster = 1u << 8,
    Wanderer = 1u << 9,
    PieceEnemy = 1u << 10,
    Npc = 1u << 11,
    Bullet = 1u << 12,
    BounceBullet = 1u << 13,
    ScrapeBullet = 1u << 14,
    Boomerang = 1u << 15,
    AOEBullet = 1u << 16,
    Effect = 1u << 17,
    Affect = 1u << 18,
    Gate = 1u << 19,
    Obstacle = 1u << 20,
    EndPoint = 1u << 21,
    ArtifactSkill = 1u << 22,
    // PVP
    PVPEntity = 1u << 23,
    PVPRole = 1u << 24,
    PVPReserve = 1u << 25,
    PVPBoss = 1u << 26,
    PVPClone = 1u << 27,
    PVPVirtual = 1u << 28, // god and elf
    PVPArtifactSkill = 1u << 29,
    PVPBullet = 1u << 30,
    PVPEffect = 1u << 31,
};

} // namespace Orvan
