#pragma once

#include "base/PooledVector.h"
#include "battle/shared/AttributeBase.h"

namespace Orvan {

// The attack that a PVE entity carries.
class ComAttack : public ICom {
    ORVAN_TYPE(ComAttack, ICom)

public:
    int SkillId = 0;
    bool IsKnockValid = false; // the hit may knock the target back
    int BulletId = 0;          // the bullet that carries the attack, 0 for none
    Ref<AttributeBase> Attack; // who attacks
    Ref<AttributeBase> SelectDefense;

    int MultiAttackFactor() const { return multil_attack_count; }
    void SetMultipleAttackFactor(int attack_count) { multil_attack_count = attack_count; }
    int HurtFrame() const { return mHurtFrame; }
    void SetHurtFrame(int frameCount) { mHurtFrame = frameCount; }

    void SetNormalAttack(AttributeBase* attack, AttributeBase* def);
    void SetBulletAttack(AttributeBase* bullet, AttributeBase* attack,
                         AttributeBase* def); // no bullet: keeps it

    // The targets that this attack has damaged.
    void AddDamageTarget(AttributeBase* enity); // logs that there is none
    const std::vector<Ref<AttributeBase>>& GetDamageList() const { return mDamageList; }
    void Clear() { mDamageList.clear(); }

private:
    int multil_attack_count = 1;
    int mHurtFrame = 0;
    PooledVector<Ref<AttributeBase>> mDamageList;
};

// The last hit that a PVE entity took.
class ComBeAttack : public ComAttack {
    ORVAN_TYPE(ComBeAttack, ComAttack)

public:
    // How a shot throws the entity in its next tick, when the shot may be elsewhere, or gone
    int KnockId = 0; // 0: not at all
    Vec3 KnockWay;
};

// The hit that is being worked out on a PVE entity.
class ComDamage : public ICom {
    ORVAN_TYPE(ComDamage, ICom)

public:
    int damage = 0;
    int AtkId = 0;
    bool IsDamage = false; // a hit waits
    bool IsCrit = false;
    bool IsFromBuff = false;
    bool IsArtifact = false;
    bool IsShowDamageText = true;
    bool IsTalent = false;
    bool IsTrueDamage = false; // ignores defence
};

// In PVP: on a bullet the attack it carries, on any other entity the last hit it took.
class PVPComAttack : public ICom {
    ORVAN_TYPE(PVPComAttack, ICom)

public:
    int AttackId = 0;
    int DefenseId = 0;
    int SkillId = 0;
    int BulletId = 0;
    float CritFactor = 0;
    int SplitDamageCount = 0;
    int AlterHitFxId = 0;
    int Damage = 0;
    bool IsFromBuff = false;
    bool IsNormalSkill = false;
    bool IsProbabilitySkill = false;
    bool IsCritical = false;

    void AddDamageTarget(AttributeBase* enity); // logs that there is none
    const std::vector<Ref<AttributeBase>>& GetDamageList() const { return mDamageList; }
    void Clear() { mDamageList.clear(); }
    bool IsDamageRateZero() const; // the skill's first damage value is 0

private:
    PooledVector<Ref<AttributeBase>> mDamageList;
};

} // namespace Orvan
