#include "battle/behaviour/actions/WalkActions.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"

namespace Orvan {

namespace {

void SetShape(AttributeEntity& entity, ShapeShiftData& data, bool isInShape) {
    data.SetIsInShiftShape(isInShape);
    if (data.ShiftTriggerCd >= 0) data.LastShiftFrame = BattleModel::Instance().Now;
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
    const bool isBuffOver =
        data.ShiftTriggerCd < 0 && BattleModel::Instance().Now >= data.LastShiftFrame + data.ShiftDuration;
    if (data.IsInShiftShape() || !isBuffOver) Shift(entity, data);
}

void ActionShifting::Shift(AttributeEntity& entity, ShapeShiftData& data) {
    switch (data.ShiftTriggerType) {
    case eShapeShiftTrigger::Cd:
        if (data.IsInShiftShape()) {
            CheckShiftBackForTime(entity, data);
        } else if (BattleModel::Instance().Now >=
                   data.LastShiftFrame + data.ShiftTriggerCd + data.ShiftTime) {
            DoShapeShift(entity, data);
        }
        break;
    case eShapeShiftTrigger::HpRatio:
    case eShapeShiftTrigger::AttackedCount:
    case eShapeShiftTrigger::PathPoint:
        if (data.ForceShiftStart > 0 &&
            BattleModel::Instance().Now >= data.ForceShiftStart + data.ShiftTime) {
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
    const int begin = data.LastShiftFrame + data.ShiftDuration;
    return data.IsInShiftShape() && BattleModel::Instance().Now >= begin &&
           BattleModel::Instance().Now <= begin + data.ShiftTime;
}

void ActionShifting::DoShapeShift(AttributeEntity& entity, ShapeShiftData& data) {
    SetShape(entity, data, !data.IsInShiftShape());
}

void ActionShifting::CheckShiftBackForTime(AttributeEntity& entity, ShapeShiftData& data) {
    if (!data.IsInShiftShape() ||
        BattleModel::Instance().Now < data.LastShiftFrame + data.ShiftDuration + data.ShiftTime)
        return;
    SetShape(entity, data, false);
}

} // namespace Orvan
