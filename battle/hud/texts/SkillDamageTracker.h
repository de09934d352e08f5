#pragma once

#include "base/Math.h"
#include "battle/shared/BattleEntity.h"

namespace Orvan {

// Sums up what each skill of an entity has done, and shows it as one number when the skill is over.
class SkillDamageTracker : public ICom {
    ORVAN_TYPE(SkillDamageTracker, ICom)

public:
    void AddSkillDamage(int skillId, int damage, const Vec3& _pos);
    // Shows the sum at the place of the last hit, and begins anew. With `pause` the battle stops for a
    // moment.
    void CheckShowDamage(int skillId, bool pause);
    int GetSkillDamage(int skillId) const { return DictSkillDamage.GetOr(skillId, {}).Damage; }
    void ClearSkillDamage(int skillId);

    static void Clear() { ++sBattle; } // the battle is over: no pause of it ends in the next one

private:
    struct DamageRecord {
        int Damage; // the map makes it 0; clang refuses an initializer here
        Vec3 pos;
    };

    SlotMap<int, DamageRecord> DictSkillDamage; // by skill
    static inline int sBattle = 0;
};

} // namespace Orvan
