#pragma once

#include "battle/behaviour/skills/PVESkill.h"
#include "battle/behaviour/skills/SkillAttack.h"

namespace Orvan {

class AttributeAlly;
class ComForward;

// A skill that monsters cast where they are: it aims at nobody.
class SkillOnTheSpot : public PVESkill {
    ORVAN_TYPE(SkillOnTheSpot, PVESkill)

public:
    using PVESkill::IsVaildTarget;
    using PVESkill::PVESkill;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool IsVaildTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool IsVaildTarget(AttributeEntity&) override { return true; }
    void SetOrientation(AttributeEntity&) override {}
};

// The scripts make monsters for it.
class SkillSummon : public SkillOnTheSpot {
    ORVAN_TYPE(SkillSummon, SkillOnTheSpot)

public:
    using SkillOnTheSpot::SkillOnTheSpot;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    static void Summon(AttributeEntity& caster, int skillId);
};

// Summons, and then flies on to its next place.
class SkillFlyAndSummon : public SkillOnTheSpot {
    ORVAN_TYPE(SkillFlyAndSummon, SkillOnTheSpot)

public:
    using SkillOnTheSpot::SkillOnTheSpot;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;

private:
    int count = 0; // flights made
};

// Starts a boss's plan of summoning.
class SkillTriggerSummonMonster : public PVESkill {
    ORVAN_TYPE(SkillTriggerSummonMonster, PVESkill)

public:
    using PVESkill::PVESkill;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// Opens a gate for monsters.
class SkillSummonGate : public PVESkill {
    ORVAN_TYPE(SkillSummonGate, PVESkill)

public:
    using PVESkill::PVESkill;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// Drops an obstacle where the skill is aimed.
class SkillSummonObstacle : public PVESkill {
    ORVAN_TYPE(SkillSummonObstacle, PVESkill)

public:
    using PVESkill::PVESkill;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    void SetForceSummonAllyPos(float x, float y, float z) { mSummonPos = {x, y, z}; } // for the next one

private:
    std::optional<Vec3> mSummonPos;
};

// One ally at a time: while it lives, another cast makes it stay longer.
class SkillSummonAlly : public SkillAttack {
    ORVAN_TYPE(SkillSummonAlly, SkillAttack)

public:
    using SkillAttack::IsVaildTarget;
    using SkillAttack::SkillAttack;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    bool IsVaildTarget(AttributeEntity&) override { return true; }

private:
    Ref<AttributeAlly> createdAlly;
};

// Bullets that turn into monsters: ahead on the caster's way, and at the start of a path.
class SkillSpawn : public SkillAttack {
    ORVAN_TYPE(SkillSpawn, SkillAttack)

public:
    using SkillAttack::SkillAttack;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

class SkillSpawnAtPos : public SkillAttack {
    ORVAN_TYPE(SkillSpawnAtPos, SkillAttack)

public:
    using SkillAttack::SkillAttack;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

} // namespace Orvan
