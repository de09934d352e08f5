/*
 * Reads a hero's place from the settings the first time it is asked for and keeps it in one table
 * per side. Later calls answer from the table until `Reload` empties both.
 */
#include "battle/pvp/grid/PVPStation.h"

#include <unordered_map>

#include "base/Error.h"
#include "battle/shared/EntityTypes.h"
#include "data/ConfigMgr.h"
#include "data/ConfigOther.h"

namespace Orvan {

namespace {

using Items = std::unordered_map<int, PVPStationItem>;

// References to the items stay valid while the tables grow, but not beyond `Reload`.
Items gAttackItem, gDefenseItem;

const PVPStationItem& Get(Items& items, int index, std::string_view side) {
    // Station 1 of the attackers has order 0 and is read from "pos_0_atk".
    const int order = index - 1;
    const auto known = items.find(order);
    if (known != items.end()) return known->second;
    PVPStationItem item{order, {}};
    const TextMap* places = Config::ConfigMgr::GetOtherConfig().GetDict("PVP_POS_DATA");
    const Value* place = places ? places->Find("pos_" + std::to_string(order) + std::string(side)) : nullptr;
    if (place) {
        const Vec3 pos = FromValue<Vec3>(*place);
        // Rounded to whole units; with the default rounding mode halves go to the even neighbour,
        // 2.5 to 2 and 3.5 to 4.
        item.Pos = {std::nearbyint(pos.x), std::nearbyint(pos.y), std::nearbyint(pos.z)};
    }
    // A place that isn't configured is kept too, so it is not looked for again.
    return items.emplace(order, item).first->second;
}

} // namespace

const PVPStationItem& PVPStation::GetAttackItem(int index) {
    return Get(gAttackItem, index, "_atk");
}

const PVPStationItem& PVPStation::GetDefenseItem(int index) {
    return Get(gDefenseItem, index, "_def");
}

const PVPStationItem& PVPStation::GetItem(int index, eBattleSide side) {
    if (side == eBattleSide::Attack) return GetAttackItem(index);
    if (side == eBattleSide::Defense) return GetDefenseItem(index);
    throw Error("pvp side error");
}

void PVPStation::Reload() {
    gAttackItem.clear();
    gDefenseItem.clear();
}

} // namespace Orvan
