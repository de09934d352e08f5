#include "battle/pvp/passive/PassiveTriggers.h"

namespace Orvan {

void PassiveCommonTrigger::Run(AttributeBase&, IBattleData&, AttributeBase*) {}

void TriggerCastHpChangeSkill::Run(AttributeBase&, IBattleData&, AttributeBase*) {}

void TriggerGotHit::Run(AttributeBase&, IBattleData&, AttributeBase*) {}

} // namespace Orvan
