#pragma once

#include <string>

namespace Orvan {

class Value;

// Gives heroes their looks and values, by id, for the scripts that set up a fight. Nothing happens when
// nobody has the id.
class PVPHeroSetup {
public:
    static void AddWeapon(int id, const std::string& key, const std::string& value);
    static void AddDecoration(int id, const std::string& key, const std::string& value); // before it enters
    static void AddAnimEffect(int id, int state, int effectId);
    static void ShowReserveModel(int id, float posX, float posY, float posZ, float scaleX, float scaleY,
                                 float scaleZ, float eularX, float eularY, float eularZ);

    static void SetRoleName(int id, const std::string& name);
    static void SetRoleIcon(int id, const std::string& icon);
    static void SetRoleQuality(int id, const std::string& q);
    static void SetRoleQualityIcon(int id, const std::string& qualityIcon);
    static void SetRoleResPath(int id, const std::string& q);
    static void SetRoleDamageType(int id, int t);
    static void SetRoleConfigId(int id, int configId);
    static void SetRoleScaleAndBoss(int id, float s, bool isBoss);
    static void SetRolePos(int id, float x, float y, float z);
    static void SetRoleSearchRange(int id, float range);
    static void SetRoleUnHurt(int id, float d);
    static void SetRolePenetration(int id, float d);
    static void SetRolePhyDef(int id, float d);
    static void SetRoleMagDef(int id, float d);
    static void SetRoleCritFactor(int id, float d);
    static void SetTalentSkillProbability(int id, float d);
    static void SetRoleAtkSpeed(int, float) {} // fixed when the hero is made
    static void SetRoleEscapeBubble(int id, const Value& bubbleUnit);
    static void SetRoleRandomBubble(int id, const Value& data, float interval); // seconds
    static void SetDataByID(int id, int attributeType, float data);
};

} // namespace Orvan
