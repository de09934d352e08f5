/*
 * Effects on the PVE battle, reached through IBattle::Towers(). Some add to the owner's totals
 * with Give, others tell the battle to start or stop something, and those skip the call when there
 * is no such battle. The HP kind compares with a value recorded on entry, and shape shifts decide
 * by AutoId which one shows.
 */
#include "battle/shared/buffs/kinds/TowerBuffs.h"

#include "base/Number.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/buffs/IBattle.h"
#include "battle/shared/skills/SkillHolder.h"
#include "core/log/Logger.h"

namespace Orvan {

void BuffAttackSpeed::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    if (!IBattle::Towers()) return Logger::LogError("pvp buff 配置错误了 此buff是pve的");
    // The row holds a percentage, so 25 adds 0.25 to the total. OnChange passes the undivided 25
    // to the battle, the same number on the way in and out.
    Give(entity, Totals, mBuffAttType, data / 100);
}

void BuffAttackSpeed::OnChange(AttributeBase& entity) {
    ITowerBattle* towers = IBattle::Towers();
    if (!towers) return;
    mIsGiving ? towers->EnterAttackSpeedBuff(entity, data) : towers->ExitAttackSpeedBuff(entity, data);
}

// Other chances need other rounds.
void BuffCastProbability::OnChange(AttributeBase& entity) {
    ITowerBattle* towers = IBattle::Towers();
    // An entity without skills gets null here and is left alone.
    SkillHolder* skills = towers ? towers->GetSkills(entity) : nullptr;
    if (skills) skills->ResetAllProbalilitySkill();
}

void BuffInterruptSkillByHp::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    RecordHp = entity.Hp();
}

void BuffInterruptSkillByHp::Execute(AttributeBase& entity, IBattleData& datas) {
    BuffBase::Execute(entity, datas);
    const auto lost = static_cast<float>(RecordHp - entity.Hp());
    // The loss counts from entry, not from the last run, and healing lowers it. With data 10 and a
    // maximum of 2000, a loss of exactly 200 is enough.
    if (lost <= 0 || data * static_cast<float>(entity.MaxHp()) / 100 > lost) return;
    ITowerBattle* towers = IBattle::Towers();
    // The buff ends only if a cast was really broken off; otherwise the next run tries again.
    if (towers && towers->InterruptSkill(entity)) Duration = 0;
}

void BuffIsAttacked::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    // Gives 1 whatever data says, which is what makes the total a count.
    Give(entity, Totals, mBuffAttType, 1);
}

void BuffIgnoreBuffData::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    const float base = entity.GetBasicData(mBuffAttType, 0);
    // Written straight to the base and not through Give, so no share is recorded that an exit
    // could take back. A further run starts from the base that this one wrote.
    entity.SetBasicData(mBuffAttType, base + static_cast<float>(_getTargetValue(entity, mBuffAttType)));
}

void BuffShapeShift::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    if (ITowerBattle* towers = IBattle::Towers()) towers->EnterShapeShift(entity, TruncToInt(data));
}

void BuffShapeShift::OnExit(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnExit(entity, datas);
    ITowerBattle* towers = IBattle::Towers();
    if (!towers) return;
    const BuffBase* other = OtherInForce(entity);
    if (!other) return towers->ExitShapeShift(entity);
    // The newest one shows: an older one that ends changes nothing.
    if (other->AutoId() < AutoId()) towers->EnterShapeShift(entity, TruncToInt(other->data));
}

void BuffEndPointProtect::AddCalc(AttributeBase& entity, bool, IBattleData&) {
    Give(entity, Totals, mBuffAttType, data);
}

} // namespace Orvan
