#pragma once

namespace Orvan {

class AttributeEntity;

// Whether an entity stands in one of the obstacles on the field.
struct ObstacleMgr {
    static bool CheckAttriEntityInObstacle(const AttributeEntity& target);
};

} // namespace Orvan
