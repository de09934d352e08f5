#pragma once

#include "base/Math.h"
#include "battle/shared/BattleEntity.h"
#include "battle/shared/skills/SkillBase.h"

namespace Orvan {

class AttributeEntity;
class AttributeTower;
class BattleDatas;

// A skill of a PVE entity. The kinds say whom it aims at and what a cast does.
class PVESkill : public SkillBase {
    ORVAN_TYPE(PVESkill, SkillBase)

public:
    explicit PVESkill(int id);

    eSkillType SkillType;
    Vec3 ActivePos{-3, 0, -4};      // where an active skill is cast at
    int NeedEnergy = 60;            // of its tower
    std::vector<int> AttackTargets; // ids; the first is the main one
    eAttackDamageType DamageType = eAttackDamageType::PhysicalAttack;

    float AttackRange() const { return mConfigAttackRange; }
    void SetAttackRange(float range) { mConfigAttackRange = range; }
    float AttackRing() const { return mConfigAttackRing; } // the inner radius
    void SetAttackRing(float radius) { mConfigAttackRing = radius; }

    AttributeTower* OwnerTower() const { return mOwnerTower.get(); }
    void SetOwnerTower(AttributeTower* tower);

    // The cycle; a state drives it
    virtual bool SelectTarget(AttributeEntity& owner, BattleDatas& datas);
    virtual void Execute(AttributeEntity& attr, BattleDatas& datas);
    virtual bool Cast(AttributeEntity& attr, BattleDatas& datas);
    virtual void Clear(AttributeEntity& owner, BattleDatas& datas);
    bool IsCasting(BattleDatas& datas) const;
    bool IsVaildCD() const; // ready

    void EnterAttackSpeedBuff(float percent);
    void ExitAttackSpeedBuff(float percent);

    // Neither dead nor an escorted NPC.
    static bool IsForSkillAttack(AttributeEntity& attr);

    int GetRealProbability() const override { return Probability; }
    bool IsShowNormalBuffTip() const override { return true; }
    AttributeBase* GetSource() const override;
    eAttackDamageType GetDamageType() const override { return DamageType; }

private:
    float mConfigAttackRange = 0, mConfigAttackRing = 0;
    Ref<AttributeTower> mOwnerTower;
};

} // namespace Orvan
