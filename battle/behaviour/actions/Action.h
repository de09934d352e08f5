#pragma once

namespace Orvan {

class AttributeEntity;
class BattleDatas;

// A step of a state. Shared by all entities, like the state itself, so it keeps nothing about them.
class IAction {
public:
    virtual ~IAction() = default;
    virtual void OnEnter(AttributeEntity&, BattleDatas&) const {}
    virtual void OnExit(AttributeEntity&, BattleDatas&) const {}
    virtual void Execute(AttributeEntity&, BattleDatas&) const {} // every tick
};

} // namespace Orvan
