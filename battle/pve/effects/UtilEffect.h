#pragma once

#include "base/Math.h"

namespace Orvan {

class AttributeEffect;
class AttributeEntity;

// Makes effects on the field. They are entities with a life time of their own; null when effects are switched
// off.
class UtilEffect {
public:
    static AttributeEffect* CreateEffect(int effectId, AttributeEntity* atk, AttributeEntity* def,
                                         int skillId, const Vec3& explosePos, float speedFactor);
    static AttributeEffect* CreateEffectForAttr(int effectId, AttributeEntity* atk); // on the entity itself
};

} // namespace Orvan
