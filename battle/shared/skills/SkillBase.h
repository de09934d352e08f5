#pragma once

#include <span>

#include "battle/shared/ISkillAdpator.h"

namespace Orvan {

class ComTriggerEffect;
class IBattleData;

namespace Config {
class ConfigItemCfgSkill;
}

// What the skills of both battles have in common: the row, the cast rhythm and the trigger effects.
class SkillBase : public ISkillAdpator {
    ORVAN_TYPE(SkillBase, ISkillAdpator)

public:
    explicit SkillBase(int configId);
    ~SkillBase() override;

    const int SkillConfigId;
    eSkillTriggerType SkillTriggerType = eSkillTriggerType::NormalSkill; // the group it lies in
    int Probability = 0;                                                 // percent
    float ExecuteFrame = 10, WaitFrame = 30;                             // with the attack speed
    int ConfigWaitFrame = 30, ConfigExecuteFrame = 10;                   // without

    // The skill's row; one of defaults when the table has none.
    const Orvan::Config::ConfigItemCfgSkill& Config() const { return mConfig; }
    bool IsNormalSkill() const { return SkillTriggerType == eSkillTriggerType::NormalSkill; }
    bool IsProbabilitySkill() const { return SkillTriggerType == eSkillTriggerType::ProbabilitySkill; }
    int GetSkillId() const override { return SkillConfigId; }
    virtual int GetRealProbability() const = 0; // percent, with the owner's bonus

    // Those of a row's buffs that this hit adds.
    virtual std::span<const int> GetHitBuffs(std::span<const int> buffArr) const { return buffArr; }

    bool IsHasCDPointData() const { return CDPointDataCount() > 0; }
    int CDPointDataCount() const;
    int GetCDPointValue(int index) const; // throws `IndexRange`
    float GetCDPointValueByPercent(int index) const {
        return static_cast<float>(GetCDPointValue(index)) * 0.01f;
    }

    // How many things a cast makes at once: the row's `count`, or another of its numbers (`UtilBattle::Cut`).
    int VolleyCount() const;
    int Cut(int count, const char* column) const;

    // Makes the trigger effects of the row and registers their moments on the entity.
    void InitTriggerEffect(AttributeBase& en);
    // Runs those of one moment. True when one of them did something.
    bool RunTriggerEffect(eTriggerTimeType timeType, AttributeBase& en, IBattleData& battleDatas,
                          AttributeBase* target = nullptr);
    // Tells them which of a cast's bullets hits.
    void SetTriggerEffectIndex(eTriggerTimeType type, int bulletIndex);

private:
    const Orvan::Config::ConfigItemCfgSkill& mConfig;
    std::unique_ptr<ComTriggerEffect> _comTriggerEffect;
};

} // namespace Orvan
