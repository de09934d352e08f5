/*
 * Buff kinds that bring further buffs or trigger effects to their owner: at each calculation,
 * after a loss of HP, in answer to a debuff, or at a trigger moment. The added buffs go through
 * BuffMgr::AddBuff with the owner as their source too.
 */
#include "battle/shared/buffs/kinds/AddingBuffs.h"

#include "base/Number.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/skills/SkillBase.h"
#include "data/Tables.h"

namespace Orvan {

static void AddToOwner(const std::vector<int>& ids, AttributeBase& owner, IBattleData& datas) {
    for (const int id : ids)
        BuffMgr::AddBuff(id, owner, owner, nullptr, datas);
}

void BuffAddBuff::AddCalc(AttributeBase& entity, bool, IBattleData& datas) {
    BuffMgr::AddBuff(TruncToInt(data), entity, entity, nullptr, datas);
}

void BuffAddBuffWithCheckHpPercent::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    _lastCheckPercent = entity.GetHpRatio();
}

void BuffAddBuffWithCheckHpPercent::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffBase::Execute(entity, datas);
    const float percent = entity.GetHpRatio();
    // With data 0.25 and a mark of 1.0, a ratio of 0.8 does nothing, while 0.7 adds the buffs once
    // and becomes the new mark. Healing doesn't raise the mark.
    if (data > _lastCheckPercent - percent) return;
    _lastCheckPercent = percent;
    AddToOwner(BuffConfig().listInt, entity, datas);
}

void BuffAddBuffAtCalcDebuff::OnCalcDebuff(AttributeBase&, IBattleData&) {
    UtilBattle::LogDebug("[DoDamage] AddBuff ", BuffConfigId);
    // The draw must be below data: with 30, a 29 queues the buffs and a 30 doesn't.
    if (data <= static_cast<float>(PVPRndUtil::GetNumber())) return;
    const std::vector<int>& ids = BuffConfig().listInt;
    _listBuffToAdd.insert(_listBuffToAdd.end(), ids.begin(), ids.end());
}

void BuffAddBuffAtCalcDebuff::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffBase::Execute(entity, datas);
    // The queue is emptied before adding, as a buff added here may queue more; those wait for the
    // next run.
    if (!_listBuffToAdd.empty()) AddToOwner(std::exchange(_listBuffToAdd, {}), entity, datas);
}

void BuffTriggerEffect::InitConfig(const Config::ConfigItemCfgBuff& cfg) {
    _listTriggetEffeect = cfg.ListTriggerEffect;
}

void BuffTriggerEffect::OnTrigger(eTriggerTimeType type, IBattleData& datas) {
    const Ref<AttributeBase> owner = BuffOwnerAttr;
    if (!owner) return;
    // Built at the first trigger, when the owner is known, and kept for later ones.
    if (!_comTriggerEffect) {
        _comTriggerEffect = std::make_unique<ComTriggerEffect>();
        _comTriggerEffect->InitByIDList(*owner, _listTriggetEffeect, As<SkillBase>(SourceSkill.get()));
    }
    if (_comTriggerEffect->RunTriggerEffect(type, *owner, datas, true, nullptr)) RemoveSelf(datas);
}

void BuffTriggerEffect::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffBase::Execute(entity, datas);
    OnTrigger(eTriggerTimeType::BuffUpdate, datas);
}

} // namespace Orvan
