#pragma once

#include "base/SlotMap.h"

namespace Orvan {

// How often each hero has cast each of its skills since a battle, PVE or PVP, was last started.
inline SlotMap<int, SlotMap<int, int>> HeroSkillRecord;

} // namespace Orvan
