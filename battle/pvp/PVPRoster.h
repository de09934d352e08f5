#pragma once

#include "base/Enum.h"
#include "base/Math.h"

namespace Orvan {

class ISkillAdpator;
class PVPEntity;
class PVPEntityRole;
enum class eBattleSide : int;

ORVAN_ENUM(ePVPEntityType, Role = 0, Boss = 1, Clone = 2, Reserve = 3)

// Makes the heroes, and lets them and all others come to the field and leave it.
class PVPRoster {
public:
    // Give the id; 0, and an error, for data out of range.
    static int AddGenerals(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge,
                           float crit, float antiCrit, int hp, int maxHp, int time, int damageType,
                           int entityType, int Camp, int level);
    static int AddReserveRole(int index, int side, int phyAtk, float moveSpeed, int hitRate, int dodge,
                              float crit, float antiCrit, int hp, int maxHp, int time, int damageType,
                              int entityType, int Camp, int level, int appearEffectID,
                              int preshowDisappearEffectID);
    static bool IsReserveHeroInBattle(int id);
    static void SetSource(PVPEntity& from, PVPEntity& newAttr); // the one that has made `from`, or `from`
    static void RebornDeadRole(PVPEntity* entity, float hpPercent, ISkillAdpator* sourceSkill);
    static bool BringBack(PVPEntity& entity, int hp, ISkillAdpator* sourceSkill); // false: it has not left
    // A free place beside the hero, for a guest if there is one already; the origin without any.
    static Vec3 GetRolePos(const PVPEntity& sourceEntity, int guestId = 0);

    // Those who wait; false keeps them waiting
    static bool HandleAddHero(PVPEntity& entity);
    static bool HandleAddOther(PVPEntity& entity);

    // Every frame
    static void CheckAddDelayLogic();
    static void CheckDeleteLogic();

private:
    // What a hero is made of.
    struct RoleData {
        int index, side, phyAtk;
        float moveSpeed;
        int hitRate, dodge;
        float crit, antiCrit;
        int hp, maxHp, damageType, entityType, Camp, level;
    };

    static PVPEntityRole* MakeRole(const RoleData& data);
    static bool IsFull(const PVPEntity& next);
    static bool Enter(PVPEntity& entity, int now);
    static void OnHeroDead(PVPEntityRole& hero);
    static void CheckReserveRoleBySide(eBattleSide side);
    static void DeleteEntity(PVPEntity& entity);
};

} // namespace Orvan
