/*
 * Gives each kind of entity its list of states, and some kinds a little work before the states are
 * checked. The lists are fixed tables that Init hands to AI::AddStates; the order within a table
 * decides which of several states that hold gets the tick. A bullet's list is put together from
 * how it flies and how it ends. The Update overrides do their own part first and then leave the
 * rest to AI::Update.
 */
#include "battle/behaviour/ai/AIKinds.h"

#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

// The class, and its states, the most urgent first.
#define ORVAN_AI(Name, ...)                                                                                  \
    ORVAN_DEFINE(Name)                                                                                       \
    void Name::Init() {                                                                                      \
        using enum eEntityState;                                                                             \
        static constexpr eEntityState states[] = {__VA_ARGS__};                                              \
        AddStates(states);                                                                                   \
    }

// Moving a name in a list changes behaviour. Knock stands before Forward for enemies, so a monster
// for which both hold is thrown and does not walk. SkillDead stands before Dead wherever a list
// has both, so that Dead has to wait until SkillDead no longer holds. States that suit nearly any
// moment, such as Idle or EffectIdle, belong at the end, as they would keep everything behind them
// from running.
ORVAN_AI(AIRole, Dead, Skill, Forward, Idle)
ORVAN_AI(AITower, ActiveSkill, TowerChangingShape, Skill, Act, MoveCameraAndIdle)
ORVAN_AI(AISummonAlly, Disappear, Skill, Idle)

ORVAN_AI(AIEnemy, AddEnergy, Falling, WaitResurrection, Damage, Hurt, Knock, SkillDead, Dead, DelayIdle,
         Sacrifice, Transfer, Sheep, Fear, ShapeShifting, SummonMonster, Born, StayIdleByFrame, MonsterSkill,
         EnemyStand, Forward, EnterTower, BumpMonster)
ORVAN_AI(AIBox, Damage, PlayBuffAnim, Hurt, Disappear, SkillDead, Dead)
ORVAN_AI(AIStaticMonster, Damage, PlayBuffAnim, Hurt, MonsterSkill, SummonMonster, Disappear, SkillDead, Dead)
ORVAN_AI(AIPieceEnemy, Disappear, Knock, SkillDead, Dead, MoveToTargetPoint)
ORVAN_AI(AIWanderer, Disappear, SkillDead, Dead, Damage, WandererStateChanging, WandererSkill, Wander)
ORVAN_AI(AINpc, Dead, BumpMonster, NPCFallDown, Forward, EnterTower)
ORVAN_AI(AISimpleEnemy, Disappear, Dead, ForwardByProgress)

ORVAN_AI(AIScrapeBullet, Disappear, ScrapeByDirection)
ORVAN_AI(AIBoomerang, Disappear, Boomerang)
ORVAN_AI(AISpinningBall, Disappear, SpinningBall)

ORVAN_AI(AIEffect, Disappear, ChasePoint, EffectIdle)
ORVAN_AI(AIAffect, SkillDead, Disappear, Dead, AffectSkill, ChasePoint, EffectIdle)
ORVAN_AI(AIGate, Disappear, GateTransfer, EffectIdle)
ORVAN_AI(AIObstacle, Disappear, Skill, EffectIdle)
ORVAN_AI(AIEndPoint, SkillCastState, SkillSingleUse, Skill, EffectIdle)
ORVAN_AI(AIIndependentSkill, Skill)

ORVAN_DEFINE(AIBullet)

void AIBullet::Init(eBulletMoveWay chaseWay, eEntityState explodeWay) {
    // The span looks at a temporary array, which lives until the call is over; that is enough,
    // because AddState stores pointers to the states and not the span. A state for which
    // IState::Of finds nothing drops out of the list, and the others keep their order.
    AddStates({{eEntityState::Disappear, GetChaseState(chaseWay), explodeWay, eEntityState::Reflect}});
}

eEntityState AIBullet::GetChaseState(eBulletMoveWay moveWay) {
    switch (moveWay) {
    case eBulletMoveWay::Liner:
        return eEntityState::ChaseLiner;
    case eBulletMoveWay::Curve:
        return eEntityState::ChaseCurve;
    case eBulletMoveWay::MissileChase:
        return eEntityState::ChaseLikeMissile;
    case eBulletMoveWay::ScrapeByDirection:
        return eEntityState::ScrapeByDirection;
    default:
        // A way of moving without a chase state of its own ends here.
        return eEntityState::None;
    }
}

void AITower::Update(AttributeEntity& entity, BattleDatas& datas) {
    // Energy comes before the states are checked, so a state that asks for it sees this tick's
    // gain already.
    if (auto* tower = AsKind<AttributeTower>(&entity)) tower->RecoverEnergy();
    AI::Update(entity, datas);
}

void AIEnemy::Update(AttributeEntity& entity, BattleDatas& datas) {
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    // The count goes up by one per tick for monsters with a StandFrameCount, whatever state they
    // are in. While a monster is stunned it stands still, so the stun prolongs the wait.
    if (monster && monster->StandFrameCount() > 0 && !monster->IsStunning()) {
        monster->SetCurStandCDFrameCount(monster->CurStandCDFrameCount() + 1);
    }
    AI::Update(entity, datas);
}

void AIEffect::Update(AttributeEntity& entity, BattleDatas& datas) {
    // The mark is set in each tick in which there is a target to face, even if no state changes
    // the effect.
    if (entity.GetFaceTarget()) entity.IsModify = true;
    AI::Update(entity, datas);
}

} // namespace Orvan
