#pragma once

#include "battle/behaviour/states/GeneralStates.h"

namespace Orvan {

class AttributeEnemy;
class ComSummonMonster;

// A boss calls monsters, wave by wave, until its plan is done or it is interrupted.
class StateSummonMonster : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Enter)
    ORVAN_STEP(Exit)
    ORVAN_STEP(Execute)

    static void CreateStateFx(AttributeEntity& entity);
    // Asks the scripts for one monster, 3 units ahead of the boss; `delay` is frames.
    static void SummonMonster(AttributeEntity& boss, ComSummonMonster& state, int delay);
};

// A monster rises, flies to another one and gives it a part of its hit points. It dies in any case.
class StateSacrifice : public WithActions<State, ActionIdle> {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Exit)
    ORVAN_STEP(Execute)
    static void Clear(AttributeEnemy& monster, BattleDatas& datas); // it dies, and its effects end

private:
    static void Fly(AttributeEnemy& monster, AttributeEntity& target, BattleDatas& datas);
};

// Changes its shape at times, at places, or after hits.
class StateShifting : public WithActions<State, ActionShifting> {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    static void CheckPointTriggerShift(AttributeEnemy& monster);

private:
    static bool IsShifting(const ShapeShiftData& data, int now);
};

// A gate takes the monsters that walk into it.
class StateGateTransfer : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Execute)
};

// Between two gates. Whatever ends the state, the monster comes out of the second one.
class StateTransfer : public WithActions<State, ActionIdle> {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Exit)

private:
    static void Arrive(AttributeEnemy& monster);
};

// Stands still now and then, and says something.
class StateEnemyStand : public WithActions<State, ActionIdle> {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Execute)
    static void CheckBubble(AttributeEntity& entity);
};

// The escorted NPC stumbles, once at each of its points.
ORVAN_STATE(StateNPCFallDown, State, , ActionNpcFallDown);
// Never holds: its check lets the NPC bump into monsters, which die of it.
ORVAN_STATE(StateNearMonster, State, );

} // namespace Orvan
