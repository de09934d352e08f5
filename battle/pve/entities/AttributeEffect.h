#pragma once

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

// A visual effect on the field: it appears after its delay and lives as long as its asset says.
class AttributeEffect : public AttributeEntity {
    ORVAN_TYPE(AttributeEffect, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::Effect;
    AttributeEffect() { AddKind(Kind); }
};

// A ground area that works on whoever stands in it. It can be destroyed.
class AttributeAffect : public AttributeEffect {
    ORVAN_TYPE(AttributeAffect, AttributeEffect)

public:
    static constexpr auto Kind = EntityKind::Affect;
    AttributeAffect() { AddKind(Kind); }

    int ToTalDamage = 0; // what it has dealt
    Vec3 LastDamagePos;
    int fadeInFrame = 0, fadeOutFrame = 0; // still to be shown

    bool IsCanAttacked() { return Hp() > 0; }

    void AddDamage(const Vec3& pos, int d) {
        LastDamagePos = pos;
        ToTalDamage += d;
    }

    // Its hits on each entity
    int GetDamageRecord(int id) const { return mDamageRecord.GetOr(id, 0); }
    void Add(int id) { ++mDamageRecord[id]; }

private:
    SlotMap<int, int> mDamageRecord;
};

} // namespace Orvan
