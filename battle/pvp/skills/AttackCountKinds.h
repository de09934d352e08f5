#pragma once

#include "battle/types/Skill.h"

namespace Orvan {

class PVPDatas;
class PVPEntity;
class PVPEntityBullet;
class PVPSkillBase;

// A hit by a bullet of the skill.
struct CountedHit {
    PVPSkillBase& skill;
    PVPEntity &attacker, &defender;
    PVPEntityBullet& bullet;
    PVPDatas& datas;
    int damage; // may be changed
};

// What a skill does at every so many casts of it, by the type in its row. A moment that the kind leaves out
// has nothing of it. What belongs to a step of the damage itself stands there, in PVPActionDamage.cpp.
struct AttackCountKind {
    eAttackCountTrigger type = eAttackCountTrigger::None;

    // At the casts that count.
    void (*atCast)(PVPSkillBase& skill, PVPEntity& caster, PVPDatas& datas) = nullptr;
    bool (*isFollowed)(PVPEntity& caster, PVPEntity& target) = nullptr; // by the sub skill
    void (*atHit)(CountedHit& hit) = nullptr;
    void (*atDodge)(PVPEntityBullet& bullet) = nullptr;

    // At every cast.
    void (*atEveryHit)(CountedHit& hit) = nullptr;
    void (*atSameTarget)(PVPSkillBase& skill, PVPEntity& owner, PVPDatas& datas) = nullptr; // hits in a row
    void (*atKill)(PVPSkillBase& skill, PVPEntity& attacker) = nullptr;
    void (*addBuffs)(PVPSkillBase& skill, PVPEntity& attacker, const PVPEntity& defender,
                     PVPDatas& datas) = nullptr; // in place of those that any hit gives

    bool hasSubSkill = false;
    bool isDodgeCounted = false;  // as a hit in a row
    bool isAllyBuffAtHit = false; // instead of at the cast

    static const AttackCountKind& Of(eAttackCountTrigger type); // an empty one for types without any
};

} // namespace Orvan
