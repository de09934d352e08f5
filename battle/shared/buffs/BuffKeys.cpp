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

void Nothing(Calc) {}

void AddShare(Calc c) {
    c.buff.AddShare(c.owner, c.buff.mBuffAttType);
}

void RemoveShare(Calc c) {
    c.buff.RemoveShare(c.owner, c.buff.mBuffAttType);
}

template <int Total> void RemoveFrom(Calc c) {
    c.buff.RemoveShare(c.owner, Total);
}

void AddAmount(Calc c, int key, double amount) {
    c.buff.mCalcData = amount;
    ComBuff::AddTotal(c.owner, key, amount);
}

// The total is the number of buffs in force.
void Count(Calc c) {
    AddAmount(c, c.buff.mBuffAttType, 1);
}

void AddShield(Calc c, float amount) {
    c.buff.mCalcData = TruncToInt(amount);
    c.owner.AddDamageShield(static_cast<float>(c.buff.mCalcData));
}

void RemoveShield(Calc c) {
    c.owner.AddDamageShield(-static_cast<float>(std::exchange(c.buff.mCalcData, 0)));
}

void ChangeHp(Calc c, std::int64_t base) {
    c.buff._calcHPWithBase(base, c.buff.mBuffAttType, c.owner, c.isShowUI);
}

void ReverseForward(Calc c, bool isReverse) {
    if (auto* towers = IBattle::Towers()) towers->SetReverseForward(c.owner, isReverse);
}

void RefreshTowerRange() {
    Facade::Channel(NotifyView).DispatchCSAndLua(ConstView::RefreshTowerRange);
}

void CheckHpToAttack(Calc c) {
    if (c.buff.mMathType == eMathType::IntType) throw FormatError("此buff 只作用于百分比 配置错误");
}

float AttackOfSource(Calc c) {
    return c.buff.SourceAttr ? static_cast<float>(c.buff.SourceAttr->PhysicalAttack()) : 0;
}

const struct {
    int key;
    BuffKeyRule rule;
} kRules[] = {
    {Key::HP, {[](Calc c) { ChangeHp(c, c.buff.Damage); }, Nothing}},
    {Key::NormalHP, {[](Calc c) { ChangeHp(c, c.owner.Hp()); }, Nothing}},
    {Key::AddHpByMaxHp, {[](Calc c) { ChangeHp(c, c.owner.MaxHp()); }, Nothing}},
    {Key::AddHpBySourceMaxHp,
     {[](Calc c) {
          if (c.buff.SourceAttr) ChangeHp(c, c.buff.SourceAttr->MaxHp());
      },
      Nothing}},
    {Key::HealByAtkValue,
     {[](Calc c) {
          c.buff.CalDamage(TruncToInt(c.buff.data * AttackOfSource(c) / 100), c.owner, c.isShowUI);
      },
      Nothing}},
    {Key::MaxHPAndHP,
     {[](Calc c) {
          c.buff.AddShare(c.owner, Key::MaxHp);
          c.owner.AddHp(TruncToInt(ComBuff::GetTotal(c.owner, Key::MaxHp)), c.buff.SourceSkill.get(), false);
      },
      Nothing}},

    {Key::HpToAttack,
     {[](Calc c) {
          CheckHpToAttack(c);
          if (c.buff.mMathType != eMathType::PerType) return;
          const int amount = TruncToInt(c.buff.data * static_cast<float>(c.owner.Hp()) / 100);
          AddAmount(c, Key::MagicAttack, amount);
          AddAmount(c, Key::PhysicalAttack, amount);
      },
      [](Calc c) {
          CheckHpToAttack(c);
          ComBuff::AddTotal(c.owner, Key::MagicAttack, -c.buff.mCalcData);
          c.buff.RemoveShare(c.owner, Key::PhysicalAttack);
      }}},
    {Key::HealByBeAttacked,
     {[](Calc c) { AddAmount(c, Key::HealByBeAttacked, c.buff.data * AttackOfSource(c)); }, RemoveShare}},
    {Key::AddUnhurtByHpPercent,
     {[](Calc c) { AddAmount(c, Key::UnHurt, (1 - std::clamp(c.owner.GetHpRatio(), 0.0f, 1.0f)) * 0.25f); },
      RemoveFrom<Key::UnHurt>}},
    {Key::AttackRange,
     {[](Calc c) {
          RefreshTowerRange();
          AddShare(c);
      },
      [](Calc c) {
          RemoveShare(c);
          RefreshTowerRange();
      }}},

    {Key::DamageShield,
     {[](Calc c) {
          AddShare(c);
          c.owner.AddDamageShield(static_cast<float>(c.buff.mCalcData));
      },
      [](Calc c) {
          c.owner.AddDamageShield(-static_cast<float>(c.buff.mCalcData));
          RemoveShare(c);
      }}},
    {Key::DamageShieldByMaxHp,
     {[](Calc c) { AddShield(c, c.buff.data * static_cast<float>(c.owner.MaxHp()) * 0.01f); }, RemoveShield}},
    {Key::DamageShieldByAtkValue,
     {[](Calc c) { AddShield(c, c.buff.data * static_cast<float>(c.owner.PhysicalAttack()) * 0.01f); },
      RemoveShield}},
    {Key::OverloadShield,
     {[](Calc c) {
          c.buff.mCalcData = c.buff.data;
          c.owner.SetOverloadShield(c.owner.OverloadShield() + c.buff.data);
      },
      [](Calc c) {
          const auto share = static_cast<float>(std::exchange(c.buff.mCalcData, 0));
          c.owner.SetOverloadShield(c.owner.OverloadShield() - share);
      }}},

    {Key::Invincible, {Count, RemoveShare}},
    {Key::IgnoreDodge, {Count, RemoveShare}},
    {Key::ControlImmune,
     {[](Calc c) {
          c.owner.GetBuff()->ClearControlBuff(c.owner, c.datas);
          Count(c);
      },
      RemoveShare}},
    {Key::IsOnlyCanCastNormalAndDieSkill,
     {[](Calc c) { ++c.owner.IsOnlyCanCastNormalAndDieSkill; },
      [](Calc c) { --c.owner.IsOnlyCanCastNormalAndDieSkill; }}},
    {Key::ReverseForward,
     {[](Calc c) { ReverseForward(c, true); },
      [](Calc c) {
          if (!c.buff.IsAnotherInForce(c.owner)) ReverseForward(c, false);
      }}},

    {Key::ClearSkillCD,
     {[](Calc c) {
          if (auto* towers = IBattle::Towers()) towers->ClearSkillCD(c.owner, TruncToInt(c.buff.data));
      },
      Nothing}},
    {Key::AddEnergyByFirstActiveSkill,
     {[](Calc c) {
          const bool isPercent = c.buff.mMathType == eMathType::PerType;
          if (!isPercent && c.buff.mMathType != eMathType::IntType) return;
          if (auto* towers = IBattle::Towers()) towers->AddSkillEnergy(c.owner, c.buff.data, isPercent);
      },
      Nothing}},
    {Key::DecreaseActiveSkillCD,
     {[](Calc c) {
          if (auto* heroes = IBattle::Heroes()) heroes->DecreaseActiveSkillCD(c.owner, c.buff.data);
      },
      Nothing}},
    {Key::ResetActiveSkillCD,
     {[](Calc c) {
          if (auto* heroes = IBattle::Heroes()) heroes->ResetActiveSkillCD(c.owner);
      },
      Nothing}},
};

} // namespace

const BuffKeyRule& BuffKeyRule::Of(int key) {
    static constexpr BuffKeyRule common{AddShare, RemoveShare};
    static const auto byKey = [] {
        std::vector<const BuffKeyRule*> rules;
        for (const auto& entry : kRules) {
            const auto key = static_cast<std::size_t>(entry.key);
            if (key >= rules.size()) rules.resize(key + 1, &common);
            rules[key] = &entry.rule;
        }
        return rules;
    }();
    const auto index = static_cast<std::size_t>(key);
    return index < byKey.size() ? *byKey[index] : common;
}

} // namespace Orvan
