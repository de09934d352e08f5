#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "base/Math.h"
#include "base/TypeInfo.h"
#include "battle/types/Skill.h"

namespace Orvan {

class AttributeBase;
class AttributeBullet;
class AttributeEntity;
class BattleDatas;
class ComDamage;
class PVESkill;

namespace Config {
class ConfigItemCfgSkill;
}

// What the scripts hear of a hit, or of a heal by a buff. There is one record, which the next overwrites.
class DamageInfo : public Shared {
    ORVAN_TYPE(DamageInfo, Shared)

public:
    int configId = 0; // of the entity that was hit
    int damage = 0;   // the hit points it lost; below 0: it was healed
    int Id = 0;
};

// The rules of damage in the PVE battle.
class PVEDamageUtil {
public:
    // What an attack does before the skill's own factors: 1 at least.
    static int GetDamage(eAttackDamageType damageType, const AttributeEntity& atk, const AttributeEntity& def,
                         float defenseRatio);
    static float GetPhyDamage(const AttributeEntity& atk, const AttributeEntity& def, float defenseRatio);
    static float GetMagicDamage(const AttributeEntity& atk, const AttributeEntity& def, float defenseRatio);

    // The formula of the skill's row (DamageFormulas.cpp). `bullet` may be null.
    static int CheckDamageFormulation(AttributeEntity& atk, AttributeEntity& def,
                                      const AttributeBullet* bullet, PVESkill& skill, int damage,
                                      float firmDamage);
    static int GetArtifactSkillDamage(const Config::ConfigItemCfgSkill& skill, const AttributeBase& en);

    // Some entities lose no more than a part of their hit points at once.
    static int FixedDamageByDef(const AttributeEntity& def, int damage);

    // Makes the hit that waits in the entity's `ComDamage`.
    static void Damage(AttributeEntity& def, BattleDatas& datas);
    // A heal by a buff: no shield stops it, and no record of damage counts it.
    static void Heal(AttributeEntity& def, int amount);
    // The text over it; `point` is where, if anywhere.
    static void CreateDamageUI(ComDamage& com, int damage, const std::optional<Vec3>& point, bool isCrit);
};

} // namespace Orvan
