#pragma once

#include <memory>
#include <vector>

#include "base/Value.h"
#include "battle/types/Skill.h"

namespace Orvan {

class AttributeBase;
class IBattleData;
class SkillBase;
class TriggerAction;

// The trigger effects of one skill or buff, by the moment at which they run.
class ComTriggerEffect {
public:
    ComTriggerEffect();
    ~ComTriggerEffect();

    // From the entries of a skill's row: moment, trigger type, numbers.
    void InitByList(AttributeBase& en, const ValueList& list, SkillBase* sourceSkill);
    // From rows of the trigger-effect table.
    void InitByIDList(AttributeBase& en, const std::vector<int>& idList, SkillBase* sourceSkill);

    // Which hit of a cast comes now: effects with a count limit run for the first ones only.
    void SetDamageIndex(eTriggerTimeType type, int index);

    // True when an effect did something; with `isRunSingle` it is the last one to run. `target` is whom the
    // moment is about, if anybody.
    bool RunTriggerEffect(eTriggerTimeType timeType, AttributeBase& en, IBattleData& battleDatas,
                          bool isRunSingle, AttributeBase* target);

private:
    struct Moment {
        eTriggerTimeType type;
        int damageIndex = -1; // not told
        std::vector<std::unique_ptr<TriggerAction>> actions;
    };

    Moment& Of(eTriggerTimeType type);
    // Logs an action that lacks numbers, and leaves it out.
    void Add(eTriggerTimeType type, AttributeBase& en, std::unique_ptr<TriggerAction> action,
             const char* table, int rowId);

    std::vector<Moment> mMoments;
};

} // namespace Orvan
