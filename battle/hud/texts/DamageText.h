#pragma once

#include "battle/hud/texts/FloatingText.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/shared/Tips.h"

namespace Orvan {

struct DamageTextData {
    Vec3 ShowPos;
    int Damage = 0;
    eDamageTextType DamageType = eDamageTextType::Normal;
    Ref<PVPEntity> Target; // who was hit, in PVP
    std::shared_ptr<ISkillAdpator> SourceSkill;
};

// The damage, heal or dodge of one hit, or the total of a skill. Each type has its own pool and template.
class DamageText : public FloatingText<DamageTextData> {
    ORVAN_TYPE(DamageText, UIPoolBase)

public:
    static inline int TextCount = 0; // on the screen

    static const char* PoolOf(eDamageTextType type); // null for a type that is not shown
    static bool IsTotal(eDamageTextType type);

    void Remove() override;

protected:
    std::string MainAsset() const override;
    const char* TextPath() const override;
    void InitParent() override;
    void SetText() override;
    void RefreshPos() override;
    void OnRefresh() override;
    void OnObjectEnabled() override { ++TextCount; }
    void OnObjectDisabled() override { --TextCount; }
};

// On a template: turns the text a little, each time by another angle.
class DamageTextConfig : public SBehaviour {
    ORVAN_TYPE(DamageTextConfig, SBehaviour)
    static void Describe(TypeInfo& type);

public:
    float minAngleZ = -10, maxAngleZ = 10; // degrees

protected:
    void OnObjectEnabled() override;
};

} // namespace Orvan
