#include "battle/pvp/skills/PVPHalfPauseMgr.h"

#include <algorithm>

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

bool PVPHalfPauseMgr::IsAnyHalfPausingNow() {
    return !mHalfPausing.empty() || FocusMgr::IsFocusing();
}

bool PVPHalfPauseMgr::IsEntityHalfPausing(const PVPEntity* entity) {
    return entity && (std::ranges::find(mHalfPausing, entity) != mHalfPausing.end() ||
                      entity->ID() == FocusMgr::CurrentID);
}

void PVPHalfPauseMgr::Clear() {
    mHalfPausing.clear();
}

} // namespace Orvan
