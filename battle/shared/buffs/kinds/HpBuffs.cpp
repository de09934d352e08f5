/*
 * Changes the owner's HP by amounts that come from different places: the source's attack, the
 * row's data, the maximum HP, or what other periodic buffs still have to do. The plain kinds work
 * in AddCalc, on each run. Settling periodic buffs happens once, on entry, and rebirth happens on
 * exit, when the owner is dead.
 */
#include "battle/shared/buffs/kinds/HpBuffs.h"

#include "base/Number.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Attribute.h"
#include "data/Tables.h"

namespace Orvan {

void BuffCalHpByAttack::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) {
    BuffBase::AddCalc(entity, isShowUI, datas);
    // CalData is filled by InitAttacker and stays 0 until that has been called.
    _calcHPWithBase(CalData, mBuffAttType, entity, isShowUI);
}

void BuffAddHP::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    if (SourceAttr) IBattle::Get().AddHpByBuff(*this, entity, TruncToInt(data));
}

void BuffAddHpByMaxHpAndDamagecoefficient::AddCalc(AttributeBase& entity, bool isShowUI, IBattleData&) {
    const auto coefficient = static_cast<float>(entity.GetBasicAddBuffData(eAttribute::damagecoefficient));
    // A maximum of 2000 and a coefficient of 0.5 make a base of 1000.
    _calcHPWithBase(TruncToLong(static_cast<float>(entity.MaxHp()) * coefficient), mBuffAttType, entity,
                    isShowUI);
}

void BuffDot::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    // The flag goes up with the first entry, so entering again settles nothing. Here data is the
    // key of the buffs to settle, not an amount.
    if (!std::exchange(mIsSettled, true)) CalcBuffDot(entity, TruncToInt(data), datas, SourceSkill.get());
}

BuffDot::Buffs BuffDot::CalcBuffDot(AttributeBase& entity, int attrType, IBattleData& datas,
                                    ISkillAdpator* sourceSkill) {
    ComBuff* holder = entity.GetBuff();
    if (!holder) return {};
    const std::int64_t before = entity.Hp();
    // A copy, because the runs and removals below may change the holder's list; it also keeps the
    // buffs alive for the caller.
    Buffs settled = holder->GetBuffLinkedList();
    std::erase_if(settled, [=](const std::shared_ptr<Buff>& buff) {
        return buff->BuffAttriType() != attrType || !buff->IsPeriodic() || !buff->IsInForce();
    });
    for (const std::shared_ptr<Buff>& buff : settled) {
        const int left = buff->GetLeftTime(entity.GetMyTimeNow());
        // With 2500 left and an interval of 1000 it runs 2 + 1 = 3 times; without an interval,
        // once.
        const int times = (buff->Interval > 0 ? left / buff->Interval : 0) + 1;
        buff->IsShowUI = false;
        // A run may remove its own buff, which ends the loop early.
        for (int i = 0; i < times && buff->IsHeld(); ++i)
            buff->Execute(entity, datas);
        buff->IsShowUI = true;
    }
    for (const std::shared_ptr<Buff>& buff : settled)
        holder->RemoveBuff(*buff, &entity, datas);
    // The single runs were not to show themselves, so one tip shows the net loss. If healing made
    // up for it, there is none.
    const std::int64_t lost = before - entity.Hp();
    if (lost > 0) {
        entity.AddDamageTip(entity.ID(), TruncToInt(static_cast<double>(lost)), eDamageTextType::BuffDamage,
                            sourceSkill, eTipType::Damage);
    }
    return settled;
}

void RebornOnBuff::OnExit(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnExit(entity, datas);
    if (!entity.IsDead() || (IBattle::Towers() && entity.IsDeleteFun())) return; // on its way off the field
    // The row's value is a percentage: 30 of a maximum of 2000 brings the owner back with 600.
    const float hp = BuffConfig().value * static_cast<float>(entity.MaxHp()) / 100;
    entity.SetReBornWithHp(TruncToInt(hp), nullptr);
}

} // namespace Orvan
