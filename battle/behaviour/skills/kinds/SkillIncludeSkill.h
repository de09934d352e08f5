#pragma once

#include "battle/behaviour/skills/kinds/ShotSkills.h"

namespace Orvan {

// Shoots, and after so many shots casts another skill, once or several times in a row.
class SkillIncludeSkill : public SkillRangedAttack {
    ORVAN_TYPE(SkillIncludeSkill, SkillRangedAttack)

public:
    explicit SkillIncludeSkill(int id); // logs when the other one is of the same kind: that is never cast

    using SkillRangedAttack::IsVaildTarget;
    bool TryCastCheck(AttributeEntity& owner, BattleDatas& data, int rnd) override; // counts the shots
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    bool IsVaildTarget(AttributeEntity& owner) override;
    void SetOrientation(AttributeEntity& owner) override;
    bool IsCastOtherNow() const { return OtherSkill && count >= ConfigCount; }

private:
    bool IsOtherForOwnTarget() const; // the other skill is cast at this one's target

    int ConfigCount; // shots until the other skill's turn
    int count = 0;
    bool hasShot = false;          // since the last one that counted
    int CastAnotherSkillCount = 0; // casts left in a row
};

} // namespace Orvan
