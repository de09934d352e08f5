#pragma once

#include "battle/behaviour/ai/AI.h"
#include "battle/types/Bullet.h"

namespace Orvan {

// The AI kinds. `AIKinds.cpp` holds the states of each in their order.
#define ORVAN_AI(Name)                                                                                       \
    class Name final : public AI {                                                                           \
        ORVAN_TYPE(Name, AI)                                                                                 \
    public:                                                                                                  \
        void Init() override;                                                                                \
    }
ORVAN_AI(AIRole); // before the entity's own kind takes over
ORVAN_AI(AISummonAlly);
ORVAN_AI(AIBox);
ORVAN_AI(AIStaticMonster);
ORVAN_AI(AIPieceEnemy);
ORVAN_AI(AIWanderer);
ORVAN_AI(AINpc);
ORVAN_AI(AISimpleEnemy);
ORVAN_AI(AIScrapeBullet);
ORVAN_AI(AIBoomerang);
ORVAN_AI(AISpinningBall);
ORVAN_AI(AIAffect);
ORVAN_AI(AIGate);
ORVAN_AI(AIObstacle);
ORVAN_AI(AIEndPoint);
ORVAN_AI(AIIndependentSkill);
#undef ORVAN_AI

// Gathers energy besides.
class AITower final : public AI {
    ORVAN_TYPE(AITower, AI)

public:
    void Init() override;
    void Update(AttributeEntity& entity, BattleDatas& datas) override;
};

// Counts the time until the monster may stand still again.
class AIEnemy final : public AI {
    ORVAN_TYPE(AIEnemy, AI)

public:
    void Init() override;
    void Update(AttributeEntity& entity, BattleDatas& datas) override;
};

// Turns to the entity that the effect faces.
class AIEffect final : public AI {
    ORVAN_TYPE(AIEffect, AI)

public:
    void Init() override;
    void Update(AttributeEntity& entity, BattleDatas& datas) override;
};

// Flies in the bullet's way and ends in its state.
class AIBullet final : public AI {
    ORVAN_TYPE(AIBullet, AI)

public:
    void Init() override {}
    void Init(eBulletMoveWay chaseWay, eEntityState explodeWay);
    static eEntityState GetChaseState(eBulletMoveWay moveWay); // `None` when there is none
};

} // namespace Orvan
