#include "battle/pve/BattleController.h"
#include "battle/pve/entities/AttributeTower.h"

namespace Orvan {

void BattleController::CheckAutoCastSkill() {}

void AttributeTower::ChangeShape(int, float, int) {}

} // namespace Orvan
