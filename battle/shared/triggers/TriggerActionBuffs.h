#pragma once

#include "battle/shared/triggers/TriggerAction.h"

namespace Orvan {

// As many buffs for the struck entity as heroes of one camp fight on this side.
class TriggerActionAddBuffByCamp : public TriggerAction {
public:
    std::size_t GetValueCount() const override { return 2; }
    bool Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

class TriggerActionAddBuffWithSelectTarget : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

class TriggerActionAddBuffWithCondition : public TriggerActionWithConditionBase {
protected:
    bool RunAction(AttributeBase* source, AttributeBase& target, IBattleData& battleData) override;
};

// Settles the entity's periodic buffs of one attribute and hands them on to others.
class TriggerActionBuffDotAndTransfer : public TriggerActionWithSelectTargetBase {
protected:
    bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) override;
};

// Gives buffs of some entities, drawn at random, to others; the first ones may lose them.
class TriggerActionCopyBuff : public TriggerAction {
public:
    bool IsRowNeeded() const override { return true; }
    bool Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

} // namespace Orvan
