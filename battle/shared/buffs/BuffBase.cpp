#include "battle/shared/buffs/BuffBase.h"

#include "base/Number.h"
#include "battle/shared/buffs/BuffAction.h"
#include "battle/shared/buffs/BuffKeys.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Attribute.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

BuffBase::BuffBase(int duration, int lastFrame, int interval, eMathType mathType, float value, int eAttr,
                   int id)
    : Buff(duration, lastFrame, interval, id),
      mMathType(mathType) {
    data = value;
    mBuffAttType = eAttr;
}

bool BuffBase::IsValidTime(AttributeBase& entity, int now) {
    if (now - StartTime > Duration) return false;
    return ExecuteTypeBuff != eBuffExecuteType::BuffValue || GetCurrentBuffValue(mBuffAttType, entity) != 0;
}

bool BuffBase::IsVaildExecuteTime(AttributeBase&, int now) {
    if (now < LastTime + Interval) return false;
    LastTime = now;
    return true;
}

void BuffBase::OnEnter(AttributeBase& entity, IBattleData& datas) {
    AlterColorEnter(entity);
    if (!IsPeriodic()) _onAddCalc(entity, datas);
    CheckAttriChangeTip(datas);
    CheckEnterEffect(entity);
}

void BuffBase::Execute(AttributeBase& entity, IBattleData& datas) {
    if (ExecuteTypeBuff == eBuffExecuteType::Once) return;
    SelfExecute(entity);
    if (IsPeriodic()) _onAddCalc(entity, datas);
}

void BuffBase::OnExit(AttributeBase& entity, IBattleData& datas) {
    Buff::OnExit(entity, datas);
    if (ExecuteTypeBuff != eBuffExecuteType::Once) {
        RemoveCalc(entity, datas);
        AlterColorExit(entity);
        CheckExitEffect(entity);
    }
    ExeAction({}, BuffConfig().listActionIDExit, SourceSkill.get(), datas, entity);
}

void BuffBase::SelfExecute(AttributeBase& entity) {
    ITowerBattle* towers = IBattle::Towers();
    if (AnimationState > 0 && towers) towers->SetAnimation(entity, AnimationState);
    if (mBuffAttType != eAttribute::Frozen && mBuffAttType != eAttribute::FrozenTouch) return;
    if (entity.IsDead() || entity.IsDeleteFun() || (towers && towers->IsFrozenEnd(entity))) Duration = 0;
}

void BuffBase::RemoveSelf(IBattleData& datas) {
    AttributeBase* owner = BuffOwnerAttr.get();
    ComBuff* holder = owner ? owner->GetBuff() : nullptr;
    if (holder) holder->RemoveBuff(*this, owner, datas);
}

void BuffBase::_onAddCalc(AttributeBase& entity, IBattleData& datas) {
    if (IsDebuff && entity.GetBuffValue(eAttribute::AddBuffAtCalcDebuff) > 0)
        entity.GetBuff()->OnTriggerAddBuffAtCalcDebuff(entity, datas);
    AddCalc(entity, IsShowUI, datas);
}

void BuffBase::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) {
    const bool wasHeld = IsHeld();
    BuffKeyRule::Of(mBuffAttType).add({*this, entity, datas, isShowUI});
    if (wasHeld && !IsHeld()) return; // it killed its owner, and everything has been taken back
    mScaleData = entity.GetBasicData(eAttribute::Scale, 0) * Scale;
    if (mScaleData != 0) ComBuff::AddTotal(entity, eAttribute::Scale, mScaleData);
    entity.CalAttribute();
    entity.IsModify = true;
}

void BuffBase::RemoveCalc(AttributeBase& entity, IBattleData& datas) {
    BuffKeyRule::Of(mBuffAttType).remove({*this, entity, datas});
    if (mScaleData != 0) ComBuff::AddTotal(entity, eAttribute::Scale, -std::exchange(mScaleData, 0));
    entity.CalAttribute();
}

float BuffBase::GetValue(int type, AttributeBase& entity) const {
    switch (mMathType) {
    case eMathType::PerType:
        return entity.GetBasicData(type, 0) * data / 100;
    case eMathType::IntType:
        return data;
    default:
        return 0;
    }
}

double BuffBase::_getTargetValue(AttributeBase& entity, int type) {
    const double total = ComBuff::GetTotal(entity, type);
    double target = 0;
    switch (mMathType) {
    case eMathType::PerType:
        target = total + entity.GetBasicData(type, 0) * data / 100;
        break;
    case eMathType::IntType:
    case eMathType::PercentByAll:
        target = total + data;
        break;
    case eMathType::PercentBySource:
        target = total + (SourceAttr ? SourceAttr->GetBasicData(type, 0) * data * 0.01f : 0);
        break;
    case eMathType::PercentByBuff:
        target = total + static_cast<float>(total) * data * 0.01f;
        break;
    case eMathType::Null:
        break;
    }
    if (const float most = BuffConfig().maxValue; most != 0) target = std::min<double>(most, target);
    mCalcData = target - total;
    return target;
}

void BuffBase::AddShare(AttributeBase& entity, int type) {
    ComBuff::SetTotal(entity, type, _getTargetValue(entity, type));
}

void BuffBase::RemoveShare(AttributeBase& entity, int type) {
    ComBuff::AddTotal(entity, type, -std::exchange(mCalcData, 0));
}

bool BuffBase::IsAnotherInForce(AttributeBase& entity) const {
    const auto buffs = entity.GetBuff()->GetBuffLinkedList();
    return std::any_of(buffs.begin(), buffs.end(), [this](const std::shared_ptr<Buff>& held) {
        return held.get() != this && held->BuffAttriType() == mBuffAttType &&
               held->State() == BuffState::Enter;
    });
}

void BuffBase::_calcHPWithBase(std::int64_t baseValue, int type, AttributeBase& attr, bool isShowUI) {
    int value = 0;
    if (mMathType == eMathType::PerType) value = TruncToInt(data * static_cast<float>(baseValue) / 100);
    if (mMathType == eMathType::IntType) value = TruncToInt(GetValue(type, attr));
    int damage = -value;
    if (damage >= 1 && ValueRate > 0) damage = TruncToInt(static_cast<float>(damage) * (ValueRate + 1));
    CalDamage(damage, attr, isShowUI);
}

void BuffBase::CalDamage(int d, AttributeBase& attr, bool isShowUI) {
    IBattle::Get().DamageByBuff(*this, attr, d, isShowUI);
}

void BuffBase::ExeAction(const std::vector<int>& listCondID, const std::vector<int>& listActionID,
                         ISkillAdpator* skill, IBattleData& datas, AttributeBase& en) {
    IHeroBattle* heroes = IBattle::Heroes();
    if (!heroes) return;
    const auto conditions = listCondID.empty() ? nullptr : heroes->GetConditions(listCondID);
    if (conditions && !conditions->IsValid(en, skill)) return;
    BuffAction::RunActionWithCfg(listActionID, en, *this, datas);
}

static void ColorChanged(AttributeBase& attr) {
    Facade::Channel(NotifyCtrl).DispatchCSAndLua<AttributeBase*>(ConstCtrl::BattleForceColor, &attr);
}

void BuffBase::AlterColorEnter(AttributeBase& attr) {
    if (!EffectColor) return;
    attr.ColorForce().push_back(EffectColor);
    ColorChanged(attr);
}

void BuffBase::AlterColorExit(AttributeBase& attr) {
    if (!EffectColor || attr.ColorForce().empty()) return;
    attr.ColorForce().pop_back();
    ColorChanged(attr);
}

void BuffBase::CheckAttriChangeTip(IBattleData& datas) {
    if (!buffTip.empty() && BuffOwnerAttr)
        CheckAddBuffTip(BuffConfigId, *BuffOwnerAttr, datas, SourceSkill.get());
}

void BuffBase::CheckAddBuffTip(int buffId, AttributeBase& attr, IBattleData& datas,
                               ISkillAdpator* sourceSkill) {
    const Config::ConfigItemCfgBuff* row = Config::ConfigMgr::GetBuffConfig().GetItem(buffId);
    if (!IBattle::Heroes() || !row || row->tip.empty()) return;
    BuffTipData tip;
    tip.BuffId = buffId;
    tip.TipText = row->tip;
    tip.PVPTipText = row->tip;
    if (row->tipNum != 0) {
        const bool isPercent = row->mathType == static_cast<int>(eMathType::PerType);
        tip.TipText += (row->value > 0 ? "+" : "") + ToText(row->value) + (isPercent ? "%" : "");
    }
    tip.BuffData = row->value;
    tip.IsDebuff = row->debuff == 1;
    tip.SourceSkill = Keep(sourceSkill);
    tip.Attr = &attr;
    attr.AddBuffTip(tip, datas);
}

} // namespace Orvan
