/*
 * Turns entity events into effects: the cast and buff events run the matching trigger effects of
 * the skill being cast, and the shape events go to the battle, which changes the view.
 */
#include "battle/shared/triggers/EntityTriggers.h"

#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/skills/ComSkills.h"
#include "core/log/Logger.h"

namespace Orvan {

static SkillBase* CurrentSkill(AttributeBase& en) {
    const SkillHolder* skills = IBattle::Get().GetSkills(en);
    // Null both for an entity without a skill container and for one that is casting nothing.
    return skills ? skills->Current() : nullptr;
}

void TriggerTimeCastSkill::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) {
    if (SkillBase* skill = CurrentSkill(en)) {
        skill->RunTriggerEffect(eTriggerTimeType::SkillCast, en, battleDatas, target);
    } else if (IBattle::Heroes()) {
        // Logged only in a hero battle; elsewhere a cast event without a current skill is passed
        // over silently.
        Logger::LogError("Not skillCurrent");
    }
}

void TriggerTimeDamageAddBuff::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) {
    if (SkillBase* skill = CurrentSkill(en))
        skill->RunTriggerEffect(eTriggerTimeType::DamageAddBuff, en, battleDatas, target);
}

void TriggerChangeShape::Run(AttributeBase& en, IBattleData&, AttributeBase*) {
    IBattle::Get().ShowShape(en);
}

void TriggerShapeChangeBack::Run(AttributeBase& en, IBattleData&, AttributeBase*) {
    IBattle::Get().RecoverShape(en);
}

} // namespace Orvan
