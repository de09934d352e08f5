#include "battle/behaviour/states/State.h"

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

// An action may end the battle, and the scripts then clear it: its entities may serve the next one by now.

void State::Enter(AttributeEntity& entity, BattleDatas& datas) const {
    const Ref<AttributeEntity> self(&entity);
    for (const auto& action : mActions)
        if (self) action->OnEnter(entity, datas);
}

void State::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    for (const auto& action : mActions)
        action->OnExit(entity, datas);
}

void State::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    const Ref<AttributeEntity> self(&entity);
    for (const auto& action : mActions)
        if (self) action->Execute(entity, datas);
}

} // namespace Orvan
