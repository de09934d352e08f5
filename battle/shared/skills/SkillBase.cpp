/*
 * Gives a skill access to its configuration row and passes its trigger moments on to a
 * ComTriggerEffect. InitTriggerEffect has to come first: until then, running effects returns false
 * and setting an index does nothing.
 */
#include "battle/shared/skills/SkillBase.h"

#include "battle/shared/UtilBattle.h"
#include "battle/shared/triggers/ComTriggerEffect.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillBase)

static const Config::ConfigItemCfgSkill& SkillRowOf(int configId) {
    // Static, because mConfig is a reference and must stay valid as long as any skill that fell
    // back to it.
    static const Config::ConfigItemCfgSkill none;
    const Config::ConfigItemCfgSkill* row = Config::ConfigMgr::GetSkillConfig().GetItem(configId);
    return row ? *row : none;
}

SkillBase::SkillBase(int configId) : SkillConfigId(configId), mConfig(SkillRowOf(configId)) {}

// Defined here, where ComTriggerEffect is complete, as the unique_ptr needs that to delete it.
SkillBase::~SkillBase() = default;

int SkillBase::CDPointDataCount() const {
    return static_cast<int>(mConfig.cdPoint.size());
}

int SkillBase::GetCDPointValue(int index) const {
    return At(mConfig.cdPoint, index);
}

int SkillBase::VolleyCount() const {
    return Cut(mConfig.count, "count");
}

int SkillBase::Cut(int count, const char* column) const {
    return UtilBattle::Cut(count, "CfgSkill", SkillConfigId, column);
}

void SkillBase::InitTriggerEffect(AttributeBase& en) {
    // A fresh object drops the effects of an earlier call; both lists below then add to the same
    // one.
    _comTriggerEffect = std::make_unique<ComTriggerEffect>();
    _comTriggerEffect->InitByList(en, mConfig.triggerEffect, this);
    _comTriggerEffect->InitByIDList(en, mConfig.triggetEffectIDList, this);
}

bool SkillBase::RunTriggerEffect(eTriggerTimeType timeType, AttributeBase& en, IBattleData& battleDatas,
                                 AttributeBase* target) {
    const auto self = Keep(this); // an effect may take all skills from their owner
    return _comTriggerEffect && _comTriggerEffect->RunTriggerEffect(timeType, en, battleDatas, false, target);
}

void SkillBase::SetTriggerEffectIndex(eTriggerTimeType type, int bulletIndex) {
    if (_comTriggerEffect) _comTriggerEffect->SetDamageIndex(type, bulletIndex);
}

} // namespace Orvan
