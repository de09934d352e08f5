/*
 * Changes an enemy's shape and back, with an animation and effects on entering the state. Entering
 * only chooses the look; the flag itself flips later, in Shift, which goes by the trigger type on
 * each tick. CatchUp runs the same step under a condition of its own. The flips pass through
 * SetShape, which also stamps the time that the later checks count from.
 */
#include "battle/behaviour/actions/WalkActions.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"

namespace Orvan {

namespace {

void SetShape(AttributeEntity& entity, ShapeShiftData& data, bool isInShape) {
    data.SetIsInShiftShape(isInShape);
    // The way back is stamped too, so a cooldown starts at the return. A negative ShiftTriggerCd
    // leaves the stamp alone.
    if (data.ShiftTriggerCd >= 0) data.LastShiftFrame = entity.GetMyTimeNow();
    entity.IsModify = true;
}

} // namespace

void ActionShifting::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || !monster->ShapeShift) return;
    const ShapeShiftData& data = *monster->ShapeShift;
    const bool isBack = IsShiftingBack(data);
    entity.OtherAnimationName = isBack ? data.BackAnimStr : data.AnimStr;
    for (const int effectId : isBack ? data.BackFxId : data.FxId)
        UtilEffect::CreateEffectForAttr(effectId, &entity);
    entity.SetIsClearAnimation(true);
    entity.SetAnimation(eAnimationState::Other);
}

void ActionShifting::Execute(AttributeEntity& entity, BattleDatas&) const {
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (monster && monster->ShapeShift) Shift(entity, *monster->ShapeShift);
}

void ActionShifting::CatchUp(AttributeEntity& entity, ShapeShiftData& data) {
    const int end = data.LastShiftFrame + data.ShiftDuration;
    // Out of shape, with a negative ShiftTriggerCd and the duration over, Shift is skipped, so a
    // late request can't start the shape again.
    const bool isBuffOver = data.ShiftTriggerCd < 0 && entity.GetMyTimeNow() >= end;
    if (data.IsInShiftShape() || !isBuffOver) Shift(entity, data);
}

void ActionShifting::Shift(AttributeEntity& entity, ShapeShiftData& data) {
    const int now = entity.GetMyTimeNow();
    switch (data.ShiftTriggerType) {
    // With LastShiftFrame 100, ShiftTriggerCd 50 and ShiftTime 10, the shape comes at 160.
    case eShapeShiftTrigger::Cd:
        if (data.IsInShiftShape()) {
            CheckShiftBackForTime(entity, data);
        } else if (now >= data.LastShiftFrame + data.ShiftTriggerCd + data.ShiftTime) {
            DoShapeShift(entity, data);
        }
        break;
    case eShapeShiftTrigger::HpRatio:
    case eShapeShiftTrigger::AttackedCount:
    case eShapeShiftTrigger::PathPoint:
        // A positive ForceShiftStart is a pending request. It is zeroed after the flip, or the
        // shape would flip back on the next tick.
        if (data.ForceShiftStart > 0 && now >= data.ForceShiftStart + data.ShiftTime) {
            DoShapeShift(entity, data);
            data.ForceShiftStart = 0;
        }
        if (data.ShiftTriggerType == eShapeShiftTrigger::AttackedCount) CheckShiftBackForTime(entity, data);
        break;
    default:
        break;
    }
}

bool ActionShifting::IsShiftingBack(const ShapeShiftData& data) {
    // With a stamp of 100, a duration of 200 and a ShiftTime of 10, this holds from 300 to 310,
    // both included.
    const int passed = BattleModel::Instance().Now - data.LastShiftFrame - data.ShiftDuration;
    return data.IsInShiftShape() && passed >= 0 && passed <= data.ShiftTime;
}

void ActionShifting::DoShapeShift(AttributeEntity& entity, ShapeShiftData& data) {
    SetShape(entity, data, !data.IsInShiftShape());
}

void ActionShifting::CheckShiftBackForTime(AttributeEntity& entity, ShapeShiftData& data) {
    const int end = data.LastShiftFrame + data.ShiftDuration + data.ShiftTime;
    if (data.IsInShiftShape() && entity.GetMyTimeNow() >= end) SetShape(entity, data, false);
}

} // namespace Orvan
