#pragma once

#include <vector>

namespace Orvan {

class PVPEntity;

// While an active skill is shown, only its caster and what the caster has made go on.
class PVPHalfPauseMgr {
public:
    static bool IsAnyHalfPausingNow();
    static bool IsEntityHalfPausing(const PVPEntity* entity); // it goes on; false for null
    static void Clear();

private:
    static inline std::vector<const PVPEntity*> mHalfPausing;
};

// The same for casters without a body.
class FocusMgr {
public:
    static inline int CurrentID = -1; // of the caster; -1 without any

    static bool IsFocusing() { return CurrentID != -1; }
    static void Clear() { CurrentID = -1; }
};

} // namespace Orvan
