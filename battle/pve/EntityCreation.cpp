#include "battle/pve/BattleController.h"

namespace Orvan {

void BattleController::CreateHit(AttributeEntity*, AttributeEntity*, int) {}

AttributeEffect* BattleController::CreateEffectAtPos(int, const Vec3&) {
    return nullptr;
}

AttributeEffect* BattleController::CreateBuffEffect(int, AttributeEntity*, AttributeEntity*) {
    return nullptr;
}

} // namespace Orvan
