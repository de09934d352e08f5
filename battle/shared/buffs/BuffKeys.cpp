/*
 * Gives attribute keys that need more than a share in the owner's buff total a rule of their own.
 * `Of` finds the rule of a key, and its `add` works on the buff and owner of one `BuffCalc`.
 * Lasting changes go through `Give`, so that the buff can take back the same amount later; HP
 * changes, cooldowns and skill energy act directly and are not noted for return. Values outside
 * the buff totals are reached through a `BuffPlace`, and a rule's `changed` brings the view or the
 * battle in line with a new total.
 */
#include "battle/shared/buffs/BuffKeys.h"

#include "base/Number.h"
#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Attribute.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

using Key = eAttribute;
using Calc = const BuffCalc&;

namespace {

// An owner without basic data reads as 0; the overload shield's setter skips such an owner as
// well.
double GetOwn(AttributeBase& owner, int key) {
    const ComBasicData* own = owner.GetBasicData();
    return own ? own->GetDoubleData(key, 0) : 0;
}

// Places beside the buff totals.
const BuffPlace kShield{GetOwn,
                        [](AttributeBase& owner, int, double value) { owner.SetDamageShield(value); }};
const BuffPlace kOverloadShield{GetOwn, [](AttributeBase& owner, int key, double value) {
                                    if (ComBasicData* own = owner.GetBasicData()) own->SetData(key, value);
                                }};
const BuffPlace kOnlyNormalAndDieSkill{
    [](AttributeBase& owner, int) { return static_cast<double>(owner.IsOnlyCanCastNormalAndDieSkill); },
    [](AttributeBase& owner, int, double value) {
        owner.IsOnlyCanCastNormalAndDieSkill = TruncToInt(value);
    }};

// Stays a named function because `IsPlain` knows the shared rule by this address. A lambda with
// the same body would count as a rule of its own.
void AddShare(Calc c) {
    c.buff.AddShare(c.owner, c.buff.mBuffAttType);
}

void AddAmount(Calc c, int key, double amount) {
    c.buff.Give(c.owner, BuffBase::Totals, key, amount);
}

// The total is the number of buffs in force.
void Count(Calc c) {
    // Adds 1 whatever the row's value is. Two buffs make 2, and when one ends the total is still
    // 1, so the state lasts until the last of them has gone.
    AddAmount(c, c.buff.mBuffAttType, 1);
}

void AddShield(Calc c, double amount) {
    c.buff.Give(c.owner, kShield, Key::DamageShield, amount);
}

void ChangeHp(Calc c, std::int64_t base) {
    c.buff._calcHPWithBase(base, c.buff.mBuffAttType, c.owner, c.isShowUI);
}

float AttackOfSource(Calc c) {
    return c.buff.SourceAttr ? static_cast<float>(c.buff.SourceAttr->PhysicalAttack()) : 0;
}

const struct {
    int key;
    BuffKeyRule rule;
} kRules[] = {
    {Key::HP, {[](Calc c) { ChangeHp(c, c.buff.Damage); }}},
    {Key::NormalHP, {[](Calc c) { ChangeHp(c, c.owner.Hp()); }}},
    {Key::AddHpByMaxHp, {[](Calc c) { ChangeHp(c, c.owner.MaxHp()); }}},
    {Key::AddHpBySourceMaxHp, {[](Calc c) {
         if (c.buff.SourceAttr) ChangeHp(c, c.buff.SourceAttr->MaxHp());
     }}},
    {Key::HealByAtkValue, {[](Calc c) {
         // The sign decides: a `data` of -50 with a source attack of 200 gives -100, which
         // `CalDamage` takes as a heal. Without a source the amount is 0.
         c.buff.CalDamage(TruncToInt(c.buff.data * AttackOfSource(c) / 100), c.owner, c.isShowUI);
     }}},
    {Key::MaxHPAndHP, {[](Calc c) {
         c.buff.AddShare(c.owner, Key::MaxHp);
         c.owner.AddHp(TruncToInt(ComBuff::GetTotal(c.owner, Key::MaxHp)), c.buff.SourceSkill.get(), false);
     }}},

    {Key::HpToAttack, {[](Calc c) {
         if (c.buff.mMathType == eMathType::IntType) throw FormatError("此buff 只作用于百分比 配置错误");
         if (c.buff.mMathType != eMathType::PerType) return;
         // Worked out from the HP of this moment: 10 percent of 2000 HP gives 200 to both attack
         // totals.
         const int amount = TruncToInt(c.buff.data * static_cast<float>(c.owner.Hp()) / 100);
         AddAmount(c, Key::MagicAttack, amount);
         AddAmount(c, Key::PhysicalAttack, amount);
     }}},
    {Key::HealByBeAttacked,
     {[](Calc c) { AddAmount(c, Key::HealByBeAttacked, c.buff.data * AttackOfSource(c)); }}},
    {Key::AddUnhurtByHpPercent,
     {[](Calc c) { AddAmount(c, Key::UnHurt, (1 - std::clamp(c.owner.GetHpRatio(), 0.0f, 1.0f)) * 0.25f); }}},
    {Key::AttackRange,
     {AddShare,
      [](AttributeBase&) { Facade::Channel(NotifyView).DispatchCSAndLua(ConstView::RefreshTowerRange); }}},

    {Key::DamageShield, {[](Calc c) {
         // The shield gets only what the total really gained. If the row's `maxValue` is 120 and
         // its buffs have already brought the total to 100, a value of 50 adds 20 to both.
         const double before = ComBuff::GetTotal(c.owner, Key::DamageShield);
         AddShare(c);
         AddShield(c, ComBuff::GetTotal(c.owner, Key::DamageShield) - before);
     }}},
    {Key::DamageShieldByMaxHp,
     {[](Calc c) { AddShield(c, TruncToInt(c.buff.data * static_cast<float>(c.owner.MaxHp()) * 0.01f)); }}},
    {Key::DamageShieldByAtkValue, {[](Calc c) {
         AddShield(c, TruncToInt(c.buff.data * static_cast<float>(c.owner.PhysicalAttack()) * 0.01f));
     }}},
    {Key::OverloadShield,
     {[](Calc c) { c.buff.Give(c.owner, kOverloadShield, Key::OverloadShield, c.buff.data); }}},

    {Key::Invincible, {Count}},
    {Key::IgnoreDodge, {Count}},
    {Key::ControlImmune, {[](Calc c) {
         // Ends the control buffs that are already on the owner; the check in `BuffMgr` concerns
         // only those about to be added.
         c.owner.GetBuff()->ClearControlBuff(c.owner, c.datas);
         Count(c);
     }}},
    {Key::IsOnlyCanCastNormalAndDieSkill,
     {[](Calc c) { c.buff.Give(c.owner, kOnlyNormalAndDieSkill, c.buff.mBuffAttType, 1); }}},
    {Key::ReverseForward,
     {Count,
      [](AttributeBase& owner) {
          // Set from the total instead of being flipped, so a second buff doesn't turn the owner
          // back, and the end of one leaves it reversed while another counts.
          if (auto* towers = IBattle::Towers())
              towers->SetReverseForward(owner, owner.GetBuffValue(Key::ReverseForward) > 0);
      }}},

    {Key::ClearSkillCD, {[](Calc c) {
         if (auto* towers = IBattle::Towers()) towers->ClearSkillCD(c.owner, TruncToInt(c.buff.data));
     }}},
    {Key::AddEnergyByFirstActiveSkill, {[](Calc c) {
         const bool isPercent = c.buff.mMathType == eMathType::PerType;
         if (!isPercent && c.buff.mMathType != eMathType::IntType) return;
         if (auto* towers = IBattle::Towers()) towers->AddSkillEnergy(c.owner, c.buff.data, isPercent);
     }}},
    {Key::DecreaseActiveSkillCD, {[](Calc c) {
         if (auto* heroes = IBattle::Heroes()) heroes->DecreaseActiveSkillCD(c.owner, c.buff.data);
     }}},
    {Key::ResetActiveSkillCD, {[](Calc c) {
         if (auto* heroes = IBattle::Heroes()) heroes->ResetActiveSkillCD(c.owner);
     }}},
};

} // namespace

bool BuffKeyRule::IsPlain() const {
    return add == AddShare;
}

const BuffKeyRule& BuffKeyRule::Of(int key) {
    static constexpr BuffKeyRule common{AddShare};
    static const auto byKey = [] {
        std::vector<const BuffKeyRule*> rules;
        for (const auto& entry : kRules) {
            const auto key = static_cast<std::size_t>(entry.key);
            // Gaps between listed keys point to the common rule, so no entry is null. Keys 3 and 7
            // alone would make eight entries, six of them common.
            if (key >= rules.size()) rules.resize(key + 1, &common);
            rules[key] = &entry.rule;
        }
        return rules;
    }();
    // A negative key becomes a huge index here and so gets the common rule, like a key beyond the
    // table.
    const auto index = static_cast<std::size_t>(key);
    return index < byKey.size() ? *byKey[index] : common;
}

} // namespace Orvan
