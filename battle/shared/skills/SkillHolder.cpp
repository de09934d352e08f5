/*
 * Keeps one ProbabilityItem per probability skill, counts casts for all of them together and marks
 * a single one as cast by its config id.
 */
#include "battle/shared/skills/SkillHolder.h"

#include "battle/shared/skills/SkillBase.h"

namespace Orvan {

ORVAN_DEFINE(SkillHolder)

void SkillHolder::AddProbalilityItem(std::shared_ptr<SkillBase> skill) {
    // Read before the move below, which leaves the pointer empty.
    const int id = skill->SkillConfigId;
    mProbabilityItem.Set(id, ProbabilityItem(std::move(skill)));
}

void SkillHolder::AddCastCountByProbalility() {
    for (auto& [id, item] : mProbabilityItem)
        item.AddCastCount();
}

bool SkillHolder::IsVaildProbalility(int configSkillid) const {
    const ProbabilityItem* item = mProbabilityItem.Find(configSkillid);
    return !item || item->IsCanCast();
}

void SkillHolder::SetCasted(int configSkillId) {
    // Skills without an item are passed over, so callers need not check the kind of skill first.
    if (ProbabilityItem* item = mProbabilityItem.Find(configSkillId)) item->SetCasted();
}

void SkillHolder::ResetAllProbalilitySkill() {
    for (auto& [id, item] : mProbabilityItem)
        item.CaleCastRound();
}

} // namespace Orvan
