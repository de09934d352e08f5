/*
 * Changes how the owner looks for as long as a buff lasts: a line to its source, another clip, a
 * standstill or another model. What was there before is either recorded on entry and put back on
 * exit, or asked of the battle again. Where several buffs of a kind overlap, the exit lets one
 * that is still in force show.
 */
#include "battle/shared/buffs/kinds/ShownBuffs.h"

#include "battle/shared/buffs/IBattle.h"
#include "battle/types/Attribute.h"
#include "data/Tables.h"

namespace Orvan {

void BuffDrawLine::OnChange(AttributeBase& entity) {
    // Assigning null lets go of the line's handle, both when the buff stops and when its source is
    // gone.
    _com = mIsGiving && SourceAttr ? IBattle::Get().DrawLine(entity, *SourceAttr, EffectConfigID()) : nullptr;
}

// A hero's view starts a clip only when the hero's state changes. Another buff's clip goes on.
static void GoOnAsBefore(AttributeBase& entity) {
    if (IBattle::Heroes() && !entity.IsDead() && !entity.HasBuffAnim())
        IBattle::Get().PlayAnimation(entity, entity.GetAnimNameWithState());
}

void BuffPlayAnim::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    // Recorded on entry, as OnExit has no other way to know which state to go back to.
    recordState = entity.AnimationState();
    recordStateStr = entity.GetStateName(static_cast<int>(recordState));
    entity.BuffAnimName = BuffConfig().animName;
}

void BuffPlayAnim::OnExit(AttributeBase& entity, IBattleData& datas) {
    // The state is put back before GoOnAsBefore asks the owner for the clip of its state.
    entity.SetAnimNameWithState(recordState, recordStateStr);
    if (IBattle::Towers()) entity.SetBoolData(eAttribute::IsClearAnimation, true);
    BuffBase::OnExit(entity, datas);
    GoOnAsBefore(entity);
}

void BuffPlayAnimNow::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffPlayAnim::OnEnter(entity, datas);
    if (!BuffConfig().animName.empty()) IBattle::Get().PlayAnimation(entity, BuffConfig().animName);
}

// Calls the exit of BuffBase, not that of BuffPlayAnim: the recorded clip is played directly and
// the owner's recorded state is not written back.
void BuffPlayAnimNow::OnExit(AttributeBase& entity, IBattleData& datas) {
    if (!recordStateStr.empty()) IBattle::Get().PlayAnimation(entity, recordStateStr);
    BuffBase::OnExit(entity, datas);
    GoOnAsBefore(entity);
}

void BuffStopAnimation::OnChange(AttributeBase& entity) {
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->RefreshPauseState(entity);
}

void BuffChangeModel::OnEnter(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnEnter(entity, datas);
    if (IHeroBattle* heroes = IBattle::Heroes()) heroes->ChangeModel(entity, BuffConfig().animName);
}

void BuffChangeModel::OnExit(AttributeBase& entity, IBattleData& datas) {
    BuffBase::OnExit(entity, datas);
    IHeroBattle* heroes = IBattle::Heroes();
    if (!heroes) return;
    // The own shape comes back first, then the model of a buff still in force goes on top; the
    // other way round, that model would be lost.
    heroes->RecoverShape(entity);
    if (const BuffBase* other = OtherInForce(entity))
        heroes->ChangeModel(entity, other->BuffConfig().animName);
}

} // namespace Orvan
