#pragma once

#include "battle/behaviour/targets/TargetResult.h"

namespace Orvan {

class BattleDatas;
class ComTarget;

namespace UtilBattle {
// Some attack types reach some defence types only, and buffs keep entities from being attacked at all.
bool IsCanAttack(const AttributeEntity& owner, const AttributeEntity& target);
} // namespace UtilBattle

// A step of a target selection. Sources add entities to the list they get, filters drop some, sorters bring
// them into an order, limiters keep a few.
class ICondition {
public:
    virtual ~ICondition() = default;

    // The new list, which may be `ret` itself. It lasts until the same condition runs again.
    virtual TargetResult& GetList(AttributeEntity& owner, BattleDatas& data, TargetResult& ret,
                                  const std::vector<int>& monsterTypes) = 0;
};

class ConSelectTarget : public ICondition {
public:
    static ComTarget& GetCom(const AttributeEntity& owner); // throws `NullReference` without one
    static bool CanSelect(const AttributeEntity& target);   // it stands on the ground
    // Only monsters of these types, when there are any; others pass.
    static bool CanSelectByMonsterType(const AttributeEntity& target, const std::vector<int>& monsterTypes);

protected:
    // Fills the own list with those that pass.
    template <class Test> TargetResult& Keep(const TargetResult& ret, Test&& test) {
        list.Clear();
        list.AddIf(ret, test);
        return list;
    }

    TargetResult list; // its own result
};

} // namespace Orvan
