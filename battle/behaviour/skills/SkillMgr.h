#pragma once

#include "battle/behaviour/skills/PVESkill.h"
#include "core/Singleton.h"

namespace Orvan {

// Makes the PVE skills from their rows, and chooses what an entity casts.
class SkillMgr : public QSingleton<SkillMgr> {
    ORVAN_TYPE(SkillMgr, Object)

public:
    using Skill = std::shared_ptr<PVESkill>;

    static inline bool IsSkillPause = false; // an active skill's pause is being shown

    // Times are seconds, those of the row when negative. Null when there is no such skill, or none of its
    // kind.
    Skill GetSkill(int skillId, float rangeRate = 1, float waitTime = -1, float exeTime = -1);

    // The skill to cast now, with its targets chosen; null when there is none.
    Skill TryCastNormalSkill(AttributeEntity& owner, BattleDatas& data);
    Skill TryCaseSingleUseSkill(AttributeEntity& owner, BattleDatas& data);
    // The first of the group that one roll allows.
    Skill TryCastSkillWithList(AttributeEntity& owner, BattleDatas& data, eSkillTriggerType type);
    // A probability skill whose turn has come, or the last normal one.
    Skill TryCastSkillProbabilityFixCount(AttributeEntity& owner, BattleDatas& data);
    // The last one that is ready and has a target. Monsters show which are ready.
    Skill TryCastMonsterSkill(AttributeEntity& owner, BattleDatas& data);
    Skill TryCastMonsterSkillWithList(AttributeEntity& monster, BattleDatas& data,
                                      std::span<const Skill> sklList);
    static bool CheckIsCanCastSkill(AttributeEntity& owner, BattleDatas& data, PVESkill& targetSkill);
};

} // namespace Orvan
