#pragma once

#include "battle/behaviour/skills/kinds/SummonSkills.h"

namespace Orvan {

class TargetResult;

// Gives its buffs to everybody it aims at.
class SkillBuff : public PVESkill {
    ORVAN_TYPE(SkillBuff, PVESkill)

public:
    using PVESkill::IsVaildTarget;
    using PVESkill::PVESkill;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool IsVaildTarget(AttributeEntity& owner, BattleDatas& datas) override {
        return SelectTarget(owner, datas);
    }
    bool IsVaildTarget(AttributeEntity&) override { return true; }
    void SetOrientation(AttributeEntity& owner) override; // it doesn't turn
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// Raises the dead among them.
class SkillResurrection : public SkillBuff {
    ORVAN_TYPE(SkillResurrection, SkillBuff)

public:
    using SkillBuff::SkillBuff;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// The caster is out of sight meanwhile.
class SkillMonsterBreathing : public SkillBuff {
    ORVAN_TYPE(SkillMonsterBreathing, SkillBuff)

public:
    using SkillBuff::SkillBuff;
    void CastBefore(AttributeEntity& owner, BattleDatas& datas) override;
    void CastAfter(AttributeEntity& owner, BattleDatas& datas) override;
};

// Monsters around the caster fly to it, and it takes a part of their hit points.
class SkillDevour : public PVESkill {
    ORVAN_TYPE(SkillDevour, PVESkill)

public:
    using PVESkill::PVESkill;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// The same, and nobody can hurt it until it has finished.
class SkillSacrifice : public SkillDevour {
    ORVAN_TYPE(SkillSacrifice, SkillDevour)

public:
    using SkillDevour::SkillDevour;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    void Clear(AttributeEntity& caster, BattleDatas& datas) override;
};

// Shares its life with the nearest monster from now on.
class SkillLifeLink : public PVESkill {
    ORVAN_TYPE(SkillLifeLink, PVESkill)

public:
    using PVESkill::PVESkill;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// Dies, and may leave monsters behind.
class SkillSelfDestroy : public SkillOnTheSpot {
    ORVAN_TYPE(SkillSelfDestroy, SkillOnTheSpot)

public:
    using SkillOnTheSpot::SkillOnTheSpot;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

} // namespace Orvan
