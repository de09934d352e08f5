/*
 * Builds trigger actions from a skill's row or from table rows and runs them when their moment
 * comes. Both Init methods hand their actions to Add, which checks them, files them by moment and
 * registers the moment on the entity. RunTriggerEffect later goes through the actions of one
 * moment, using the hit index that SetDamageIndex left there.
 */
#include "battle/shared/triggers/ComTriggerEffect.h"

#include "battle/shared/skills/SkillBase.h"
#include "battle/shared/triggers/TriggerAction.h"
#include "core/log/Logger.h"
#include "core/util/UtilObject.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ComTriggerEffect::ComTriggerEffect() = default;
// Defined here because destroying the actions needs the complete TriggerAction.
ComTriggerEffect::~ComTriggerEffect() = default;

ComTriggerEffect::Moment& ComTriggerEffect::Of(eTriggerTimeType type) {
    for (Moment& moment : mMoments)
        if (moment.type == type) return moment;
    // The reference holds only until mMoments grows again, so use it at once and don't keep it.
    return mMoments.emplace_back(Moment{type});
}

void ComTriggerEffect::Add(eTriggerTimeType type, AttributeBase& en, std::unique_ptr<TriggerAction> action,
                           const char* table, int rowId) {
    // Both checks come before the moment is looked up, so a rejected action neither creates a
    // moment nor registers a listener.
    if (action->Values.size() < action->GetValueCount()) {
        return Logger::LogErrorOnce(fmt::format("{}, row {}: its trigger effect needs {} numbers", table,
                                                rowId, action->GetValueCount()));
    }
    if (action->IsRowNeeded() && !action->Config) {
        return Logger::LogErrorOnce(
            fmt::format("{}, row {}: its trigger effect needs a row of its own", table, rowId));
    }
    Moment& moment = Of(type);
    // Only the first action of a moment registers it; later ones share that registration.
    if (moment.actions.empty()) TriggerAction::AddTriggerTimeType(type, en);
    moment.actions.push_back(std::move(action));
}

void ComTriggerEffect::InitByList(AttributeBase& en, const ValueList& list, SkillBase* sourceSkill) {
    for (const Value& entry : list) {
        const ValueList& items = *entry.Get<Value::List>();
        std::vector<float> values;
        // The first two items are the moment and the trigger type. An entry of 3, 7, 50, 2 means
        // moment 3, type 7 and the values 50 and 2.
        for (std::size_t i = 2; i < items.size(); ++i)
            values.push_back(FromValue<float>(items[i]));
        const int type = UtilObject::ToInt(At(items, 1));
        Add(static_cast<eTriggerTimeType>(UtilObject::ToInt(At(items, 0))), en,
            TriggerAction::GetTriggerAction(type, sourceSkill->SkillConfigId, std::move(values), sourceSkill),
            "CfgSkill", sourceSkill->SkillConfigId);
    }
}

void ComTriggerEffect::InitByIDList(AttributeBase& en, const std::vector<int>& idList,
                                    SkillBase* sourceSkill) {
    for (const int id : idList) {
        const auto* row = Config::ConfigMgr::GetConfigCfgTriggerEffect().GetItem(id);
        if (!row) continue;
        auto action = TriggerAction::GetTriggerAction(row->triggetEffectType, 0, {}, sourceSkill);
        // Must precede Add, which rejects an action that needs a row while its Config is still
        // null.
        action->Init(*row);
        Add(static_cast<eTriggerTimeType>(row->triggetTimeType), en, std::move(action), "CfgTriggerEffect",
            id);
    }
}

void ComTriggerEffect::SetDamageIndex(eTriggerTimeType type, int index) {
    for (Moment& moment : mMoments)
        if (moment.type == type) moment.damageIndex = index;
}

bool ComTriggerEffect::RunTriggerEffect(eTriggerTimeType timeType, AttributeBase& en,
                                        IBattleData& battleDatas, bool isRunSingle, AttributeBase* target) {
    bool isRun = false;
    for (const Moment& moment : mMoments) {
        if (moment.type != timeType) continue;
        for (const std::unique_ptr<TriggerAction>& action : moment.actions) {
            // With a CountLimit of 2, the indices 0 and 1 run and 2 is skipped. An index that was
            // not told is -1 and passes.
            if (action->CountLimit > 0 && moment.damageIndex >= action->CountLimit) continue;
            // An action that did nothing does not end a single run; the next one gets its turn.
            if (!action->Run(en, battleDatas, target)) continue;
            if (isRunSingle) return true;
            isRun = true;
        }
    }
    return isRun;
}

} // namespace Orvan
