#pragma once

#include "base/Object.h"
#include "battle/shared/skills/SkillBase.h"

namespace Orvan {

class PVPEntity;
struct ConfigSkillRenderItem;

// A skill of a PVP entity.
class PVPSkillBase : public SkillBase {
    ORVAN_TYPE(PVPSkillBase, SkillBase)

public:
    explicit PVPSkillBase(int id);

    float AttackRange = 0;
    std::vector<int> TargetList; // ids
    int BulletCount = 0;
    eAttackCountTrigger AtkCountTriggerType{};
    bool IsStartSkillWithEffect = false;
    std::int64_t IntervalDelHp = 0; // that its owner has lost
    int RoundIndex = 0;
    Ref<PVPEntity> SourceEntity;

    virtual bool IsCanCast(PVPEntity& en, bool isCheckState);
    virtual bool IsCasting(PVPEntity& en) const;
    int GetTargetID(const PVPEntity& en) const;                                    // a target row
    const ConfigSkillRenderItem* GetRenderConfig() const { return mRenderConfig; } // or null

    void ResetCD(const PVPEntity& en);
    void DecreaseCD(float secs, PVPEntity& attr);
    virtual std::string LogSkill() const; // for the battle log
    bool IsShowNormalBuffTip() const override { return true; }
    AttributeBase* GetSource() const override;
    eAttackDamageType GetDamageType() const override;
    int GetRealProbability() const override;

private:
    const ConfigSkillRenderItem* mRenderConfig = nullptr;
};

// The owning pointer to a skill; null for none.
inline std::shared_ptr<PVPSkillBase> KeepSkill(PVPSkillBase* skill) {
    return std::static_pointer_cast<PVPSkillBase>(Keep(skill));
}

} // namespace Orvan
