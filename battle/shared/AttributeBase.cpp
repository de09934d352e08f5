/*
 * Keeps an entity's fighting values and works out what they amount to. The own part lies in
 * `mComBasicData`, the buffs' part in `_comBuff`, and the getters join them, each with its own
 * rounding and limits. Healing and damage run through `AddHp`, which lets buffs alter the amount,
 * to `RealAddHp`, which stores the HP and decides on death. Stun and move speed are kept from the
 * last `CalAttribute`, so they lag behind the buffs until it runs again. Changes are flagged for
 * the view by `IsModify`, `AttributeState` and the queue of tips.
 */
#include "battle/shared/AttributeBase.h"

#include "battle/shared/BattleModel.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"
#include "core/log/Logger.h"
#include "core/modules/ConstApp.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

ORVAN_DEFINE(AttributeBase)
ORVAN_DEFINE(ISkillAdpator)

namespace {

constexpr std::size_t kMaxTips = 100;

// Single precision is what the rules say; above its range of whole numbers HP needs more.
std::int64_t WholeSum(double a, double b) {
    // This is 2 to the power of 24. Beyond it a float skips whole numbers: 16777216 + 1 would stay
    // 16777216. Below it the rounding of floats is wanted: 99.99999999 becomes 100 and is not cut
    // to 99.
    constexpr double exact = 16777216;
    if (std::abs(a) < exact && std::abs(b) < exact) {
        return TruncToLong(static_cast<float>(a) + static_cast<float>(b));
    }
    return TruncToLong(a + b);
}

} // namespace

void AttributeBase::OnDispose() {
    TipQueue.Clear();
    ColorData.reset();
    colorForce.reset();
}

std::string AttributeBase::ToText() const {
    return std::string(GetType().FullName());
}

int AttributeBase::GetMyTimeNow() const {
    return BattleModel::Instance().Now;
}

void AttributeBase::SetStandTime(float seconds) {
    // An absolute frame by the battle's clock, not by `GetMyTimeNow`. A second call replaces the
    // end of the first, even with an earlier one.
    CheckAndAddComp<ComDelayIdle>()->AfterFrame =
        BattleModel::Instance().Now + UtilBattle::GetFrameByTime(seconds);
}

float AttributeBase::Own(int key) const {
    // Unlike `GetBasicData`, this doesn't ask whether the entity is going, so sums built on it
    // keep their values for as long as the component exists.
    const ComBasicData* data = mComBasicData.get();
    return data ? data->GetData(key, 0) : 0;
}

float AttributeBase::GetBasicData(int attributeType, float defaultValue) const {
    const ComBasicData* data = IsDeleteFun() ? nullptr : mComBasicData.get();
    return data ? data->GetData(attributeType, defaultValue) : defaultValue;
}

double AttributeBase::GetExactData(int type) const {
    const ComBasicData* data = IsDeleteFun() ? nullptr : mComBasicData.get();
    return data ? data->GetDoubleData(type, 0) : 0;
}

void AttributeBase::SetBasicData(int type, float data) {
    SetExactData(type, data);
}

void AttributeBase::SetExactData(int type, double data) {
    // Only `IsDestory` stops a write. An entity that is merely marked by `IsDelete` still takes
    // it, though `GetBasicData` already gives the default.
    ComBasicData* basic = IsDestory ? nullptr : mComBasicData.get();
    if (basic) {
        basic->SetData(type, data);
    } else {
        Logger::LogError("destory " + ToText());
    }
}

int AttributeBase::GetIntData(int type, int defaultValue) const {
    const ComIntData* data = mInts.get();
    return data ? data->GetData(type, defaultValue) : defaultValue;
}

bool AttributeBase::GetBoolData(int type, bool defaultValue) const {
    const ComBoolData* data = mBools.get();
    return data ? data->GetData(type, defaultValue) : defaultValue;
}

void AttributeBase::SetIntData(int type, int v) {
    // A write is dropped without a log entry when the entity goes or has no such component.
    if (!IsDelete && mInts) mInts->SetData(type, v);
}

void AttributeBase::SetBoolData(int type, bool v) {
    if (!IsDelete && mBools) mBools->SetData(type, v);
}

float AttributeBase::GetBuffValue(int attriType) const {
    const ComBuff* buffs = GetBuff();
    return buffs ? buffs->BasicAtt.GetData(attriType, 0) : 0;
}

void AttributeBase::SetBuffData(int attributeType, float data) {
    if (!_comBuff) {
        Logger::LogError("no buffs on " + ToText());
        return;
    }
    // Callers pass the new total of the buffs' part, not a change to it. The change is recorded
    // even if the value is the same as before.
    _comBuff->BasicAtt.SetData(attributeType, data);
    AttributeState().RecordChangedState(attributeType);
}

double AttributeBase::GetBasicAddBuffData(int attributeType) const {
    return Sum(attributeType);
}

ComAttributeState& AttributeBase::AttributeState() {
    return mState ? *mState : AddKept(mState);
}

std::int64_t AttributeBase::MaxHp() const {
    const ComBasicData* data = mComBasicData.get();
    const double own = data ? data->GetDoubleData(eAttribute::MaxHp, 0) : 0;
    const std::int64_t maxHp =
        WholeSum(own, _comBuff ? _comBuff->BasicAtt.GetDoubleData(eAttribute::MaxHp, 0) : 0);
    // With 500 of its own and -700 from buffs the sum is -200, and the result 1. An entity whose
    // own value is 0 may still end at 0.
    return std::max(maxHp, std::min<std::int64_t>(TruncToLong(own), 1)); // debuffs leave one: only blows kill
}

std::int64_t AttributeBase::Hp() {
    ComBasicData* data = mComBasicData.get();
    if (!data) return 0;
    const std::int64_t hp = TruncToLong(data->GetDoubleData(eAttribute::HP, 0));
    const std::int64_t maxHp = MaxHp();
    if (hp <= maxHp) return hp;
    // Reading writes: if a buff ends and the maximum drops from 1000 to 800, an HP of 900 becomes
    // 800 for good, and a new buff doesn't bring the 100 back.
    data->SetData(eAttribute::HP, maxHp);
    return maxHp;
}

float AttributeBase::GetHpRatio() {
    const std::int64_t maxHp = MaxHp();
    return maxHp == 0 ? 0 : static_cast<float>(Hp()) / static_cast<float>(maxHp);
}

void AttributeBase::SetHp(std::int64_t t) {
    // There is no upper limit here; the next `Hp()` brings a value above the maximum down.
    if (ComBasicData* data = mComBasicData.get()) data->SetData(eAttribute::HP, std::max<std::int64_t>(t, 0));
    IsModify = true;
}

void AttributeBase::SetHpByPercent(float t) {
    // `t` is a ratio: 0.5 of 800 gives 400.
    SetBasicData(eAttribute::HP, static_cast<float>(MaxHp()) * t);
    // Asks for the truncated HP, so a small share kills: 0.01 of 30 is 0.3, which counts as 0.
    if (Hp() == 0) mIsDead = true;
    AttributeState().RecordChangedState(eAttribute::HP);
    IsModify = true;
}

std::int64_t AttributeBase::AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) {
    if (IsDead()) return 0;
    std::int64_t amount = addHp;
    if (addHp > 0) {
        // The three cases below exclude each other, and the first that fits wins. Damage, with
        // `addHp` at 0 or less, skips them all. The rate was cut to a whole number, so 0.5 has no
        // effect.
        const auto rate = static_cast<float>(HealChangeToDamageRate());
        const int antiHeal = AntiHeal();
        if (rate > 0) {
            // A heal of 100 at a rate of 2 becomes -200, which can kill. The tip gets the positive
            // 200.
            amount = TruncToLong(static_cast<float>(-addHp) * rate);
            if (Is(EntityKind::PVPEntity)) {
                AddDamageTip(ID(), TruncToInt(-amount), eDamageTextType::PVPNormal, sourceSkill,
                             eTipType::Damage);
            }
            UtilBattle::LogDebug("[DoDamage] healChangeToDamageRate ", amount, " ", ToText());
        } else if (antiHeal != 0) {
            // A heal of 200 at 30 percent loses 60 and leaves 140.
            const std::int64_t lost = TruncToLong(static_cast<float>(addHp * antiHeal) / 100.0f);
            amount = std::max<std::int64_t>(addHp - lost, 0); // several buffs may reach more than 100 %
            UtilBattle::LogDebug("[DoDamage] antiHeal ", amount, " ", ToText());
        } else if (AntiHealOther() > 0 && !isFromSelf) {
            const auto* attack = GetComp<PVPComAttack>();
            // Blocks the heal only if the attack component names another entity as the attacker;
            // without that component it goes through.
            if (attack && attack->AttackId != ID()) {
                amount = 0;
                UtilBattle::LogDebug("[DoDamage] antiHealOther ", amount, " ", ToText());
            }
        }
    }
    RealAddHp(amount, sourceSkill);
    // The amount before the limits of `RealAddHp`: a heal of 100 gives 100 even if just 10 HP were
    // missing.
    return amount;
}

void AttributeBase::RealAddHp(std::int64_t t, ISkillAdpator* /*sourceSkill*/) {
    ComBasicData* data = IsDestory ? nullptr : mComBasicData.get();
    if (!data) {
        UtilBattle::LogDebug("[DoDamage] IsDestory ", t);
        return;
    }
    UtilBattle::LogDebug("[DoDamage] RealAddHp ", t);
    // `GetFixedHP` sees the new total before the check for death, so a subclass can still keep the
    // entity alive.
    std::int64_t hp = GetFixedHP(t + TruncToLong(data->GetDoubleData(eAttribute::HP, 0)));
    if (hp <= 0) {
        mIsDead = true;
        hp = 0;
    } else if (t > 0) {
        // Only a gain is held to the maximum: 950 + 100 with a maximum of 1000 gives 1000.
        hp = std::min(hp, MaxHp());
    }
    data->SetData(eAttribute::HP, hp);
    IsModify = true;
    AttributeState().RecordChangedState(eAttribute::HP);
}

void AttributeBase::SetReBornWithHp(int hpValue, ISkillAdpator* sourceSkill) {
    // The flags must be cleared first, as `AddHp` does nothing for the dead and `RealAddHp`
    // nothing for the destroyed. The HP is added to what is stored, and buffs against healing
    // apply to it.
    IsDestory = false;
    IsDelete = false;
    mIsDead = false;
    AddHp(hpValue, sourceSkill, false);
}

void AttributeBase::AddDamageShield(float addValue) {
    ComBasicData* data = mComBasicData.get();
    if (!data) return;
    const double shield = data->GetDoubleData(eAttribute::DamageShield, 0);
    // A gain goes through `SetDamageShield` so that the maximum grows by the same amount.
    if (addValue > 0) return SetDamageShield(shield + addValue);
    const double left = std::max(std::trunc(shield) + addValue, 0.0);
    // The maximum stays while hits wear the shield down, and is reset only once it is gone. With
    // 300 left, a hit of 100 leaves 200 and the maximum as it was.
    if (left == 0) mMaxDamageShield = 1;
    data->SetData(eAttribute::DamageShield, left);
}

void AttributeBase::SetDamageShield(double value) {
    ComBasicData* data = mComBasicData.get();
    if (!data) return;
    const double change = value - data->GetDoubleData(eAttribute::DamageShield, 0);
    // The maximum moves by the change and not to the value: from shield 0 and maximum 1, a value
    // of 300 gives 301, and a later 200 gives 201. It never falls below 1.
    mMaxDamageShield = value > 0 ? TruncToInt(std::max(mMaxDamageShield + change, 1.0)) : 1;
    data->SetData(eAttribute::DamageShield, value);
}

void AttributeBase::CalAttribute() {
    if (IsDeleteFun()) return;
    // Stun comes first because the speed below depends on it. It takes a sum of at least 1, so
    // fractions of a stun don't count.
    mIsStuning = _comBuff && mComBasicData && !IsImmuneControl() && Sum(eAttribute::Stunning) >= 1;
    mMoveSpeed = IsStunning()
                     ? 0
                     : std::max(Sum(eAttribute::MoveSpeed), 0.0f) / static_cast<float>(ConstApp::BattleFrame);
}

int AttributeBase::PhysicalAttack() const {
    const auto floor = [](float value) { return std::int64_t{FloorToInt(value)}; };
    // Each part is rounded down by itself: 10.6 and 5.6 give 15, not 16. Adding in 64 bits keeps
    // two large parts from overflowing before the clamp.
    const std::int64_t sum =
        floor(Own(eAttribute::PhysicalAttack)) + floor(GetBuffValue(eAttribute::PhysicalAttack));
    return static_cast<int>(std::clamp<std::int64_t>(sum, 0, INT_MAX));
}

int AttributeBase::Defense(int key) const {
    // Truncates towards zero where `PhysicalAttack` rounds down: 40.9 and -5.7 give 40 - 5 = 35.
    // An override of `GetMaxDefenseValue` must not go below 0, as `std::clamp` needs ordered
    // bounds.
    const std::int64_t sum = std::int64_t{TruncToInt(Own(key))} + TruncToInt(GetBuffValue(key));
    return static_cast<int>(std::clamp<std::int64_t>(sum, 0, GetMaxDefenseValue()));
}

float AttributeBase::AttackSpeed() const {
    // A speed of 1.2 with 0.5 from buffs gives 1.8.
    return Own(eAttribute::AttackSpeed) * (1 + GetBuffValue(eAttribute::AttackSpeed));
}

void AttributeBase::SetExtraAttackRange(float value) {
    SetBuffData(eAttribute::AttackRange, value);
    // Sent after the write, so that listeners read the new range.
    Facade::Channel(NotifyView).DispatchCSAndLua<>(ConstView::RefreshTowerRange);
}

bool AttributeBase::IsHurtable() const {
    // Both parts count: `SetIsHurtable(true)` clears only the own one, and a buff can still
    // protect the entity.
    return !mComBasicData || !(Sum(eAttribute::Invincible) > 0);
}

eAnimationState AttributeBase::AnimationState() const {
    throw NotImplemented("没有重写");
}

void AttributeBase::SetAnimNameWithState(eAnimationState state, std::string value) {
    _dictState2Name.Set(static_cast<int>(state), std::move(value));
}

std::string AttributeBase::GetAnimNameWithState() const {
    // Unsigned, so that a negative state fails the bounds check below and gives an empty name. An
    // own name wins over the table unless it is empty.
    const auto state = static_cast<std::size_t>(AnimationState());
    const std::string* own = _dictState2Name.Find(static_cast<int>(state));
    if (own && !own->empty()) return *own;
    return state < ConstPVP::State2Name.size() ? ConstPVP::State2Name[state] : "";
}

std::string AttributeBase::GetStateName(int state) const {
    return _dictState2Name.GetOr(state, "");
}

std::vector<ShaderDataPtr>& AttributeBase::ColorForce() {
    // Made on first use with one entry, so the list isn't empty when it is first handed out. The
    // reference ends with `OnDispose`.
    if (!colorForce) colorForce.emplace({std::make_shared<ShaderData>()});
    return *colorForce;
}

void AttributeBase::QueueTip(TipQueueInfo tip) {
    // Makes room before adding, so the queue never passes 100 through this method.
    if (TipQueue.size() >= kMaxTips) TipQueue.Dequeue();
    TipQueue.Enqueue(std::move(tip));
}

void AttributeBase::AddDamageTip(int id, int damage, eDamageTextType type, ISkillAdpator* sourceSkill,
                                 eTipType tipType) {
    // The kind of attack is noted now, since the component may describe another one by the time
    // the tip is shown. Without the component both flags are false.
    const auto* attack = GetComp<PVPComAttack>();
    QueueTip({tipType, DamageTipQueueInfo{id, damage, type, attack && attack->IsNormalSkill,
                                          attack && attack->IsProbabilitySkill, Keep(sourceSkill)}});
}

void AttributeBase::AddBuffTip(const BuffTipData& tipData, IBattleData& /*datas*/) {
    QueueTip({eTipType::Buff, tipData});
}

} // namespace Orvan
