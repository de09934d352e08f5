#pragma once

#include <memory>
#include <vector>

#include "battle/behaviour/actions/Action.h"
#include "battle/behaviour/ai/eEntityState.h"

namespace Orvan {

// One way an entity can behave. There is one object of each kind, which all entities share: what a state
// counts or remembers lies on the entity.
class IState {
public:
    virtual ~IState() = default;

    // Whether the state holds now. Asked every tick that the AI gets to it, so some checks are steps of
    // their own.
    virtual bool Check(AttributeEntity& entity, BattleDatas& datas) const = 0;
    virtual void Enter(AttributeEntity& entity, BattleDatas& datas) const = 0;
    virtual void Exit(AttributeEntity& entity, BattleDatas& datas) const = 0;
    virtual void Execute(AttributeEntity& entity, BattleDatas& datas) const = 0; // every tick while current

    // Null when the state has no class. `StateTable.cpp` names them all.
    static const IState* Of(eEntityState state);
};

// Runs a fixed list of actions, in order.
class State : public IState {
public:
    void Enter(AttributeEntity& entity, BattleDatas& datas) const override;
    void Exit(AttributeEntity& entity, BattleDatas& datas) const override;
    void Execute(AttributeEntity& entity, BattleDatas& datas) const override;

protected:
    void AddAction(std::unique_ptr<IAction> action) { mActions.push_back(std::move(action)); }

private:
    std::vector<std::unique_ptr<IAction>> mActions;
};

// A state made of these actions.
template <class Base, class... Actions> class WithActions : public Base {
public:
    WithActions() { (this->AddAction(std::make_unique<Actions>()), ...); }
};

} // namespace Orvan
