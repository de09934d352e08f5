#pragma once

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

// An entity with skills.
class AttributeSkiller : public AttributeEntity {
    ORVAN_TYPE(AttributeSkiller, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Skiller;
    AttributeSkiller() { AddKind(Kind); }

    void InitAttri(int configId) override;
};

// A fighter: the common base of towers and monsters.
class AttributePlayer : public AttributeSkiller {
    ORVAN_TYPE(AttributePlayer, AttributeSkiller)

public:
    static constexpr auto Kind = EntityKind::Player;
    AttributePlayer() { AddKind(Kind); }

    void InitAttri(int configId) override;

    ORVAN_BOOL(IsTakeSlowFrame, IsTakeSlowFrame, true)
    ORVAN_REAL(colliderYOffset, colliderYOffset, 0)
    ORVAN_REAL(SkillAnimSpeedFactor, SkillAnimSpeedFactor, 1)

    // The size of the view's collider; (6, 4, 4) when none was set.
    const Vec3& GetColliderSize();
    void SetColliderSize(float x, float y, float z, float yOffset, float hitRadius);

    // The highlighted targets of its aimed skill.
    void AddMaskAttribute(AttributeEntity& attr);
    void AddActiveSkillTargets(AttributeEntity& attr) { activeSkillDamageList.push_back(&attr); }
    const std::vector<Ref<AttributeEntity>>& GetActiveSkillTargets() const { return activeSkillDamageList; }
    void ClearActiveSkillTarget() { activeSkillDamageList.clear(); }
    void RestoreSkillTargetLayer(); // none is highlighted any more

private:
    Vec3 mCollierSize;
    std::vector<Ref<AttributeEntity>> activeSkillDamageList;
};

} // namespace Orvan
