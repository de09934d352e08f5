/*
 * Files events under the frame in which they are due and hands those of the current frame to the
 * controller, in the order they were added. A removed event is only blanked and stays in its list,
 * so positions do not shift while `Update` walks along it.
 */
#include "battle/pvp/events/PVPBattleRecordMgr.h"

#include "battle/pvp/PVPController.h"
#include "core/log/Logger.h"

namespace Orvan {

PVPBattleRecordMgr::Unit PVPBattleRecordMgr::AddBattleEvent(int time, ePVPBattleEvent ev, std::string arg) {
    Unit unit = CreateEvent(ev);
    if (!unit) {
        Logger::LogError("error battle event " + ToText(static_cast<int>(ev)));
        return nullptr;
    }
    unit->Type = static_cast<int>(ev);
    unit->Argument = std::move(arg);
    DictEvent[time].push_back(unit);
    return unit;
}

void PVPBattleRecordMgr::Update(PVPDatas& datas) {
    const std::vector<Unit>* units = DictEvent.Find(datas.Now());
    // The list is looked up again after each event, because running one may add others and move
    // the list in memory. An event added for the current frame meanwhile still runs in this pass.
    for (std::size_t i = 0; units && i < units->size(); units = DictEvent.Find(datas.Now()), ++i) {
        // A copy of the pointer, which keeps the unit alive even if the list changes while it
        // runs.
        const Unit unit = (*units)[i];
        if (unit->Type != 0) PVPController::Instance().ExcuteEvent(unit, datas);
    }
}

void PVPBattleRecordMgr::RemoveEvent(BattleEventUnit& unit) {
    unit.Type = 0;
    unit.Argument.clear();
}

} // namespace Orvan
