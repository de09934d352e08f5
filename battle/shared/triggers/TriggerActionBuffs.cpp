/*
 * Trigger effects that hand buffs to battle entities, all ending in BuffMgr::AddBuff. The buff ids
 * come from the effect's value list, from its Config row, or from buffs already present on
 * entities. The RunAction forms receive their target ready-made, while the Run form that copies
 * buffs picks its own givers and receivers. False is returned where the hero battle or a needed
 * source is absent; adding no buff at all still counts as true.
 */
#include "battle/shared/triggers/TriggerActionBuffs.h"

#include "base/Number.h"
#include "battle/shared/AttributeBase.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/buffs/kinds/HpBuffs.h"
#include "battle/shared/skills/SkillBase.h"
#include "data/Tables.h"

namespace Orvan {

using Buffs = std::vector<std::shared_ptr<Buff>>;

bool TriggerActionAddBuffByCamp::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) {
    IHeroBattle* heroes = IBattle::Heroes();
    if (!heroes) return false;
    const int buff = RoundEvenToInt(At(Values, 0));
    const int count = heroes->GetCampCount(en.GetSide(), RoundEvenToInt(At(Values, 1)));
    // A null target or a count of zero skips the loop, and the effect still reports success.
    for (int i = 0; target && i < count; ++i)
        BuffMgr::AddBuff(buff, en, *target, nullptr, battleDatas);
    return true;
}

bool TriggerActionAddBuffWithSelectTarget::RunAction(AttributeBase& source, AttributeBase& target,
                                                     IBattleData& battleData) {
    for (const int id : Config->buffIDList)
        BuffMgr::AddBuff(id, source, target, SourceSkill, battleData);
    return true;
}

bool TriggerActionAddBuffWithCondition::RunAction(AttributeBase* source, AttributeBase& target,
                                                  IBattleData& battleData) {
    if (!source) return false;
    for (const int id : Config->buffIDList)
        BuffMgr::AddBuff(id, *source, target, nullptr, battleData);
    return true;
}

bool TriggerActionBuffDotAndTransfer::RunAction(AttributeBase& source, AttributeBase& target,
                                                IBattleData& battleData) {
    // Settling comes first, so receivers are picked from the state it leaves behind. The shared
    // pointers keep each settled buff readable for its id below, even if its holder has dropped
    // it.
    const Buffs settled = BuffDot::CalcBuffDot(source, Config->buffDotAttrType, battleData, SourceSkill);
    const auto receivers = SelectTargets(target, Config->buffDotTransferTargetID, false);
    for (const std::shared_ptr<Buff>& buff : settled)
        for (AttributeBase* receiver : receivers)
            BuffMgr::AddBuff(buff->BuffConfigId, source, *receiver, SourceSkill, battleData);
    return true;
}

bool TriggerActionCopyBuff::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase*) {
    const bool isWithAttacker = Config->isWithAttacker == 1;
    const auto from = SelectTargets(en, Config->targetID, isWithAttacker);
    const auto to = SelectTargets(en, Config->buffTransferTargetID, isWithAttacker);
    // The steal check takes precedence over the transfer check. With neither flag set nothing is
    // selectable, so nothing is copied.
    const auto isSelectable = [this](const Buff& buff) {
        if (Config->isCheckBuffCanSteal > 0) return buff.BuffConfig().isCantSteal == 0;
        return Config->isCheckBuffCanTransfer > 0 && buff.BuffConfig().isCantTransfer == 0;
    };

    const int most = Config->totalTransferBuffCount;
    Buffs selected;
    const auto count = [&selected] { return static_cast<int>(selected.size()); };
    for (AttributeBase* entity : from) {
        ComBuff* holder = entity->GetBuff();
        if (!holder) continue;
        const int start = count();
        // A copy of the list is drawn from, so erasing a drawn entry does not touch the holder.
        Buffs left = holder->GetBuffLinkedList();
        while (!left.empty()) {
            const auto at = left.begin() + PVPRndUtil::RangeIncludeEnd(0, static_cast<int>(left.size()) - 1);
            if (isSelectable(**at)) selected.push_back(*at);
            left.erase(at);
            // With 2 per unit and 3 in total, the first entity gives two buffs, the second one,
            // and the search ends there.
            if (count() - start >= Config->singleUnitTransferBuffCount || count() >= most) break;
        }
        // Starting at this entity's first pick keeps buffs chosen from earlier entities out of the
        // removal. The selection still owns the removed buffs, which are read again below.
        for (int i = start; Config->isDeleteBuff > 0 && i < count(); ++i)
            holder->RemoveBuff(*At(selected, i), entity, battleDatas);
        if (count() >= most) break;
    }

    for (AttributeBase* receiver : to) {
        for (const std::shared_ptr<Buff>& buff : selected) {
            const AttributeBase* owner = buff->BuffOwnerAttr.get();
            const bool isWhole = Config->isUseConfigDuration > 0 || !owner;
            // The time left is measured on the clock of the buff's owner. Without an owner there
            // is no such clock, so -1 is passed as when the configured duration is wanted.
            const int duration = isWhole ? -1 : buff->GetLeftTime(owner->GetMyTimeNow());
            BuffMgr::AddBuff(buff->BuffConfigId, en, *receiver, SourceSkill, battleDatas, duration, receiver);
        }
    }
    return true;
}

} // namespace Orvan
