#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// A total that is used up meanwhile: taking the rest back never leaves less than nothing.
class BuffAttributeCheckZero : public BuffBase {
public:
    using BuffBase::BuffBase;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;
};

// Ends with the shield that it gave.
class BuffAttributeDamageShield : public BuffAttributeCheckZero {
public:
    using BuffAttributeCheckZero::BuffAttributeCheckZero;
    void Execute(AttributeBase& entity, IBattleData& datas) override;
};

// Absorbs as many too heavy hits as the row says.
class BuffAttributeOverloadShield : public BuffAttributeCheckZero {
public:
    using BuffAttributeCheckZero::BuffAttributeCheckZero;
    void Execute(AttributeBase& entity, IBattleData& datas) override;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;
};

} // namespace Orvan
