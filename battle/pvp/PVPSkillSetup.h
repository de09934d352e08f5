#pragma once

#include <memory>

namespace Orvan {

class PVPSkillBase;

// Gives skills to heroes and to the casters besides them. A skill without a row is an error, and left out.
class PVPSkillSetup {
public:
    static std::shared_ptr<PVPSkillBase> AddSkill(int id, int skillId); // null when nobody has the id
    static void AddRoundSkill(int id, int skillID, int roundIndex);
    static void SetSkillRound(int id, int round);
    static int AddArtifactSkill(int skillId, int side, int atk); // these two give the caster's id
    static int AddElfSkill(int side, int skillId);
    static void AddGodSkill(int skillId);
};

} // namespace Orvan
