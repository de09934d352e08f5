/*
 * Tracks changes of a few attributes as bits in one number, and lets a trigger run only when the
 * entity holds it as a listener.
 */
#include "battle/shared/AttributeBase.h"

namespace Orvan {

ORVAN_DEFINE(ComBasicData)
ORVAN_DEFINE(ComIntData)
ORVAN_DEFINE(ComBoolData)
ORVAN_DEFINE(ComAttributeState)
ORVAN_DEFINE(CompTrigger)

unsigned ComAttributeState::Bit(int type) {
    // Each value has its own bit: HP and PVPAttackSpeed together give 5, and asking for HP leaves
    // 4.
    switch (type) {
    case eAttribute::HP:
        return 1;
    case eAttribute::AttackSpeed:
        return 2;
    case eAttribute::PVPAttackSpeed:
        return 4;
    default:
        return 0;
    }
}

bool ComAttributeState::IsChanged(int type) {
    const bool changed = (mChanged & Bit(type)) != 0;
    mChanged &= ~Bit(type);
    return changed;
}

void ComAttributeState::Update(AttributeBase& data, int /*now*/, IBattleData& /*datas*/) {
    // Asking uses up this flag, so later callers in the tick don't see it; the other two stay set.
    if (IsChanged(eAttribute::PVPAttackSpeed)) data.RefreshSkillAttackSpeed();
}

void CompTrigger::AddListener(IBattleTrigger& trigger) {
    if (!Has(trigger)) mListeners.push_back(&trigger);
}

bool CompTrigger::Has(const IBattleTrigger& trigger) const {
    return std::find(mListeners.begin(), mListeners.end(), &trigger) != mListeners.end();
}

void CompTrigger::Run(AttributeBase& en, IBattleData& datas, IBattleTrigger& type, AttributeBase* argument) {
    if (Has(type)) type.Run(en, datas, argument);
}

} // namespace Orvan
