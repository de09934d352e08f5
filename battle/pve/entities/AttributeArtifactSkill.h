#pragma once

#include "battle/pve/entities/AttributeEntity.h"

namespace Orvan {

// Holds the artifact skill of one side and counts its casts. It stands on no field and has no view.
class AttributeArtifactSkill : public AttributeEntity {
    ORVAN_TYPE(AttributeArtifactSkill, AttributeEntity)

public:
    static constexpr auto Kind = EntityKind::ArtifactSkill;
    AttributeArtifactSkill() { AddKind(Kind); }

    int mCanCastNum = 1; // casts that are left

    void InitAttri(int configId) override;

    PVESkill* GetArtifactSkill() const; // or null
    int GetSkillId() const;             // 0 without a skill
    void Cast();                        // when its time has come
    bool IsCasted() const { return mCastedNum > 0; }
    int GetCanCastNum() const { return mCanCastNum; }

    float GetCastedFrame(const PVESkill& skill) const; // from which the next cast is allowed
    int GetCD() const;                                 // frames until then
    int GetMaxCD() const;
    void SetArtifactSkillSecondCDValue(int cdValue) {
        secondCDValue = cdValue;
    } // seconds, after the first cast

private:
    int mCastedNum = 0;
    int secondCDValue = 0;
};

} // namespace Orvan
