#include "battle/behaviour/states/BulletStates.h"
#include "battle/behaviour/states/SkillStates.h"
#include "battle/behaviour/states/SpecialStates.h"

namespace Orvan {

namespace {

struct Kind {
    eEntityState state;
    std::unique_ptr<IState> (*make)();
};

template <class T> std::unique_ptr<IState> Make() {
    return std::make_unique<T>();
}

using enum eEntityState;

// The class of every state. A new one is one line here.
constexpr Kind kKinds[] = {
    {AffectSkill, Make<StateAffectSkill>},
    {MonsterSkill, Make<StateMonsterSkill>},
    {Skill, Make<StateSkill>},
    {SkillSingleUse, Make<StateSkillSingleUse>},
    {SkillDead, Make<StateSkillDead>},
    {ChaseLiner, Make<StateChaseLiner>},
    {ChaseCurve, Make<StateChaseCurve>},
    {ChasePoint, Make<StateChasePoint>},
    {ChaseLikeMissile, Make<StateChaseLikeMissile>},
    {Dead, Make<StateDead>},
    {Forward, Make<StateForward>},
    {Idle, Make<StateIdle>},
    {EnterTower, Make<StateAttackCastle>},
    {Damage, Make<StateDamage>},
    {EnemyStand, Make<StateEnemyStand>},
    {Act, Make<StateAct>},
    {MoveCameraAndIdle, Make<StateMoveCameraAndIdle>},
    {ActiveSkill, Make<StateActiveSkill>},
    {TowerChangingShape, Make<StateChangingShape>},
    {Knock, Make<StateKnock>},
    {Hurt, Make<StateHurt>},
    {WaitResurrection, Make<StateWaitResurrection>},
    {Fear, Make<StateFear>},
    {Explode, Make<StateExplode>},
    {ExplodeAOE, Make<StateExplodeAOE>},
    {EffectIdle, Make<StateEffectIdle>},
    {Disappear, Make<StateDisappear>},
    {Reflect, Make<StateReflect>},
    {ExplodeBounceBullet, Make<StateExplodeBulletBounce>},
    {GateTransfer, Make<StateGateTransfer>},
    {Transfer, Make<StateTransfer>},
    {BumpMonster, Make<StateNearMonster>},
    {ForwardByProgress, Make<StateForwardByProgress>},
    {Sacrifice, Make<StateSacrifice>},
    {MoveToTargetPoint, Make<StateMoveToTargetPoint>},
    {StayIdleByFrame, Make<StateEnemyIdleByFrames>},
    {SummonMonster, Make<StateSummonMonster>},
    {NPCFallDown, Make<StateNPCFallDown>},
    {ScrapeByDirection, Make<StateScrapeByDirection>},
    {Falling, Make<StateFalling>},
    {Born, Make<StateBorn>},
    {ShapeShifting, Make<StateShifting>},
    {Sheep, Make<StateSheep>},
    {Wander, Make<StateWander>},
    {WandererSkill, Make<StateWandererSkill>},
    {WandererStateChanging, Make<StateWandererStateChange>},
    {DelayIdle, Make<StateDelayIdle>},
    {SkillCastState, Make<StateSkillCast>},
    {AddEnergy, Make<StateAddEnergy>},
    {Boomerang, Make<StateBoomerang>},
    {SpinningBall, Make<StateSpinningBall>},
    {PlayBuffAnim, Make<StatePlayBuffAnim>},
};

using Objects = std::array<std::unique_ptr<IState>, static_cast<std::size_t>(PlayBuffAnim) + 1>;

Objects MakeAll() {
    Objects objects;
    for (const Kind& kind : kKinds)
        objects[static_cast<std::size_t>(kind.state)] = kind.make();
    return objects;
}

} // namespace

const IState* IState::Of(eEntityState state) {
    static const Objects objects = MakeAll();
    const auto index = static_cast<std::size_t>(state);
    return index < objects.size() ? objects[index].get() : nullptr;
}

} // namespace Orvan
