#pragma once

#include "battle/behaviour/skills/SkillAttack.h"

namespace Orvan {

// The plain shot.
class SkillRangedAttack : public SkillAttack {
    ORVAN_TYPE(SkillRangedAttack, SkillAttack)

public:
    explicit SkillRangedAttack(int id) : SkillAttack(id), bulletType(BulletTypeOfRow()) {}
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    void CastNoEffect(AttributeEntity& caster, BattleDatas& datas);
    const BulletRangeType bulletType;
};

// Its owner stays with one victim, and lives longer for each one it has killed. It shoots even at nobody.
class SkillInfectAttack : public SkillAttack {
    ORVAN_TYPE(SkillInfectAttack, SkillAttack)

public:
    using SkillAttack::SkillAttack;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// A bullet for each target at once.
class SkillManyBullet : public SkillAttack {
    ORVAN_TYPE(SkillManyBullet, SkillAttack)

public:
    using SkillAttack::SkillAttack;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// Several shots in the time of one cast.
class SkillRepeat : public SkillRangedAttack {
    ORVAN_TYPE(SkillRepeat, SkillRangedAttack)

public:
    using SkillRangedAttack::SkillRangedAttack;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override; // the first shot
    void Execute(AttributeEntity& caster, BattleDatas& datas) override;
    void ExecuteCasting(AttributeEntity& caster, BattleDatas& datas) override;
    void Casting(AttributeEntity& caster, BattleDatas& datas) override { Execute(caster, datas); }
    void Clear(AttributeEntity& caster, BattleDatas& datas) override;
    bool IsCanCast(BattleDatas& datas) const; // the next shot is due

private:
    bool ShootNext(AttributeEntity& caster, BattleDatas& datas);

    int mCurCast = 0; // frame of the last shot
};

// A volley at its targets in turn, bullet after bullet.
class SkillMultipleBullet : public SkillAttack {
    ORVAN_TYPE(SkillMultipleBullet, SkillAttack)

public:
    explicit SkillMultipleBullet(int id);
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    int GetInterval(int index) const { return index * bullectInterval; } // frames after the cast

private:
    const BulletRangeType bulletType;
    const int bulletCount, bullectInterval;
};

// Bombs the place that was aimed at, again and again.
class SkillMultipleAOE : public SkillAttack {
    ORVAN_TYPE(SkillMultipleAOE, SkillAttack)

public:
    using SkillAttack::SkillAttack;

    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;

private:
    void LanchBullet(AttributeEntity& caster, const Vec3& targetPos, int delayFrames);
};

// A beam, which hits a little later.
class SkillLaser : public SkillAttack {
    ORVAN_TYPE(SkillLaser, SkillAttack)

public:
    using SkillAttack::SkillAttack;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    void Execute(AttributeEntity& caster, BattleDatas& datas) override;
    void ChangeAnimation(AttributeEntity& owner) override; // an attack that is playing goes on
    const std::string& EffectPath() const;

private:
    int _comp = 0; // the item that shows it
};

} // namespace Orvan
