/*
 * Keeps the books on values that are used up while several buffs still count them as given. Settle
 * compares what was given with what is left and lowers the shares, and the two shield kinds end
 * themselves in Execute once their shield is spent.
 */
#include "battle/shared/buffs/kinds/ShieldBuffs.h"

#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/Attribute.h"
#include "data/Tables.h"

namespace Orvan {

void BuffAttributeCheckZero::Settle(AttributeBase& entity, const BuffPlace& place, int key) {
    if (key == eAttribute::Scale) return;
    const auto buffs = entity.GetBuff()->GetBuffLinkedList();
    std::vector<Share*> shares; // the oldest first
    // Ends up as all shares minus what is left. Shares of 50 and 30 with 45 left make 35 used: the
    // older share drops to 15 and the newer keeps its 30.
    double used = -place.get(entity, key);
    const auto add = [&](Buff& buff) {
        auto* other = dynamic_cast<BuffAttributeCheckZero*>(&buff);
        if (!other || !other->mIsGiving) return;
        for (Share& share : other->mShares) {
            if (share.place != &place || share.key != key) continue;
            shares.push_back(&share);
            used += share.amount;
        }
    };
    // A buff that ends is no longer held in the list, so it is added by hand, and is charged
    // first.
    if (!IsHeld()) add(*this); // it ends
    for (auto buff = buffs.rbegin(); buff != buffs.rend(); ++buff)
        add(**buff);
    for (Share* share : shares) {
        if (used <= 0) return;
        // A negative share gives a part of 0 and stays as it is.
        const double part = std::clamp(share->amount, 0.0, used);
        share->amount -= part;
        used -= part;
    }
}

void BuffAttributeDamageShield::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffAttributeCheckZero::Execute(entity, datas);
    if (entity.DamageShield() <= 0) RemoveSelf(datas);
}

void BuffAttributeOverloadShield::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffAttributeCheckZero::Execute(entity, datas);
    const std::vector<int>& most = BuffConfig().listInt;
    // A row without a number sets no limit.
    if (most.empty() || entity.OverloadShieldCount() < static_cast<float>(most.front())) return;
    RemoveSelf(datas);
    entity.SetOverloadShieldCount(0);
}

void BuffAttributeOverloadShield::OnChange(AttributeBase& entity) {
    // The count belongs to the owner, not to one buff, so it is cleared only when no other buff of
    // the kind still needs it.
    if (!mIsGiving && !OtherInForce(entity)) entity.SetOverloadShieldCount(0);
}

} // namespace Orvan
