#pragma once

#include "base/Math.h"

namespace Orvan {

class AttributeAffect;
class AttributeBullet;
class AttributeEffect;
class AttributeEntity;
class PVESkill;

// Puts the effects of casts and hits on the field, and the ground areas that skills leave.
class EffectCreation {
public:
    static AttributeEffect* CreateEffectAtPos(int effectId, const Vec3& pos); // null for an id of 0
    static AttributeEffect* CreateBuffEffect(int effectId, AttributeEntity* atk, AttributeEntity* def);
    static void CreateEffectLua(int effectID, int delay); // after so many ticks
    static void CreateAttackEffect(AttributeEntity& atk, AttributeEntity* def, PVESkill& skill);
    static void CreateExplodeEffect(AttributeBullet& atk, const Vec3& pos, int skillId);
    static void CreateHit(AttributeEntity* atk, AttributeEntity* defense, int skillId);

    // A ground area; null for an id of 0.
    static AttributeAffect* CreateAffectByAffectId(PVESkill* sourceSkill, AttributeEntity* atk,
                                                   AttributeEntity* def, const Vec3& pos, int affectId);
    static AttributeAffect* CreateAffect(PVESkill* sourceSkill, AttributeEntity& atk, AttributeEntity* def,
                                         const Vec3& pos); // that of the bullet `atk`
    // Of the monsters' side; at a point of path 0, or at a birth point.
    static AttributeAffect* CreateAffectByIdAndPointWithSkillId(int pointIndex, int affectId, int skillId);
    static void CreateAffectAtBirthPoint(int index, int affectId);
};

} // namespace Orvan
