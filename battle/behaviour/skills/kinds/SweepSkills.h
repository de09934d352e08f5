#pragma once

#include "battle/behaviour/skills/SkillAttack.h"

namespace Orvan {

// Sends bullets that hit everybody on their way: here straight to the place that was aimed at. The others
// differ in where a sweep begins, where it goes and how many there are.
class SkillScrapeByDirection : public SkillAttack {
    ORVAN_TYPE(SkillScrapeByDirection, SkillAttack)

public:
    using SkillAttack::SkillAttack;
    bool SelectTarget(AttributeEntity&, BattleDatas&) override { return true; }
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;

protected:
    virtual void CreateBullet(AttributeEntity& caster, BattleDatas& datas); // one after the other
    virtual void CreateByDelay(AttributeEntity& caster, BattleDatas& datas, int delay);
    // One of them; its type is that of the bullet.
    template <class T>
    T* Send(AttributeEntity& caster, const Vec3& start, const Vec3& direction, int delay = 0);

    bool AimAtFirstTarget(BattleDatas& datas); // false without one
};

// Over the whole field, from its left edge.
class SkillScrapeHorizontal : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillScrapeHorizontal, SkillScrapeByDirection)

public:
    using SkillScrapeByDirection::SkillScrapeByDirection;

protected:
    void CreateBullet(AttributeEntity& caster, BattleDatas& datas) override;
};

// To where the target stood when it was chosen.
class SkillScrapeByTargetDirection : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillScrapeByTargetDirection, SkillScrapeByDirection)

public:
    using SkillScrapeByDirection::SkillScrapeByDirection;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
};

// From the place that was aimed at, in all eight directions. Together they hit everybody once.
class SkillScrapeEightDir : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillScrapeEightDir, SkillScrapeByDirection)

public:
    using SkillScrapeByDirection::SkillScrapeByDirection;

protected:
    void CreateBullet(AttributeEntity& caster, BattleDatas& datas) override;
};

// Five at once, and again while the cast lasts.
class SkillFanSplit : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillFanSplit, SkillScrapeByDirection)

public:
    static constexpr int BulletCount = 5;

    using SkillScrapeByDirection::SkillScrapeByDirection;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;
    void ExecuteCasting(AttributeEntity& caster, BattleDatas& datas) override;
    static Vec3 GetMoveDir(int index, const Vec3& middle);

protected:
    void CreateBullet(AttributeEntity& caster, BattleDatas& datas) override;

private:
    int LastCastFrame = 0;
};

// A fan around the direction to the target.
class SkillFanScrapeByTargetDirection : public SkillScrapeByTargetDirection {
    ORVAN_TYPE(SkillFanScrapeByTargetDirection, SkillScrapeByTargetDirection)

public:
    using SkillScrapeByTargetDirection::SkillScrapeByTargetDirection;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;

protected:
    void CreateBullet(AttributeEntity& caster, BattleDatas& datas) override;
};

// To where the target is by then.
class SkillScrapeByTarget : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillScrapeByTarget, SkillScrapeByDirection)

public:
    using SkillScrapeByDirection::SkillScrapeByDirection;
    bool SelectTarget(AttributeEntity& owner, BattleDatas& datas) override;

protected:
    void CreateByDelay(AttributeEntity& caster, BattleDatas& datas, int delay) override;
};

// Out and back.
class SkillBoomerangScrape : public SkillScrapeByTarget {
    ORVAN_TYPE(SkillBoomerangScrape, SkillScrapeByTarget)

public:
    using SkillScrapeByTarget::SkillScrapeByTarget;
    bool Cast(AttributeEntity& caster, BattleDatas& datas) override;

protected:
    void CreateByDelay(AttributeEntity& caster, BattleDatas& datas, int delay) override;
};

// Balls that spin out around the caster.
class SkillSpinningBall : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillSpinningBall, SkillScrapeByDirection)

public:
    using SkillScrapeByDirection::SkillScrapeByDirection;

protected:
    void CreateBullet(AttributeEntity& caster, BattleDatas& datas) override;
};

// To where the caster's view has been turned.
class SkillScrapeByFaceToDirection : public SkillScrapeByDirection {
    ORVAN_TYPE(SkillScrapeByFaceToDirection, SkillScrapeByDirection)

public:
    using SkillScrapeByDirection::SkillScrapeByDirection;

protected:
    void CreateBullet(AttributeEntity& caster, BattleDatas& datas) override;
    void CreateByDelay(AttributeEntity& caster, BattleDatas& datas, int delay) override;
};

} // namespace Orvan
