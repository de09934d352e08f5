/*
 * Asks the obstacles one after another whether the entity is their target and stops at the first
 * yes; without obstacles the answer is no.
 */
#include "battle/pve/map/ObstacleMgr.h"

#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

bool ObstacleMgr::CheckAttriEntityInObstacle(const AttributeEntity& target) {
    const auto& obstacles = BattleProxy::Instance().Datas.Obstacles;
    for (int i = 0; i < obstacles.Count(); ++i)
        if (obstacles.GetIndex(i)->IsTarget(target)) return true;
    return false;
}

} // namespace Orvan
