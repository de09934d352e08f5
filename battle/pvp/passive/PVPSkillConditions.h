#pragma once

#include <memory>
#include <vector>

#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Target.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgPVPCondition;
}

// Questions about a hero, by the rows of a table: triggers and buffs ask them before they act.
class PVPConditionCom final : public IBattleCondition {
public:
    explicit PVPConditionCom(
        const std::vector<int>& list); // a row that is no condition is logged and left out

    // All of them, in order, up to the first that fails.
    bool IsValid(AttributeBase& entity, ISkillAdpator* skill) override;

private:
    std::vector<const Config::ConfigItemCfgPVPCondition*> _listCond;
};

// Draws against the skill's chance.
bool PVPSkillConditionCheckProbability(ISkillAdpator* skill);

struct PVPCondMgr {
    template <class T> static bool Calc(T lhs, T rhs, eOPType opType) {
        switch (opType) {
        case eOPType::Greater:
            return lhs > rhs;
        case eOPType::Less:
            return lhs < rhs;
        case eOPType::GreaterOrEqual:
            return lhs >= rhs;
        case eOPType::LessOrEqual:
            return lhs <= rhs;
        case eOPType::Equals:
            return lhs == rhs;
        case eOPType::NotEqual:
            return lhs != rhs;
        }
        return false;
    }
};

} // namespace Orvan
