#include "battle/behaviour/skills/SkillKinds.h"

#include "battle/behaviour/skills/PVESkill.h"

namespace Orvan {

std::shared_ptr<PVESkill> SkillKinds::Make(eSkill, int, float) {
    return nullptr;
}

} // namespace Orvan
