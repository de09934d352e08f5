#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// A value that hits or taps use up meanwhile. What has gone is charged to the oldest buffs, so that none
// takes back what another one gave.
class BuffAttributeCheckZero : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void Settle(AttributeBase& entity, const BuffPlace& place, int key) override;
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

protected:
    void OnChange(AttributeBase& entity) override;
};

} // namespace Orvan
