#include "battle/behaviour/states/PathStates.h"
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
    {Dead, Make<StateDead>},
    {Forward, Make<StateForward>},
    {Idle, Make<StateIdle>},
    {EnterTower, Make<StateAttackCastle>},
    {Damage, Make<StateDamage>},
    {Act, Make<StateAct>},
    {MoveCameraAndIdle, Make<StateMoveCameraAndIdle>},
    {TowerChangingShape, Make<StateChangingShape>},
    {Knock, Make<StateKnock>},
    {Hurt, Make<StateHurt>},
    {WaitResurrection, Make<StateWaitResurrection>},
    {Fear, Make<StateFear>},
    {EffectIdle, Make<StateEffectIdle>},
    {Disappear, Make<StateDisappear>},
    {ForwardByProgress, Make<StateForwardByProgress>},
    {MoveToTargetPoint, Make<StateMoveToTargetPoint>},
    {StayIdleByFrame, Make<StateEnemyIdleByFrames>},
    {Falling, Make<StateFalling>},
    {Born, Make<StateBorn>},
    {Sheep, Make<StateSheep>},
    {Wander, Make<StateWander>},
    {WandererStateChanging, Make<StateWandererStateChange>},
    {DelayIdle, Make<StateDelayIdle>},
    {AddEnergy, Make<StateAddEnergy>},
    {PlayBuffAnim, Make<StatePlayBuffAnim>},
    {EnemyStand, Make<StateEnemyStand>},
    {Transfer, Make<StateTransfer>},
    {BumpMonster, Make<StateNearMonster>},
    {Sacrifice, Make<StateSacrifice>},
    {SummonMonster, Make<StateSummonMonster>},
    {NPCFallDown, Make<StateNPCFallDown>},
    {ShapeShifting, Make<StateShifting>},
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
