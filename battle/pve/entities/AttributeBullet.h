#pragma once

#include "battle/pve/entities/AttributeEntity.h"
#include "battle/types/Bullet.h"
#include "battle/types/SkillRender.h"

namespace Orvan {

// A shot on its way. Its AI moves it, explodes it and has it deal its damage.
class AttributeBullet : public AttributeEntity {
    ORVAN_TYPE(AttributeBullet, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Bullet;
    AttributeBullet() { AddKind(Kind); }

    std::shared_ptr<PVESkill> SourceSkill;
    int SameTargetHitCount = 0; // how often the skill has hit this target in a row
    Vec3 PosNext;
    eBulletMoveWay moveWay = eBulletMoveWay::Curve;
    int ExplodeAudioId = 0;
    bool IsExploded = false;
    bool IsSplitBullectWithFirstHit = false; // into the bullets of its skill's list
    float DamageRatio = 1;

    virtual int CalculateTargetDamage(int curDamage, AttributeEntity& def);
};

} // namespace Orvan
