#pragma once

#include "battle/behaviour/skills/PVESkill.h"
#include "core/Singleton.h"

namespace Orvan {

// Makes the PVE skills from their rows.
class SkillMgr : public QSingleton<SkillMgr> {
    ORVAN_TYPE(SkillMgr, Object)

public:
    static inline bool IsSkillPause = false; // an active skill's pause is being shown

    // Times are seconds, those of the row when negative. Null when there is no such skill, or none of its
    // kind.
    std::shared_ptr<PVESkill> GetSkill(int skillId, float rangeRate, float waitTime, float exeTime);
};

} // namespace Orvan
