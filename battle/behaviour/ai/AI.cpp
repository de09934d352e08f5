/*
 * Picks and runs the state of an entity. The order of AddState calls is the order of urgency, and
 * Check goes through it from the front each tick, so an urgent state interrupts a lesser one at
 * once.
 */
#include "battle/behaviour/ai/AI.h"

#include "battle/behaviour/states/State.h"
#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

ORVAN_DEFINE(AI)

void AI::AddState(eEntityState state) {
    if (const IState* found = IState::Of(state)) mStates.push_back(found);
}

void AI::AddStates(std::span<const eEntityState> states) {
    for (const eEntityState state : states)
        AddState(state);
}

void AI::Check(AttributeEntity& entity, BattleDatas& datas) {
    for (std::size_t i = 0; i < mStates.size(); ++i) {
        const IState* state = mStates[i];
        if (!state->Check(entity, datas)) continue;
        // A state that goes on holding is neither left nor entered again.
        if (state == mCurrent) return;
        if (mCurrent) mCurrent->Exit(entity, datas);
        mCurrent = state;
        state->Enter(entity, datas);
        return;
    }
    mCurrent = nullptr;
}

void AI::Update(AttributeEntity& entity, BattleDatas& datas) {
    const Ref<AttributeEntity> self(&entity);
    Check(entity, datas);
    // The state code in Check may remove the entity. self is then null and is tested first, so
    // neither mCurrent nor the entity is touched.
    if (self && mCurrent) mCurrent->Execute(entity, datas);
}

} // namespace Orvan
