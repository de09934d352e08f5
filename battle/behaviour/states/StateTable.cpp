/*
 * Makes one object per kind of state and hands it out by enum value. The table pairs an
 * `eEntityState` with a function that makes its class. The first call of `IState::Of` runs through
 * that table and stores the objects in an array indexed by the enum; later calls only read the
 * array. Callers borrow the objects, which stay until the program ends.
 */
#include "battle/behaviour/states/BulletStates.h"
#include "battle/behaviour/states/SkillStates.h"
#include "battle/behaviour/states/SpecialStates.h"

namespace Orvan {

namespace {

// Holds a function and not an object, so the table can be `constexpr` and no state is built before
// `MakeAll` calls `make`.
struct StateKind {
    eEntityState state;
    std::unique_ptr<IState> (*make)();
};

// The return type is the base pointer, so the instances for different classes share one signature
// and fit the field `make`. The objects are later deleted through the virtual destructor of
// `IState`.
template <class T> std::unique_ptr<IState> MakeState() {
    return std::make_unique<T>();
}

// The class of every state. A new one is one line here.
constexpr StateKind kStateKinds[] = {
    {eEntityState::AffectSkill, MakeState<StateAffectSkill>},
    {eEntityState::MonsterSkill, MakeState<StateMonsterSkill>},
    {eEntityState::Skill, MakeState<StateSkill>},
    {eEntityState::SkillSingleUse, MakeState<StateSkillSingleUse>},
    {eEntityState::SkillDead, MakeState<StateSkillDead>},
    {eEntityState::ChaseLiner, MakeState<StateChaseLiner>},
    {eEntityState::ChaseCurve, MakeState<StateChaseCurve>},
    {eEntityState::ChasePoint, MakeState<StateChasePoint>},
    {eEntityState::ChaseLikeMissile, MakeState<StateChaseLikeMissile>},
    {eEntityState::Dead, MakeState<StateDead>},
    {eEntityState::Forward, MakeState<StateForward>},
    {eEntityState::Idle, MakeState<StateIdle>},
    {eEntityState::EnterTower, MakeState<StateAttackCastle>},
    {eEntityState::Damage, MakeState<StateDamage>},
    {eEntityState::EnemyStand, MakeState<StateEnemyStand>},
    {eEntityState::Act, MakeState<StateAct>},
    {eEntityState::MoveCameraAndIdle, MakeState<StateMoveCameraAndIdle>},
    {eEntityState::ActiveSkill, MakeState<StateActiveSkill>},
    {eEntityState::TowerChangingShape, MakeState<StateChangingShape>},
    {eEntityState::Knock, MakeState<StateKnock>},
    {eEntityState::Hurt, MakeState<StateHurt>},
    {eEntityState::WaitResurrection, MakeState<StateWaitResurrection>},
    {eEntityState::Fear, MakeState<StateFear>},
    {eEntityState::Explode, MakeState<StateExplode>},
    {eEntityState::ExplodeAOE, MakeState<StateExplodeAOE>},
    {eEntityState::EffectIdle, MakeState<StateEffectIdle>},
    {eEntityState::Disappear, MakeState<StateDisappear>},
    {eEntityState::Reflect, MakeState<StateReflect>},
    {eEntityState::ExplodeBounceBullet, MakeState<StateExplodeBulletBounce>},
    {eEntityState::GateTransfer, MakeState<StateGateTransfer>},
    {eEntityState::Transfer, MakeState<StateTransfer>},
    {eEntityState::BumpMonster, MakeState<StateNearMonster>},
    {eEntityState::ForwardByProgress, MakeState<StateForwardByProgress>},
    {eEntityState::Sacrifice, MakeState<StateSacrifice>},
    {eEntityState::MoveToTargetPoint, MakeState<StateMoveToTargetPoint>},
    {eEntityState::StayIdleByFrame, MakeState<StateEnemyIdleByFrames>},
    {eEntityState::SummonMonster, MakeState<StateSummonMonster>},
    {eEntityState::NPCFallDown, MakeState<StateNPCFallDown>},
    {eEntityState::ScrapeByDirection, MakeState<StateScrapeByDirection>},
    {eEntityState::Falling, MakeState<StateFalling>},
    {eEntityState::Born, MakeState<StateBorn>},
    {eEntityState::ShapeShifting, MakeState<StateShifting>},
    {eEntityState::Sheep, MakeState<StateSheep>},
    {eEntityState::Wander, MakeState<StateWander>},
    {eEntityState::WandererSkill, MakeState<StateWandererSkill>},
    {eEntityState::WandererStateChanging, MakeState<StateWandererStateChange>},
    {eEntityState::DelayIdle, MakeState<StateDelayIdle>},
    {eEntityState::SkillCastState, MakeState<StateSkillCast>},
    {eEntityState::AddEnergy, MakeState<StateAddEnergy>},
    {eEntityState::Boomerang, MakeState<StateBoomerang>},
    {eEntityState::SpinningBall, MakeState<StateSpinningBall>},
    {eEntityState::PlayBuffAnim, MakeState<StatePlayBuffAnim>},
};

using Objects = std::array<std::unique_ptr<IState>, static_cast<std::size_t>(eEntityState::PlayBuffAnim) + 1>;

// The array has one slot for each value up to `PlayBuffAnim`, so that must stay the greatest value
// in the table: a row with a greater one would write past the end. A value without a row keeps its
// null pointer, which is how `Of` reports a state that has no class.
Objects MakeAll() {
    Objects objects;
    // The position of a row does not matter, only its `state`. Should two rows name the same
    // state, the later one replaces the object of the earlier.
    for (const StateKind& kind : kStateKinds)
        objects[static_cast<std::size_t>(kind.state)] = kind.make();
    return objects;
}

} // namespace

const IState* IState::Of(eEntityState state) {
    // Built at the first call, which the language guards against two threads coming at once. The
    // constructors of the states run inside this line, so none of them may call `Of`: entering the
    // initialization again is undefined.
    static const Objects objects = MakeAll();
    const auto index = static_cast<std::size_t>(state);
    // The cast to an unsigned index turns a negative value into a huge one, so this single
    // comparison covers both ends of the range.
    return index < objects.size() ? objects[index].get() : nullptr;
}

} // namespace Orvan
