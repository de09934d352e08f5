#pragma once

#include <memory>

#include "battle/types/Skill.h"

namespace Orvan {

class PVESkill;

// The class of each kind of skill; `SkillKinds.cpp` names them all.
struct SkillKinds {
    // Null when the kind has no class.
    static std::shared_ptr<PVESkill> Make(eSkill type, int skillId, float range);
};

} // namespace Orvan
