#pragma once

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

// A caster without a body.
class PVPVirtualEntity : public PVPEntity {
    ORVAN_TYPE(PVPVirtualEntity, PVPEntity)

public:
    PVPVirtualEntity() { AddKind(EntityKind::PVPVirtual); }

    using PVPEntity::Init;
    void Init(PVPDatas& datas) override;
    void OnGotDelete() override {}
    bool IsCanCalcCrit() const override { return false; }
    bool IsCanCalcDodge() const override { return false; }
};

// Casts the skills that belong to the battle itself.
class PVPGod : public PVPVirtualEntity {
    ORVAN_TYPE(PVPGod, PVPVirtualEntity)
};

// Casts the skills that a side's player aims at the field.
class PVPElf : public PVPVirtualEntity {
    ORVAN_TYPE(PVPElf, PVPVirtualEntity)

public:
    float GetCD(int skillID) const; // how much of it is over; may exceed 1
};

// Casts a side's artifact skill, once a battle.
class PVPArtifactSkill : public PVPEntity {
    ORVAN_TYPE(PVPArtifactSkill, PVPEntity)

public:
    static constexpr EntityKind Kind = EntityKind::PVPArtifactSkill;

    PVPArtifactSkill() { AddKind(Kind); }

    using PVPEntity::Init;
    void Init(PVPDatas& datas) override;
    void OnGotDelete() override {}

    // 0 without the skill.
    int GetSkillId() const;
    int GetCD() const;    // frames left
    int GetMaxCD() const; // frames
    bool IsCasted() const { return mIsCasted; }

private:
    bool mIsCasted = false;
};

} // namespace Orvan
