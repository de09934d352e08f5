#pragma once

#include "base/PooledVector.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/types/Bullet.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgBullet;
}

// A shot on its way. Its AI moves it, explodes it and has it deal its damage.
class PVPEntityBullet : public PVPEntity {
    ORVAN_TYPE(PVPEntityBullet, PVPEntity)

public:
    static constexpr EntityKind Kind = EntityKind::PVPBullet;

    using PVPEntity::Init;
    PVPEntityBullet() { AddKind(Kind); }

    Ref<PVPEntity> Owner;
    eBulletMoveWay moveWay = eBulletMoveWay::Curve;
    Vec3 PosNext; // for its view
    BulletRangeType bulletType = BulletRangeType::Single;
    PVPSkillRef SouceSkill;
    int SkillCastCount = 0; // of the skill when it was fired
    int Index = 0;          // among the bullets of one cast
    PooledVector<int> ListAttacked;
    int ExtraAtk = 0;
    bool IsSecondAttack = false;
    bool IsLaterShot = false; // of a volley: not fired if its owner dies first
    int hangingPoint = 0;     // of the owner, where it starts

    bool IsAOE() const { return bulletType == BulletRangeType::AOE; }
    virtual void SetData(PVPEntity& owner, int hangingPoint); // its components; the kinds add theirs
    void Init(PVPDatas& datas) override;                      // once its row is known
    virtual void SetUpInitPosition(const PVPEntity& attack, const PVPEntity* defense,
                                   const Config::ConfigItemCfgBullet& bulletConfig, PVPDatas& datas);
    virtual float GetDamageRatio(const Config::ConfigItemCfgBullet& config) const;
    void CalMoveFrame(float distance, int delayMoveFrames); // starts the flight's counters
    void PlaceAt(const Vec3& pos, PVPDatas& datas);         // now and next
    void AimAt(const Vec3& pos);

    // The arc that the view flies; the fight doesn't need it.
    void InitMoveWay(const Config::ConfigItemCfgBullet& item);
    void ResetTarget(const Vec3& startPoint, const Vec3& endPoint);

    void RealLogicUpdate(PVPDatas& datas) override;
    void OnGotDelete() override {}

protected:
    void SetKind(eEntityCategory category, BulletRangeType type, const PVPAI& ai);
};

class PVPEntityBulletHeal final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityBulletHeal, PVPEntityBullet)

public:
    void SetData(PVPEntity& owner, int hangingPoint) override;
};

// Hits everybody on its way.
class PVPEntityBulletThrough final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityBulletThrough, PVPEntityBullet)

public:
    void SetData(PVPEntity& owner, int hangingPoint) override;
};

// Goes on from target to target.
class PVPEntityBulletBounce final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityBulletBounce, PVPEntityBullet)

public:
    int BounceCount = 0; // left
    bool BounceEnd = false;

    void SetData(PVPEntity& owner, int hangingPoint) override;
};

// Sweeps out and back.
class PVPEntityScrapeBullet final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityScrapeBullet, PVPEntityBullet)

public:
    void SetData(PVPEntity& owner, int hangingPoint) override;
};

// Starts above and beside its target and chases it.
class PVPEntityMissileBullet final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityMissileBullet, PVPEntityBullet)

public:
    bool IsSpecialLookAt = true; // for its view
    Vec3 InitDir;

    void SetData(PVPEntity& owner, int hangingPoint) override;
    void SetUpInitPosition(const PVPEntity& attack, const PVPEntity* defense,
                           const Config::ConfigItemCfgBullet& bulletConfig, PVPDatas& datas) override;
};

// Clings to its target, hurts it at intervals, and explodes when it dies: the later, the harder.
class PVPEntityStickyBullet final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityStickyBullet, PVPEntityBullet)

public:
    int GetCurAddDamageLevel() const;

    void SetData(PVPEntity& owner, int hangingPoint) override;
    float GetDamageRatio(const Config::ConfigItemCfgBullet& config) const override;
    void RealLogicUpdate(PVPDatas& datas) override;

private:
    void HurtTarget(PVPEntity& defense, PVPDatas& datas);

    int curFrame = 0; // since it hurt
};

// Hangs on a hero until that has been hit often enough.
class PVPEntityHitBomb final : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityHitBomb, PVPEntityBullet)

public:
    Ref<PVPEntity> ChaseTarget; // its carrier
    bool IsAllyAccept = false;  // counts every hit, not only those of the carrier's own side
    int ExplodeLevel = 0;
    int ModelId = 0;

    void SetConfig(const std::vector<int>& listData); // bullet, ally flag, level, maximum
    void TakeHit();
    bool IsShouldExplode() const { return mHitCount >= ExplodeLevel; }
    int GetCurLevel() const { return mHitCount; }

    void SetData(PVPEntity& owner, int hangingPoint) override;
    void RealLogicUpdate(PVPDatas& datas) override;

private:
    int mHitCount = 0;
};

} // namespace Orvan
