#include "battle/pve/effects/UtilEffect.h"

namespace Orvan {

AttributeEffect* UtilEffect::CreateEffect(int, AttributeEntity*, AttributeEntity*, int, const Vec3&, float) {
    return nullptr;
}

AttributeEffect* UtilEffect::CreateEffectForAttr(int effectId, AttributeEntity* atk) {
    return CreateEffect(effectId, atk, atk, -1, {}, 1);
}

} // namespace Orvan
