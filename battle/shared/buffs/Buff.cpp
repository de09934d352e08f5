/*
 * Runs what all kinds of timed effect share: the table row, the state and the visible effect.
 * `Enter` and `Exit` guard the state and hand over to the virtual `OnEnter` and `OnExit`, so a
 * repeated call does nothing, while a buff that has left may enter again. Showing and hiding goes
 * through the running `IBattle`.
 */
#include "battle/shared/buffs/Buff.h"

#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/IBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

static const Config::ConfigItemCfgBuff& BuffRowOf(int id) {
    // `mConfig` is a reference, so an unknown id needs a row that outlives the buff.
    static const Config::ConfigItemCfgBuff none;
    const Config::ConfigItemCfgBuff* row = Config::ConfigMgr::GetBuffConfig().GetItem(id);
    return row ? *row : none;
}

Buff::Buff(int duration, int lastFrame, int interval, int id)
    : BuffConfigId(id),
      Duration(duration),
      Interval(interval),
      StartTime(lastFrame),
      mConfig(BuffRowOf(id)) {}

const std::string& Buff::Icon() const {
    return mConfig.Icon;
}

int Buff::EffectConfigID() const {
    return mConfig.effect;
}

bool Buff::IsPeriodic() const {
    return ExecuteTypeBuff == eBuffExecuteType::ContinuedExecute ||
           ExecuteTypeBuff == eBuffExecuteType::ContinuedExecuteAndFirstExecute;
}

int Buff::CompareTo(const Buff& other) const {
    // Gives 1, 0 or -1: priority 5 against 3 makes 1 - 0 = 1.
    return (Priority > other.Priority) - (Priority < other.Priority);
}

bool Buff::GetAddSucessByProbability() const {
    if (mConfig.probability <= 0) return true;
    UtilBattle::LogDebug("[DoDamage] GetAddSucessByProbability ");
    return PRandom::PVP_IsVaild(mConfig.probability * 100);
}

void Buff::Enter(AttributeBase& entity, IBattleData& datas) {
    if (_state == BuffState::Enter) return;
    // Set before the hook runs, so that a nested `Enter` returns at once and an `Exit` from within
    // the hook takes effect.
    _state = BuffState::Enter;
    OnEnter(entity, datas);
    if (_state == BuffState::Enter) _checkAddEffect(entity); // it may have killed its owner, and ended
}

void Buff::Exit(AttributeBase& entity, IBattleData& datas) {
    if (_state != BuffState::Enter) return;
    _state = BuffState::Exit;
    OnExit(entity, datas);
}

void Buff::OnExit(AttributeBase& entity, IBattleData&) {
    DeleteEffect(entity);
}

void Buff::_checkAddEffect(AttributeBase& entity) {
    if (EffectConfigID() > 0) AddEffect(EffectConfigID(), entity, entity);
}

void Buff::AddEffect(int effectid, AttributeBase& attacker, AttributeBase& defense) {
    IBattle::Get().ShowBuffEffect(*this, effectid, attacker, defense);
}

void Buff::DeleteEffect(AttributeBase& entity) {
    IBattle::Get().HideBuffEffect(*this, entity);
}

void Buff::AddEffectForOwner(int fxId, AttributeBase& attr) {
    if (fxId != 0 && !attr.IsDead() && !attr.IsDeleteFun())
        IBattle::Get().PlayEffect(fxId, attr, SourceSkill.get());
}

} // namespace Orvan
