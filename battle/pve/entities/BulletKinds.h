#pragma once

#include "battle/pve/entities/AttributeBullet.h"

namespace Orvan {

class AttackLine;

// Jumps from target to target.
class AttributeBounceBullet : public AttributeBullet {
    ORVAN_TYPE(AttributeBounceBullet, AttributeBullet)

public:
    static constexpr auto Kind = EntityKind::BounceBullet;
    AttributeBounceBullet() { AddKind(Kind); }

    std::vector<Ref<AttributeEntity>> AttackedEntities; // hit so far
    Vec3 firstExplodePos;
    bool UseFirstExplodeTargetList = false; // jumps only between those
    std::optional<std::vector<Ref<AttributeEntity>>> FirstExplodeTargetList;
};

// Sweeps over the field.
class AttributeScraperByDirectionBullet : public AttributeBullet {
    ORVAN_TYPE(AttributeScraperByDirectionBullet, AttributeBullet)

public:
    static constexpr auto Kind = EntityKind::ScrapeBullet;
    AttributeScraperByDirectionBullet() { AddKind(Kind); }

    using Volley = std::vector<Ref<AttributeScraperByDirectionBullet>>;

    std::vector<int> AttackedEntities; // ids of those it has hit
    Vec3 PosStart, MoveDir;
    eRangeType RangeType = eRangeType::Circle;
    float RangeWidth = 0, RangeHeight = 0;
    float RangeMin = 0, RangeMax = 0;    // widths at the start and at the end
    int targetId = 0;                    // the target row
    std::shared_ptr<Volley> linkBullets; // those that hit nobody twice between them

    bool IsAttacked(const AttributeEntity& attr) const;
};

// Comes back.
class AttributeBoomerang : public AttributeScraperByDirectionBullet {
    ORVAN_TYPE(AttributeBoomerang, AttributeScraperByDirectionBullet)

public:
    static constexpr auto Kind = EntityKind::Boomerang;
    AttributeBoomerang() { AddKind(Kind); }

    bool IsBackward = false;
    float Distance = 30;
};

// Flies out in a spiral.
class AttributeSpinningBall : public AttributeBoomerang {
    ORVAN_TYPE(AttributeSpinningBall, AttributeBoomerang)
};

// Hits an area.
class AttributeAOEBullet : public AttributeBullet {
    ORVAN_TYPE(AttributeAOEBullet, AttributeBullet)

public:
    static constexpr auto Kind = EntityKind::AOEBullet;
    AttributeAOEBullet() { AddKind(Kind); }

    eRangeType RangeType = eRangeType::Circle;
    float RangeWidth = 0, RangeHeight = 0;
};

// Leaves monsters where it lands; the scripts make them.
class AttributeSpawnBullet : public AttributeAOEBullet {
    ORVAN_TYPE(AttributeSpawnBullet, AttributeAOEBullet)
};

} // namespace Orvan
