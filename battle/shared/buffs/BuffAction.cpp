/*
 * Carries out the small operations listed by id in a buff's row. `RunActionWithCfg` looks up each
 * id, sorts it by type into work on the buff itself or on its owner's other buffs, and runs the
 * function that `Get` finds. The caller picks the part, so one list can be run in two steps,
 * before and after the buff is accepted.
 */
#include "battle/shared/buffs/BuffAction.h"

#include "base/Number.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/buffs/ComBuff.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using Row = Config::ConfigItemCfgBuffAction;

static void AddValuePercent(const Row& row, BuffBase& data, AttributeBase&, IBattleData&) {
    // A fraction, not a percentage: 0.5 turns a value of 50 into 75.
    data.data *= 1 + row.data;
}

static void AddDuration(const Row& row, BuffBase& data, AttributeBase&, IBattleData&) {
    data.Duration += UtilBattle::GetFrameByTime(row.data);
}

static void RemoveBuffByType(const Row& row, BuffBase&, AttributeBase& en, IBattleData& datas) {
    for (const int type : row.listRemove)
        if (ComBuff* holder = en.GetBuff()) holder->ClearBuffByType(en, type, datas);
}

static void RemoveBuffByConfigID(const Row& row, BuffBase&, AttributeBase& en, IBattleData& datas) {
    for (const int id : row.listRemove)
        if (ComBuff* holder = en.GetBuff()) holder->ClearBuffByConfigID(en, id, datas);
}

// The newest removable ones, as many as the row says. With 0 it takes all, unless the newest buff is fixed.
static void DeleteCanRemoveBuff(const Row& row, BuffBase&, AttributeBase& en, IBattleData& datas) {
    ComBuff* holder = en.GetBuff();
    if (!holder) return;
    // Collected first, since `RemoveBuff` changes the list being walked; the shared pointers also
    // keep the buffs alive until the second loop is done.
    std::vector<std::shared_ptr<Buff>> removed;
    for (const std::shared_ptr<Buff>& buff : holder->GetBuffLinkedList()) {
        if (buff->BuffConfig().cantRemove == 0) removed.push_back(buff);
        if (static_cast<int>(removed.size()) == TruncToInt(row.data)) break;
    }
    for (const std::shared_ptr<Buff>& buff : removed)
        holder->RemoveBuff(*buff, buff->BuffOwnerAttr.get(), datas);
}

BuffAction::Run BuffAction::Get(eActionType type) {
    // Indexed by the value of `eActionType`, so the order must match the enum.
    static constexpr Run actions[] = {AddValuePercent, AddDuration, RemoveBuffByType, RemoveBuffByConfigID,
                                      DeleteCanRemoveBuff};
    // A negative type becomes a huge index here and fails the range check like one too large.
    const auto index = static_cast<std::size_t>(type);
    return index < std::size(actions) ? actions[index] : nullptr;
}

void BuffAction::RunActionWithCfg(const std::vector<int>& list, AttributeBase& en, BuffBase& buff,
                                  IBattleData& battleDatas, Part part) {
    for (const int id : list) {
        const Row* row = Config::ConfigMgr::GetConfig<Config::ConfigCfgBuffAction>().GetItem(id);
        if (!row) continue;
        const auto type = static_cast<eActionType>(row->actionType);
        // Types 0 and 1 change the buff, later ones the owner's buffs; a new type has to be placed
        // on the right side of `AddDuration`.
        const Part own = type <= eActionType::AddDuration ? OnBuff : OnOwner;
        const Run action = part == All || part == own ? Get(type) : nullptr;
        if (action) action(*row, buff, en, battleDatas);
    }
}

} // namespace Orvan
