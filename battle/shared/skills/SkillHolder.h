#pragma once

#include "base/SlotMap.h"
#include "battle/shared/BattleEntity.h"
#include "battle/shared/skills/ProbabilityItem.h"

namespace Orvan {

class SkillBase;

// The part of an entity's skill container that is the same in both battles.
class SkillHolder : public ICom {
    ORVAN_TYPE(SkillHolder, ICom)

public:
    virtual SkillBase* Current() const = 0; // the skill being cast, or null

    // The rhythm of each probability skill, by config id.
    void AddProbalilityItem(std::shared_ptr<SkillBase> skill);
    void AddCastCountByProbalility();
    bool IsVaildProbalility(int configSkillid) const; // true for a skill without a rhythm
    void SetCasted(int configSkillId);
    void ResetAllProbalilitySkill();

    SlotMap<int, ProbabilityItem> mProbabilityItem;

protected:
    void OnDispose() override { mProbabilityItem.Clear(); }
};

} // namespace Orvan
