#pragma once

#include "battle/pvp/entities/PVPEntity.h"

namespace Orvan {

// A caster without a body.
class PVPVirtualEntity : public PVPEntity {
    ORVAN_TYPE(PVPVirtualEntity, PVPEntity)

public:
    PVPVirtualEntity() { AddKind(EntityKind::PVPVirtual); }

    using PVPEntity::Clear;
    using PVPEntity::Init;
    void Init(PVPDatas& datas) override;
    void Clear(); // its skills
    void OnGotDelete() override {}
    bool IsCanCalcCrit() const override { return false; }
    bool IsCanCalcDodge() const override { return false; }
};

// Casts the skills that belong to the battle itself, whenever they are ready; no half pause stops it.
class PVPGod : public PVPVirtualEntity {
    ORVAN_TYPE(PVPGod, PVPVirtualEntity)

public:
    void RealLogicUpdate(PVPDatas& datas) override;
};

// Casts the skills that a side's player aims at the field.
class PVPElf : public PVPVirtualEntity {
    ORVAN_TYPE(PVPElf, PVPVirtualEntity)

public:
    using PVPVirtualEntity::SetPos;
    void SetPos(const Vec3& pos);              // at once
    PVPSkillBase* GetSkill(int skillID) const; // or null
    float GetCD(int skillID) const;            // how much of it is over; may exceed 1
    bool IsCanCastAnySkill();
    bool HasTargetAtPos(int skillID, const Vec3& pos, PVPDatas& datas); // leaves no trace in the fight
    // Whom the skill would hit there; the same about traces.
    std::vector<PVPEntity*> GetTargetsAtPos(int skillID, const Vec3& pos, PVPDatas& datas);
    void CastSkill(int skillID, const Vec3& pos);    // as an event of the next frame
    void TryCastSkill(int skillID, PVPDatas& datas); // now, where the elf is
    bool CastSkillAuto(PVPDatas& datas); // asks for a ready skill at a drawn place; draws leave no trace

private:
    int mTries = 0; // that have found nobody since the last cast
};

// Casts a side's artifact skill, once a battle.
class PVPArtifactSkill : public PVPEntity {
    ORVAN_TYPE(PVPArtifactSkill, PVPEntity)

public:
    static constexpr EntityKind Kind = EntityKind::PVPArtifactSkill;

    PVPArtifactSkill() { AddKind(Kind); }

    using PVPEntity::Init;
    void Init(PVPDatas& datas) override;
    void UpdateLogic(PVPDatas& datas) override;
    void OnGotDelete() override {}

    // 0 without the skill.
    PVPSkillBase* GetArtifactSkill() const; // or null
    int GetSkillId() const;
    int GetCD() const;    // frames left
    int GetMaxCD() const; // frames
    bool IsCasted() const { return mIsCasted; }
    bool IsCanCast(const PVPDatas& datas) const;
    void Cast(PVPDatas& datas);

private:
    bool mIsCasted = false;
};

} // namespace Orvan
