#pragma once

#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/skills/ComSkills.h"

namespace Orvan {

class PVPDatas;

// The skills of a PVP entity, and whose turn it is.
class ComPVPSkills : public ComSkills<PVPSkillBase>, public IComUpdate {
    ORVAN_TYPE(ComPVPSkills, SkillHolder)

public:
    bool IsAddBulletWithBuff = false; // stored bullets spread buffs
    Ref<PVPEntity> LastHitEntity;
    std::shared_ptr<PVPSkillBase> LastHitTargetSkill;
    Skill LastCastSkill; // steps on although it has left the groups
    int RoundCastCount = 0;
    int RoundCount = -1; // no rounds

    PVPSkillBase* ActiveSkill() { return GetFirstSkill(eSkillTriggerType::Active); }
    PVPSkillBase* NormalSkill() { return GetFirstSkill(eSkillTriggerType::NormalSkill); }
    bool IsCasting(PVPEntity& en) const;

    Skill AddSkillByID(int id, PVPEntity& en);
    void AddRoundSkill(int skillID, int index, PVPEntity& entity);
    Skill CreateSkillById(int configId, float rangeRate) override;

    bool TryCastRoundSkill(PVPEntity& en, PVPDatas& datas);
    bool TryCastProbabilitySkill(PVPEntity& en, PVPDatas& datas);
    bool TryCastCDSkill(PVPEntity& en, PVPDatas& datas);
    void DoForRound();
    void Clear();

    bool SetAllSkillEnd(PVPDatas& datas);
    void OnEntityDead(PVPEntity& en, PVPDatas& datas);
    void RefreshAttackSpeed();
    void Update(AttributeBase& data, int now, IBattleData& datas) override;
};

} // namespace Orvan
