/*
 * Counts casts and draws from which of them on the skill may run, starting a new round once the
 * skill has run and the round's casts are used up.
 */
#include "battle/shared/skills/ProbabilityItem.h"

#include "base/Number.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/skills/SkillBase.h"

namespace Orvan {

void ProbabilityItem::AddCastCount() {
    ++SkillCastCount;
    CheckRound();
}

void ProbabilityItem::SetCasted() {
    isCasted = true;
    CheckRound();
}

bool ProbabilityItem::IsCanCast() const {
    // Without a chance the round is -1 and the count 0 still passes the first test, so the last
    // one has to refuse.
    return SkillCastCount >= NextSkillCastTime && !isCasted && SkillCastRound > 0;
}

void ProbabilityItem::CheckRound() {
    if (!mIsInit) {
        CaleCastRound();
        // Set after the call, because CaleCastRound clears the flag.
        mIsInit = true;
    }
    const bool isOver = isCasted && SkillCastCount >= SkillCastRound;
    if (isOver || SkillCastRound <= 0) CaleCastRound();
}

void ProbabilityItem::CaleCastRound() {
    SkillCastCount = 0;
    SkillCastRound = -1;
    NextSkillCastTime = -1;
    isCasted = false;
    mIsInit = false;
    const int chance = mSkill->GetRealProbability();
    if (chance <= 0) return;
    if (chance >= 100) {
        SkillCastRound = 1;
        NextSkillCastTime = 0;
        return;
    }
    // A chance of 30 gives 100 / 30 = 3.33, hence a round of 4 casts.
    SkillCastRound = CeilToInt(100.0f / static_cast<float>(chance <= 50 ? chance : 100 - chance));
    NextSkillCastTime = PVPRndUtil::Range(SkillCastRound);
}

} // namespace Orvan
