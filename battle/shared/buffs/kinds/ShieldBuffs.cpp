#include "battle/shared/buffs/kinds/ShieldBuffs.h"

#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/Attribute.h"
#include "data/Tables.h"

namespace Orvan {

void BuffAttributeCheckZero::RemoveCalc(AttributeBase& entity, IBattleData& datas) {
    BuffBase::RemoveCalc(entity, datas);
    if (ComBuff::GetTotal(entity, mBuffAttType) < 0) ComBuff::SetTotal(entity, mBuffAttType, 0);
}

void BuffAttributeDamageShield::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffAttributeCheckZero::Execute(entity, datas);
    if (entity.DamageShield() <= 0) RemoveSelf(datas);
}

void BuffAttributeOverloadShield::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffAttributeCheckZero::Execute(entity, datas);
    const std::vector<int>& most = BuffConfig().listInt;
    if (most.empty() || entity.OverloadShieldCount() < static_cast<float>(most.front())) return;
    RemoveSelf(datas);
    entity.SetOverloadShieldCount(0);
}

void BuffAttributeOverloadShield::RemoveCalc(AttributeBase& entity, IBattleData& datas) {
    BuffAttributeCheckZero::RemoveCalc(entity, datas);
    entity.SetOverloadShield(0);
}

} // namespace Orvan
