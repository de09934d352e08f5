#pragma once

#include "battle/pvp/entities/PVPEntity.h"
#include "battle/types/Bullet.h"

namespace Orvan {

// A shot on its way. Its AI moves it, explodes it and has it deal its damage.
class PVPEntityBullet : public PVPEntity {
    ORVAN_TYPE(PVPEntityBullet, PVPEntity)

public:
    static constexpr EntityKind Kind = EntityKind::PVPBullet;

    PVPEntityBullet() { AddKind(Kind); }

    Ref<PVPEntity> Owner;
    eBulletMoveWay moveWay = eBulletMoveWay::Curve;
    Vec3 PosNext; // for its view
    BulletRangeType bulletType = BulletRangeType::Single;
    PVPSkillRef SouceSkill;
    int SkillCastCount = 0; // of the skill when it was fired
    int Index = 0;          // among the bullets of one cast
    std::vector<int> ListAttacked;
    int ExtraAtk = 0;
    bool IsSecondAttack = false;
    int hangingPoint = 0;

    bool IsAOE() const { return bulletType == BulletRangeType::AOE; }
    void OnGotDelete() override {}
};

class PVPEntityBulletBounce : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityBulletBounce, PVPEntityBullet)

public:
    int BounceCount = 0; // left
    bool BounceEnd = false;
};

// Hangs on a hero until that has been hit often enough.
class PVPEntityHitBomb : public PVPEntityBullet {
    ORVAN_TYPE(PVPEntityHitBomb, PVPEntityBullet)

public:
    Ref<PVPEntity> ChaseTarget; // its carrier
    bool IsAllyAccept = false;
    int ExplodeLevel = 0;

    bool IsShouldExplode() const { return mHitCount >= ExplodeLevel; }

private:
    int mHitCount = 0;
};

} // namespace Orvan
