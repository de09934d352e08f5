#pragma once

#include "base/SlotMap.h"
#include "battle/shared/EntityTypes.h"

namespace Orvan {

class ISkillAdpator;
class PVPEntity;

// What hits cost. Every HP change of a PVP battle goes through here, and is counted for the scripts.
class PVPDamageUtil {
public:
    using Sums = SlotMap<int, int>; // by the heroes' config ids

    static PVPDamageUtil& Instance();

    // They stay until the next battle starts.
    Sums mAttacksDamageDic, mDefensesDamageDic; // dealt
    Sums _healAttackDic, _healDefensesDic;
    Sums mAttacksSumGotDamageDic, mDefensesSumGotDamageDic; // taken

    void Reset();
    // Heals `def` by a positive value and hurts it by a negative one.
    void Note(PVPEntity* atk, PVPEntity* def, int value, ISkillAdpator* skill, bool isFromSelf);
    void NoteGotDamage(PVPEntity* en, int value); // a negative value
    int GetTotalDamage(eBattleSide side) const;   // dealt
    int GetAttackerTotalDamage() const { return GetTotalDamage(eBattleSide::Attack); }
    Sums GetDamageList() const; // dealt, of both sides; the attack side's for an id that both have

    // Damage that no defence lowers; a negative one heals.
    static void AddDamageToEntity(PVPEntity& attacker, PVPEntity& defender, int damage, bool isShowUI,
                                  ISkillAdpator* skill, bool isFromSelf);
    static int GetDamageByAtkAndDef(int defense, int atk, float penetration, float unHurt, bool isRealDamage,
                                    float changeRatio);
    static int Damage(eAttackDamageType type, int atk, PVPEntity& attacker, PVPEntity& defender,
                      bool isRealDamage);
    static int GetArtifactSkillDamage(PVPEntity& attacker);
    static int GetArtifactSkillDamage(int skillId, const PVPEntity& entity);
    // What is left for the defender when another of its side takes a share.
    static int GetDamageAfterShareDamage(PVPEntity& attacker, PVPEntity& defender, int damage,
                                         ISkillAdpator* skill);
    // With what the defender's career and weakness add.
    static int FixedDamageByDef(const PVPEntity& attacker, const PVPEntity& defender, int damage);

private:
    void NoteHeal(PVPEntity& en, int value);
    void NoteDamage(PVPEntity* en, int value);
};

} // namespace Orvan
