#pragma once

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/states/GeneralStates.h"

namespace Orvan {

using SkillPtr = std::shared_ptr<PVESkill>;

// Runs the entity's current skill and clears it when the state is left.
class StateSkillNormal : public State {
public:
    ORVAN_STEP(Exit)
    ORVAN_STEP(Execute)

protected:
    // Drops the current skill unless it is being cast; then it stays and is returned.
    static SkillPtr KeepCasting(AttributeEntity& entity, BattleDatas& datas);
    static void Clear(AttributeEntity& entity, BattleDatas& datas);
};

// A ground area casts whenever it can.
ORVAN_STATE(StateAffectSkill, StateSkillNormal, , ActionSkill);

// The player's cast: it begins elsewhere, this keeps the tower at it.
class StateActiveSkill : public WithActions<StateSkillNormal, ActionActiveSkill> {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    static void SetCurActiveSkill(AttributeEntity& entity, SkillPtr skill);
};

// Monsters. The scripts hear of every skill that another state ends.
class StateMonsterCast : public StateSkillNormal {
public:
    ORVAN_STEP(Exit)
    ORVAN_STEP(Execute)
};
ORVAN_STATE(StateMonsterSkill, StateMonsterCast, , ActionMonsterSkill);
ORVAN_STATE(StateWandererSkill, StateMonsterCast, , ActionWandererSkill); // once it has been hurt

// Towers, and all that stand still: choose a skill, turn to its target, cast, wait for its end.
class StateSkill : public State {
public:
    bool Check(AttributeEntity& entity, BattleDatas& datas) const override;
    ORVAN_STEP(Enter)
    ORVAN_STEP(Exit)
    ORVAN_STEP(Execute)

protected:
    virtual SkillPtr& Chosen(ComPVESkills& skills) const { return skills.NormalSkill; }
    virtual eSkillTriggerType Group() const { return eSkillTriggerType::NormalSkill; }
    virtual SkillPtr SelectSkill(AttributeEntity& entity, BattleDatas& datas) const;
    virtual void Clear(AttributeEntity& entity) const; // the choice

private:
    // Begins it once the entity has turned; false when its target is lost or it is over.
    bool Begin(AttributeEntity& entity, PVESkill& skill, BattleDatas& datas) const;
    void ClearGroup(AttributeEntity& entity, BattleDatas& datas, int exceptSkillId) const;
};

// Each of these skills is cast once.
class StateSkillSingleUse : public StateSkill {
protected:
    SkillPtr& Chosen(ComPVESkills& skills) const override { return skills.SingleSkill; }
    eSkillTriggerType Group() const override { return eSkillTriggerType::EndPointSingleUse; }
    SkillPtr SelectSkill(AttributeEntity& entity, BattleDatas& datas) const override;
    void Clear(AttributeEntity& entity) const override;
};

// A skill that an event has set off.
ORVAN_STATE(StateSkillCast, State, , ActionSkill, ActionClearSkillCast);
// The dead cast theirs one after the other.
ORVAN_STATE(StateSkillDead, State, ORVAN_STEP(Execute), ActionSkill, ActionClearDeadSkill);

} // namespace Orvan
