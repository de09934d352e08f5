#pragma once

#include <span>

#include "base/PooledVector.h"
#include "battle/behaviour/ai/eEntityState.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

class AttributeEntity;
class BattleDatas;
class IState;

// Decides what an entity does: an ordered list of states, the most urgent first. Once a tick the first one
// that holds runs. What the states do stands in `battle/behaviour/states/`.
class AI : public ICom {
    ORVAN_TYPE(AI, ICom)

public:
    virtual void Init() = 0; // builds the list

    void AddState(eEntityState state); // nothing for a state without a class
    void AddStates(std::span<const eEntityState> states);
    const IState* CurState() const { return mCurrent; } // null when none held

    // Makes the first state that holds the current one.
    virtual void Check(AttributeEntity& entity, BattleDatas& datas);
    // The same, and runs it.
    virtual void Update(AttributeEntity& entity, BattleDatas& datas);
    void ClearState() { mCurrent = nullptr; } // without leaving it

private:
    PooledVector<const IState*> mStates;
    const IState* mCurrent = nullptr;
};

} // namespace Orvan
