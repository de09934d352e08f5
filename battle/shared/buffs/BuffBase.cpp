/*
 * Gives an entity the values of a buff and takes them back when it ends. `OnEnter` or, for
 * periodic kinds, `Execute` leads through `_onAddCalc` and `AddCalc` to the rule of the buff's
 * attribute, which gets the buff, its owner and the battle data. What `Give` really changed is
 * noted in `mShares`; `RemoveCalc` takes exactly that away and `ReturnCalc` puts it back after a
 * suppression. Buffs that execute once note nothing, so their change stays.
 */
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

// Shares are told apart by the address of their place, so changes to the totals must name this one
// object and not a copy.
const BuffPlace BuffBase::Totals{ComBuff::GetTotal, ComBuff::SetTotal};

BuffBase::BuffBase(int duration, int lastFrame, int interval, eMathType mathType, float value, int eAttr,
                   int id)
    : Buff(duration, lastFrame, interval, id),
      mMathType(mathType),
      mRule(BuffKeyRule::Of(eAttr)) {
    data = value;
    mBuffAttType = eAttr;
}

bool BuffBase::IsValidTime(AttributeBase& entity, int now) {
    // The last frame still counts: a start at 100 with a duration of 90 is valid up to and
    // including 190.
    if (now - StartTime > Duration) return false;
    if (ExecuteTypeBuff != eBuffExecuteType::BuffValue || State() != BuffState::Enter) return true;
    if (GetCurrentBuffValue(mBuffAttType, entity) != 0) return true;
    // It is used up, unless what it gives stands elsewhere, as a shield by HP does. Its owner's growth, which
    // is given last, doesn't count.
    if (mShares.empty()) return false;
    // The first share decides, which relies on `AddCalc` giving the growth after everything else.
    const Share& given = mShares.front();
    return given.place != &Totals || (given.key != mBuffAttType && given.key != eAttribute::Scale);
}

bool BuffBase::IsVaildExecuteTime(AttributeBase&, int now) {
    // The initial `LastTime` lies far in the past, so the first execution is due at once; with an
    // interval of 30, one at frame 100 is followed by the next at 130. A true answer uses up the
    // execution, so ask once per frame and act on it.
    if (now < LastTime + Interval) return false;
    LastTime = now;
    return true;
}

void BuffBase::OnEnter(AttributeBase& entity, IBattleData& datas) {
    AlterColorEnter(entity);
    // Only the first entry calculates. A later one, after a suppression, returns the noted shares,
    // and `mIsGiving` keeps them from being added twice.
    if (std::exchange(mHasStarted, true)) {
        if (!mIsGiving) ReturnCalc(entity);
    } else {
        mIsGiving = true;
        // Periodic kinds wait for `Execute`; calculating here as well would give them one
        // execution too many.
        if (!IsPeriodic()) _onAddCalc(entity, datas);
    }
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
        RemoveCalc(entity);
        AlterColorExit(entity);
        CheckExitEffect(entity);
    }
    if (IBattle::Heroes()) BuffAction::RunActionWithCfg(BuffConfig().listActionIDExit, entity, *this, datas);
}

void BuffBase::SelfExecute(AttributeBase& entity) {
    ITowerBattle* towers = IBattle::Towers();
    if (AnimationState > 0 && towers) towers->SetAnimation(entity, AnimationState);
    if (mBuffAttType != eAttribute::Frozen && mBuffAttType != eAttribute::FrozenTouch) return;
    // Doesn't remove the buff at once: with no duration left, `IsValidTime` fails from the first
    // frame after `StartTime`.
    if (entity.IsDead() || entity.IsDeleteFun() || (towers && towers->IsFrozenEnd(entity))) Duration = 0;
}

void BuffBase::RemoveSelf(IBattleData& datas) {
    AttributeBase* owner = BuffOwnerAttr.get();
    ComBuff* holder = owner ? owner->GetBuff() : nullptr;
    if (holder) holder->RemoveBuff(*this, owner, datas);
}

void BuffBase::_onAddCalc(AttributeBase& entity, IBattleData& datas) {
    // Comes before the buff's own calculation, which therefore sees whatever the trigger has
    // changed.
    if (IsDebuff && entity.GetBuffValue(eAttribute::AddBuffAtCalcDebuff) > 0)
        entity.GetBuff()->OnTriggerAddBuffAtCalcDebuff(entity, datas);
    AddCalc(entity, IsShowUI, datas);
    // Asked again because the calculation may have ended the buff, and `RemoveCalc` has then
    // already reported the change.
    if (IsInForce()) OnChange(entity);
}

void BuffBase::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) {
    mRule.add({*this, entity, datas, isShowUI});
    if (!IsInForce()) return; // it has killed its owner
    // Growth is a fraction of the basic scale: basic 2 with `Scale` 0.5 adds 1.
    if (Scale != 0)
        Give(entity, Totals, eAttribute::Scale, entity.GetBasicData(eAttribute::Scale, 0) * Scale);
    entity.CalAttribute();
    entity.IsModify = true;
}

void BuffBase::OnChange(AttributeBase& entity) {
    if (mRule.changed) mRule.changed(entity);
}

// Gives the real change: a value may have its bounds.
static double Change(AttributeBase& entity, const BuffPlace& place, int key, double amount) {
    // If a value is bounded at 100 and stands at 90, adding 30 returns 10. Noting 10 instead of 30
    // keeps a later removal from taking more than was given.
    const double before = place.get(entity, key);
    place.set(entity, key, before + amount);
    return place.get(entity, key) - before;
}

void BuffBase::Give(AttributeBase& entity, const BuffPlace& place, int key, double amount) {
    if (!IsInForce()) return;
    Settle(entity, place, key);
    const double given = Change(entity, place, key, amount);
    // Without a note `RemoveCalc` finds nothing to take back, which makes the change permanent.
    if (ExecuteTypeBuff == eBuffExecuteType::Once) return;
    const auto share = std::find_if(mShares.begin(), mShares.end(), [&](const Share& share) {
        return share.place == &place && share.key == key;
    });
    if (share == mShares.end()) {
        mShares.push_back({&place, key, given});
    } else {
        // One share per place and key collects repeated executions: three that each give 5 leave a
        // single share of 15.
        share->amount += given;
    }
}

void BuffBase::RemoveCalc(AttributeBase& entity) {
    for (Share& share : mShares) {
        Settle(entity, *share.place, share.key);
        // The share stays in the list for `ReturnCalc`, reduced to what could really be taken. If
        // 30 was given but only 20 could go, `Change` returns -20 and the share becomes 20.
        share.amount = -Change(entity, *share.place, share.key, -share.amount);
    }
    mIsGiving = false;
    entity.CalAttribute();
    OnChange(entity);
}

void BuffBase::ReturnCalc(AttributeBase& entity) {
    for (Share& share : mShares) {
        Settle(entity, *share.place, share.key);
        share.amount = Change(entity, *share.place, share.key, share.amount);
    }
    mIsGiving = true;
    entity.CalAttribute();
    entity.IsModify = true;
    OnChange(entity);
}

// For `PerType`, `data` is a percentage of the basic value: 15 on a basic 200 gives 30. Kinds
// other than these two give 0 here and are worked out in `_getTargetValue`.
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

// Returns the new total, not the increase; `AddShare` subtracts the present total again.
// `PercentByAll` adds `data` just as `IntType` does, while the source's percentage gives 0 once
// the source is gone.
double BuffBase::_getTargetValue(AttributeBase& entity, int type) {
    Settle(entity, Totals, type);
    const double total = ComBuff::GetTotal(entity, type);
    double amount = 0;
    switch (mMathType) {
    case eMathType::PerType:
        amount = entity.GetBasicData(type, 0) * data / 100;
        break;
    case eMathType::IntType:
    case eMathType::PercentByAll:
        amount = data;
        break;
    case eMathType::PercentBySource:
        amount = SourceAttr ? SourceAttr->GetBasicData(type, 0) * data * 0.01f : 0;
        break;
    case eMathType::PercentByBuff:
        amount = static_cast<float>(total) * data * 0.01f;
        break;
    case eMathType::Null:
        return 0;
    }
    const float most = BuffConfig().maxValue;
    // A row maximum of 0 means no limit, and decreases are never limited. Leaving here also
    // guarantees a positive `amount`, which `std::clamp` needs as its upper bound.
    if (most == 0 || amount <= 0) return total + amount;
    const bool isForGood = ExecuteTypeBuff == eBuffExecuteType::Once; // nobody notes those shares
    double shares = 0;
    for (const std::shared_ptr<Buff>& held : entity.GetBuff()->GetBuffLinkedList()) {
        // The cast holds only while every buff in the list derives from `BuffBase`.
        const auto& other = static_cast<const BuffBase&>(*held);
        // Suppressed buffs are left out, as their shares are not part of the total at the moment.
        // A lasting buff counts only those of its own row, its own earlier shares included.
        if (!other.mIsGiving || (!isForGood && other.BuffConfigId != BuffConfigId)) continue;
        for (const Share& share : other.mShares)
            if (share.place == &Totals && share.key == type) shares += share.amount;
    }
    // For a permanent change, the total less all noted shares is what counts against the maximum.
    const double byRow = isForGood ? total - shares : shares;
    // With a maximum of 50, 40 already used and an amount of 20, only 10 is added; at 50 or beyond
    // nothing is.
    return total + std::clamp(most - byRow, 0.0, amount);
}

void BuffBase::AddShare(AttributeBase& entity, int type) {
    const double target = _getTargetValue(entity, type);
    Give(entity, Totals, type, target - ComBuff::GetTotal(entity, type));
}

const BuffBase* BuffBase::OtherInForce(AttributeBase& entity) const {
    for (const std::shared_ptr<Buff>& held : entity.GetBuff()->GetBuffLinkedList())
        if (held.get() != this && held->BuffAttriType() == mBuffAttType && held->IsInForce())
            return static_cast<const BuffBase*>(held.get());
    return nullptr;
}

void BuffBase::_calcHPWithBase(std::int64_t baseValue, int type, AttributeBase& attr, bool isShowUI) {
    int value = 0;
    if (mMathType == eMathType::PerType) value = TruncToInt(data * static_cast<float>(baseValue) / 100);
    if (mMathType == eMathType::IntType) value = TruncToInt(GetValue(type, attr));
    // A positive value heals and so becomes negative damage. With `data` -10 on a base of 500 the
    // value is -50 and the damage 50; a `ValueRate` of 0.5 raises it to 75. Healing is not raised.
    int damage = -value;
    if (damage >= 1 && ValueRate > 0) damage = TruncToInt(static_cast<float>(damage) * (ValueRate + 1));
    CalDamage(damage, attr, isShowUI);
}

void BuffBase::CalDamage(int d, AttributeBase& attr, bool isShowUI) {
    IBattle::Get().DamageByBuff(*this, attr, d, isShowUI);
}

static bool IsValid(const std::vector<int>& listCondID, AttributeBase& en, ISkillAdpator* skill) {
    // Call it only in a battle with heroes, as `ExeAction` makes sure of. An empty list, or one
    // that yields no conditions, passes.
    const auto conditions = listCondID.empty() ? nullptr : IBattle::Heroes()->GetConditions(listCondID);
    return !conditions || conditions->IsValid(en, skill);
}

void BuffBase::ExeAction(const Config::ConfigItemCfgBuff& cfg, AttributeBase& defender, IBattleData& datas) {
    // The answer is kept for `OnAccepted`, so both halves of the action list follow one check of
    // the conditions. Here only the buff's own value and duration change; the owner's other buffs
    // are left alone until this one is accepted.
    mHasActions = IBattle::Heroes() && IsValid(cfg.listCondID, defender, SourceSkill.get());
    if (mHasActions)
        BuffAction::RunActionWithCfg(cfg.listActionID, defender, *this, datas, BuffAction::OnBuff);
}

void BuffBase::OnAccepted(AttributeBase& owner, IBattleData& datas) {
    if (mHasActions)
        BuffAction::RunActionWithCfg(BuffConfig().listActionID, owner, *this, datas, BuffAction::OnOwner);
}

static void ColorChanged(AttributeBase& attr) {
    Facade::Channel(NotifyCtrl).DispatchCSAndLua<AttributeBase*>(ConstCtrl::BattleForceColor, &attr);
}

void BuffBase::AlterColorEnter(AttributeBase& attr) {
    // The same colour is entered only once, however often the buff enters.
    if (!EffectColor || std::count(attr.ColorForce().begin(), attr.ColorForce().end(), EffectColor)) return;
    attr.ColorForce().push_back(EffectColor);
    ColorChanged(attr);
}

void BuffBase::AlterColorExit(AttributeBase& attr) {
    if (EffectColor && std::erase(attr.ColorForce(), EffectColor) > 0) ColorChanged(attr);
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
        // Only the plus has to be written, as a negative number brings its own sign. The PVP text
        // stays without the number.
        tip.TipText += (row->value > 0 ? "+" : "") + ToText(row->value) + (isPercent ? "%" : "");
    }
    tip.BuffData = row->value;
    tip.IsDebuff = row->debuff == 1;
    tip.SourceSkill = Keep(sourceSkill);
    tip.Attr = &attr;
    attr.AddBuffTip(tip, datas);
}

} // namespace Orvan
