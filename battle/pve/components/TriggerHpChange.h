#pragma once

#include "battle/shared/CompTrigger.h"

namespace Orvan {

// A monster's hit points have changed: a sheep that hits turn back counts them, and the third one ends it.
class TriggerHpChange : public IBattleTrigger {
public:
    void Run(AttributeBase& en, IBattleData& datas, AttributeBase* argument) override;
};

} // namespace Orvan
