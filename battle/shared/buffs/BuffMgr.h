#pragma once

#include <memory>
#include <vector>

#include "battle/types/Buff.h"
#include "battle/types/Skill.h"

namespace Orvan {

class AttributeBase;
class Buff;
class BuffBase;
class IBattleData;
class ISkillAdpator;

// The one way by which buffs come into being: from their row, a source and a defender. Logs what it refuses
// for a fault in the tables.
class BuffMgr {
public:
    // Adds the buff, after the row's delay, to the entity that the row selects, or to `forceTarget`.
    // `forceDuration` counts frames; -1 takes the row's.
    static void AddBuff(int id, AttributeBase& attacker, AttributeBase& defense, ISkillAdpator* sourceSkill,
                        IBattleData& datas, int forceDuration = -1, AttributeBase* forceTarget = nullptr);

    // A buff that is on nobody yet; null when there is no such row.
    static std::shared_ptr<Buff> GetBuff(int id, int now, bool showBuffTip, AttributeBase& atkPlayer,
                                         AttributeBase& defPlayer, ISkillAdpator* sourceSkill,
                                         IBattleData& datas, int forceDuration);
    static std::shared_ptr<BuffBase> GetBuff(int duration, int now, int interval, eMathType mathType,
                                             float value, int eAttr, int id, eBuffExecuteType exeBuff,
                                             AttributeBase& atkPlayer);
    // Hands a built buff to its target.
    static void AddBuff(const std::shared_ptr<Buff>& buff, ISkillAdpator* sourceSkill,
                        AttributeBase& attacker, AttributeBase& defense, AttributeBase& target,
                        IBattleData& datas);

    // The hit that a buff remembers of its skill.
    static int GetDamage(eAttackDamageType damegeType, AttributeBase& attacker, AttributeBase& defense);
    // The entity's buff total of the attribute that the row changes.
    static float GetCurBuffValue(int buffId, AttributeBase& entity);

    // The lists of a skill's row: at a hit, before the cast, at a kill, and to one random target.
    static void AddBuffByCastTarget(int skillId, AttributeBase& attacker, AttributeBase& defense,
                                    ISkillAdpator* skillSource, IBattleData& datas);
    static void AddBuffBySkillBefore(int skillId, AttributeBase& attacker, AttributeBase& defense,
                                     ISkillAdpator* skillSrc, IBattleData& datas);
    static void AddBuffBySkillAfter(int /*skillId*/, AttributeBase& /*attacker*/, AttributeBase& /*defense*/,
                                    ISkillAdpator* /*skillSrc*/) {} // rows have no such list
    static void AddBuffByKillMonster(int skillId, AttributeBase& attacker, AttributeBase& defense,
                                     ISkillAdpator* skillSrc, IBattleData& datas);
    template <class List>
    static void AddRndBuffByCastTarget(int skillId, AttributeBase& attacker, const List& targetList,
                                       ISkillAdpator* skill, IBattleData& datas) {
        const int at = DrawRndTarget(skillId, static_cast<int>(targetList.size()));
        if (at >= 0) AddRndBuffs(skillId, attacker, *targetList[static_cast<std::size_t>(at)], skill, datas);
    }

private:
    static int DrawRndTarget(int skillId, int count); // -1 when the row has no random buffs
    static void AddRndBuffs(int skillId, AttributeBase& attacker, AttributeBase& target, ISkillAdpator* skill,
                            IBattleData& datas);
};

class BuffUtil {
public:
    // One random hero of the entity's side that has debuffs loses them all. PVP only.
    static void RemoveRandomAllyDebuff(AttributeBase& entity, IBattleData& datas);
};

} // namespace Orvan
