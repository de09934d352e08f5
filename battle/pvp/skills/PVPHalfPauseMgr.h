#pragma once

#include <vector>

#include "base/Object.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPSkillBase;

// While an active skill is shown, only its caster and what the caster has made go on. Who else is part of it
// is masked: shown in full light.
class PVPHalfPauseMgr {
public:
    // Casts an active skill and holds the others for its pause time.
    static void CastSkillWithHalfPauseCheck(PVPEntity& en, PVPSkillBase* skill, PVPDatas& datas);
    static void ReleaseLock(); // after a cast that came to nothing: the next active skill need not wait
    static void Clear();

    static bool IsAnyHalfPausingNow();
    static bool IsEntityHalfPausing(const PVPEntity* entity);  // it goes on; false for null
    static bool IsSkillHalfPausing(const PVPSkillBase* skill); // false for null
    static bool IsMasked(int id);
    static bool IsTargetHalfPausing(int id) { return !IsAnyHalfPausingNow() || IsMasked(id); }
    static bool IsCurrent(int id); // the caster without a body
    static bool IsCanDisplayHPBar(int id) { return IsTargetHalfPausing(id) && !IsCurrent(id); }

    static void AddMask(int targetID);
    static void ClearActiveSkillTarget(PVPDatas& datas); // all masks
    static void ClearPause();

private:
    struct Pause {
        const PVPEntity* entity;
        std::shared_ptr<PVPSkillBase> skill;
    };

    static bool DoSkillHalfPauseFx(PVPEntity& entity, PVPSkillBase& skill, PVPDatas& datas);
    static void FinishHalfPause(PVPEntity* entity, PVPSkillBase& skill, PVPDatas& datas);

    static inline std::vector<Pause> mPauses;
    static inline std::vector<int> _listMasked;
};

// The same for casters without a body.
class FocusMgr {
public:
    static inline int CurrentID = -1; // of the caster; -1 without any

    static bool IsFocusing() { return CurrentID != -1; }
    static void SetFocus(int id, int focusFrames);
    static void Clear() { CurrentID = -1; }
};

} // namespace Orvan
