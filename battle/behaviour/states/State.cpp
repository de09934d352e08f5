#include "battle/behaviour/states/State.h"

namespace Orvan {

void State::Enter(AttributeEntity& entity, BattleDatas& datas) const {
    for (const auto& action : mActions)
        action->OnEnter(entity, datas);
}

void State::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    for (const auto& action : mActions)
        action->OnExit(entity, datas);
}

void State::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    for (const auto& action : mActions)
        action->Execute(entity, datas);
}

} // namespace Orvan
