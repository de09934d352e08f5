#pragma once

#include "base/SlotMap.h"
#include "battle/types/Skill.h"

namespace Orvan {

class ISkillAdpator;
class PVPEntity;

// Every HP change of a PVP battle goes through here, and is counted for the scripts.
class PVPDamageUtil {
public:
    using Sums = SlotMap<int, int>; // by the heroes' config ids

    static PVPDamageUtil& Instance();

    Sums mAttacksDamageDic, mDefensesDamageDic; // dealt
    Sums _healAttackDic, _healDefensesDic;
    Sums mAttacksSumGotDamageDic, mDefensesSumGotDamageDic; // taken

    void Reset();
    // Heals `def` by a positive value and hurts it by a negative one.
    void Note(PVPEntity* atk, PVPEntity* def, int value, ISkillAdpator* skill, bool isFromSelf);

    // The damage of a hit with so much attack.
    static int Damage(eAttackDamageType type, int atk, PVPEntity& attacker, PVPEntity& defender,
                      bool isRealDamage);
    // Deals it as it is; a negative one heals.
    static void AddDamageToEntity(PVPEntity* atk, PVPEntity& def, int damage, bool isShowUI,
                                  ISkillAdpator* skill, bool isFromSelf);
};

} // namespace Orvan
