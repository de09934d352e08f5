#pragma once

#include <memory>

namespace Orvan {

class SkillBase;

// Spreads the chance of a probability skill over rounds of casts: the skill runs once a round, from a drawn
// count on. A round begins at the first counted cast, which itself is not counted.
class ProbabilityItem {
public:
    ProbabilityItem() = default;
    explicit ProbabilityItem(std::shared_ptr<const SkillBase> skill) : mSkill(std::move(skill)) {}

    void AddCastCount();
    void SetCasted();
    void CaleCastRound(); // a new round
    bool IsCanCast() const;

    int SkillCastCount = 0;
    int SkillCastRound = 0;    // casts in the round; 0 or less for no round
    int NextSkillCastTime = 0; // the count from which the skill may run

private:
    void CheckRound();

    std::shared_ptr<const SkillBase> mSkill;
    bool isCasted = false;
    bool mIsInit = false;
};

} // namespace Orvan
