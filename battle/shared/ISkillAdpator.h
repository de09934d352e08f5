#pragma once

#include <memory>

#include "base/TypeInfo.h"
#include "battle/types/Skill.h"

namespace Orvan {

class AttributeBase;

// What damage, HP and buff code asks of any skill of both battles. Skills are made by `std::make_shared` and
// passed as plain pointers; whoever keeps one beyond the call takes `Keep(skill)`.
class ISkillAdpator : public Shared, public std::enable_shared_from_this<ISkillAdpator> {
    ORVAN_TYPE(ISkillAdpator, Shared)

public:
    virtual bool IsShowNormalBuffTip() const = 0;
    virtual AttributeBase* GetSource() const = 0; // null when there is none
    virtual eAttackDamageType GetDamageType() const = 0;
    virtual int GetSkillId() const = 0;
};

inline std::shared_ptr<ISkillAdpator> Keep(ISkillAdpator* skill) {
    return skill ? skill->weak_from_this().lock() : nullptr;
}

} // namespace Orvan
