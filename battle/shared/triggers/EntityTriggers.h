#pragma once

#include "battle/shared/CompTrigger.h"

namespace Orvan {

// Listeners for the events of single entities. They hold nothing of their own: each class has one object,
// which all entities share.

// A skill is cast, or has added one of its buffs: its trigger effects of that moment run.
class TriggerTimeCastSkill : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

class TriggerTimeDamageAddBuff : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

// The entity's view changes its model, and back.
class TriggerChangeShape : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

class TriggerShapeChangeBack : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;
};

} // namespace Orvan
