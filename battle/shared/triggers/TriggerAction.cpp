/*
 * Creates trigger actions by type number and holds the steps that their base classes share.
 * GetTriggerAction looks up a factory and fills in the source skill and the values; Init then adds
 * the row for actions that have one. At run time the base classes check the row's conditions, find
 * the source or the targets, and leave the effect itself to RunAction.
 */
#include "battle/shared/triggers/TriggerAction.h"

#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/skills/SkillBase.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "battle/shared/triggers/TriggerActionBuffs.h"
#include "battle/shared/triggers/TriggerActionHeroes.h"
#include "data/Tables.h"

namespace Orvan {

template <class Action> static std::unique_ptr<TriggerAction> Make(int) {
    return std::make_unique<Action>();
}

static std::unordered_map<int, TriggerAction::Factory>& ActionTable() {
    // Built on first use, so an Entry in another source file can register during static
    // initialisation, whatever order the files are initialised in.
    static std::unordered_map<int, TriggerAction::Factory> table = [] {
        const std::pair<eTriggerType, TriggerAction::Factory> actions[] = {
            {eTriggerType::AddBuffByCamp, Make<TriggerActionAddBuffByCamp>},
            {eTriggerType::AddBuffWithSelectTarget, Make<TriggerActionAddBuffWithSelectTarget>},
            {eTriggerType::AddBuffWithCondition, Make<TriggerActionAddBuffWithCondition>},
            {eTriggerType::TriggerActionBuffDotAndTransfer, Make<TriggerActionBuffDotAndTransfer>},
            {eTriggerType::TriggerActionBuffCopy, Make<TriggerActionCopyBuff>},
            {eTriggerType::Reborn, Make<TriggerActionReborn>},
            {eTriggerType::AddHPWithDamage, Make<TriggerActionAddHPWithDamage>},
            {eTriggerType::AddDamage, Make<TriggerActionAddDamage>},
            {eTriggerType::AddComAttackDamage, Make<TriggerActionAddComAttackDamage>},
            {eTriggerType::DecreaseCDWithSelectTarget, Make<TriggerActionDecreaseCDWithSelectTarget>},
            {eTriggerType::TriggerActionFlash, Make<TriggerActionFlash>},
            {eTriggerType::TriggerActionPush, Make<TriggerActionPush>},
        };
        std::unordered_map<int, TriggerAction::Factory> byType;
        for (const auto& [type, factory] : actions)
            byType[static_cast<int>(type)] = factory;
        return byType;
    }();
    return table;
}

TriggerAction::Entry::Entry(eTriggerType type, Factory factory) {
    // Assigning replaces a factory that the type already had.
    ActionTable()[static_cast<int>(type)] = factory;
}

TriggerAction::TriggerAction() = default;
// Defined here because the header only declares IBattleCondition, which the unique_ptr must be
// able to delete.
TriggerAction::~TriggerAction() = default;

std::unique_ptr<TriggerAction> TriggerAction::GetTriggerAction(int triggerType, int skillID,
                                                               std::vector<float> values,
                                                               SkillBase* sourceSkill) {
    const auto factory = ActionTable().find(triggerType);
    // Thrown before anything is created, so an unknown type in the configuration stops the set-up
    // of the skill's effects.
    if (factory == ActionTable().end())
        throw NotImplemented(
            fmt::format("trigger effect error skillID {} triggerType {}", skillID, triggerType));
    std::unique_ptr<TriggerAction> action = factory->second(skillID);
    action->SourceSkill = sourceSkill;
    action->Values = std::move(values);
    return action;
}

void TriggerAction::AddTriggerTimeType(eTriggerTimeType type, AttributeBase& en) {
    // Just these two moments get a listener on the entity. Any other has to be brought about by a
    // direct call of RunTriggerEffect.
    if (type == eTriggerTimeType::DamageAddBuff) en.AddTrigger<TriggerTimeDamageAddBuff>();
    if (type == eTriggerTimeType::SkillCast) en.AddTrigger<TriggerTimeCastSkill>();
}

void TriggerAction::Init(const Config::ConfigItemCfgTriggerEffect& cfg) {
    // Only the address is kept, so the row must outlive the action.
    Config = &cfg;
    CountLimit = cfg.CountLimit;
}

// Skills get their trigger effects before the battle starts: who answers is known only now.
bool TriggerAction::IsCondValid(AttributeBase& en) {
    // Built at the first check and kept for later ones. Heroes() is not tested here, so callers
    // must make sure that a hero battle is running.
    if (!_comCond && Config && !Config->listCond.empty())
        _comCond = IBattle::Heroes()->GetConditions(Config->listCond);
    // An action without conditions is valid for any entity.
    return !_comCond || _comCond->IsValid(en, SourceSkill);
}

bool TriggerActionWithConditionBase::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase*) {
    // The battle is tested first because IsCondValid relies on it.
    if (!IBattle::Heroes() || !IsCondValid(en)) return false;
    const auto* hit = en.GetComp<PVPComAttack>();
    // The attacker is taken from the entity's PVPComAttack. Without that component the source is
    // null, and RunAction must cope with it.
    return RunAction(hit ? battleDatas.GetEntity(hit->AttackId) : nullptr, en, battleDatas);
}

void TriggerActionWithSelectTargetBase::Init(const Config::ConfigItemCfgTriggerEffect& cfg) {
    TriggerAction::Init(cfg);
    TargetID = cfg.targetID;
    IsSelectWithAttacker = cfg.isWithAttacker == 1;
}

bool TriggerActionWithSelectTargetBase::Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase*) {
    bool isRun = false;
    for (AttributeBase* target : SelectTargets(en, TargetID, IsSelectWithAttacker)) {
        // The conditions are checked on each selected target, not on the entity that the moment
        // belongs to. Outside a hero battle the selection is empty, so this check is not reached.
        if (!IsCondValid(*target)) continue;
        RunAction(en, *target, battleDatas);
        isRun = true;
    }
    return isRun;
}

std::vector<AttributeBase*> TriggerAction::SelectTargets(AttributeBase& en, int targetId,
                                                         bool isWithAttacker) const {
    IHeroBattle* heroes = IBattle::Heroes();
    // With isWithAttacker the owner of the source skill selects, otherwise the entity itself. If
    // there is no source skill, origin is null and the result is an empty list.
    AttributeBase* origin = isWithAttacker ? SourceSkill ? SourceSkill->GetSource() : nullptr : &en;
    return heroes && origin ? heroes->GetTargets(*origin, targetId) : std::vector<AttributeBase*>();
}

} // namespace Orvan
