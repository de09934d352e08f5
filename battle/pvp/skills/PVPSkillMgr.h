#pragma once

#include <memory>
#include <vector>

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPSkillBase;

// Makes skills and starts casts. Nothing happens when the entity has no skill of the kind.
class PVPSkillMgr {
public:
    // A skill of the class that its row names, without an owner.
    static std::shared_ptr<PVPSkillBase> GetSkill(int id);

    // Aims and casts: the skill's range becomes the entity's.
    static void CastSkill(PVPEntity& en, PVPSkillBase* skill, PVPDatas& datas, bool doSelectTarget);
    static void SelectTargetsByCastSkill(std::vector<int>& list, int target, PVPEntity& en, PVPDatas& datas);
    static void SelectTargets(PVPEntity& en, PVPSkillBase& skill, PVPDatas& datas); // the same, for the skill
    static void SetRange(PVPEntity& en, const PVPSkillBase& skill);

    static void CastNormalSkill(PVPEntity& en, PVPDatas& datas); // at whom the entity goes for
    static void CastDieSkill(PVPEntity& en, PVPDatas& datas);
    static void CastDeadlyHitSkill(PVPEntity& en, PVPDatas& datas); // by chance
    static void CastOtherSkill(PVPEntity& en, int skillId, PVPDatas& datas);
    static void CastBattleStart(PVPEntity& en, PVPDatas& datas); // one a call, each once
    static void Clear();                                         // between battles
};

} // namespace Orvan
