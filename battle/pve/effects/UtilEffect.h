#pragma once

#include "base/Math.h"

namespace Orvan {

class AttributeEffect;
class AttributeEntity;
class PVESkill;
struct SkillFxConfig;

// Puts visual effects on the field. They are entities with a life time of their own. Those that say
// "Create" give null when effects are switched off.
class UtilEffect {
public:
    // Not on the field yet; the second one is null for a record without an asset.
    static AttributeEffect* GetAttributeEffectById(int effectId);
    static AttributeEffect* GetAttributeEffectByFxConfig(const SkillFxConfig& fxConfig);

    static AttributeEffect* CreateEffect(int effectId, AttributeEntity* atk, AttributeEntity* def,
                                         int skillId, const Vec3& explosePos, float speedFactor);
    static AttributeEffect* CreateEffect(AttributeEffect& attr, AttributeEntity* atk, AttributeEntity* def,
                                         int skillId, const Vec3& explosePos, float speedFactor);
    static AttributeEffect* CreateEffectForAttr(int effectId, AttributeEntity* atk); // on the entity itself
    static void CreateAttackEffect(AttributeEntity& atk, AttributeEntity* def, const PVESkill& skill);

    // Decides by its chase type whom the effect follows and faces, and gives its place: the origin, with a
    // log line, when the entity it needs is missing.
    static Vec3 SetEffectChaseTarget(AttributeEffect& attr, AttributeEntity* atk, AttributeEntity* def,
                                     const Vec3& explosePos);
};

} // namespace Orvan
