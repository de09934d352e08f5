#pragma once

#include "base/Math.h"

namespace Orvan {

enum class eBattleSide : int;

// A hero's place in the line-up.
struct PVPStationItem {
    int Order = 0; // from 0
    Vec3 Pos;
};

// The line-up of both sides; stations count from 1. They are read once a battle. A station that is not
// configured lies at the origin.
struct PVPStation {
    static const PVPStationItem& GetAttackItem(int index);
    static const PVPStationItem& GetDefenseItem(int index);
    static const Vec3& GetAttackPos(int index) { return GetAttackItem(index).Pos; }
    static const Vec3& GetDefensePos(int index) { return GetDefenseItem(index).Pos; }
    // Throws for any other side.
    static const PVPStationItem& GetItem(int index, eBattleSide side);
    static void Reload(); // for the next battle
};

} // namespace Orvan
