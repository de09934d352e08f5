#pragma once

namespace Orvan {

class AttributeEntity;
class AttributeTower;

// Gives skills and energy to entities. Times are seconds, those of the skill's row when negative.
class BattleSkills {
public:
    static void AddSkillById(AttributeEntity& tower, int skillId, float cdFactor); // by the row's trigger
    static void AddNormalSkill(AttributeEntity& attr, int skillId, float rangeRate, float waitCD,
                               float exeCD);
    static void AddSingleUseSkill(AttributeEntity& attr, int skillId, float rangeRate, float waitCD,
                                  float exeCD);
    static void AddDeadSkill(AttributeEntity& attr, int skillId);
    static void AddProbabilitySkill(AttributeEntity& attr, int skillId);
    static void AddActiveSkillByTower(AttributeEntity& tower, int skillId, float x, float y, float z,
                                      float attackRangeRate, float cdFactor);
    static void AddArtifactSkill(AttributeEntity& en, int skillId, float cdFactor);
    static void AddArtifactSkill(int skillId, int side, float cdFactor); // makes the side's holder
    static void AddEndPointsSkillByTriggerSkill(int skillId);
    static void SetSkillRange(AttributeEntity& tower, int skillID, float rate); // adds it
    static void ClearSkillCD(AttributeEntity& data, int skillid);
    static void AddAOERange(AttributeEntity& en, float range); // to the present total, buffs included

    // Energy; a tower's `UniqueId` is the scripts'
    static void AddTowerEnergy(AttributeTower& tower, int energy);
    static int GetTowerEnergy(int towerUniqueId);              // 0 when there is no such tower
    static void AddEnergyForTower(int atkId, int energyCount); // of an entity's id
    static bool IsCanCastFirstActiveSkill(int idEntity);       // and not yet the second one
    static bool IsCanCastSecondActiveSkill(int idEntity);
    static bool IsCanCastSkill(int attributeID); // the current one, at somebody
};

} // namespace Orvan
