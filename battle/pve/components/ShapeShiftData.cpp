/*
 * Loads a monster's shape-shift row and applies the stat changes of the shifted shape to its
 * owner; it also sets up the rise of a monster that sacrifices itself. The bonuses are added on
 * entering the shape and subtracted on leaving it, guarded by a flag so that the two stay
 * balanced.
 */
#include "battle/pve/components/ShapeShiftData.h"

#include "battle/pve/BattleProxy.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/UtilBattle.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ShapeShiftData::ShapeShiftData(int id, AttributeEntity& owner) : Id(id), mOwner(&owner) {
    const auto* row = Config::ConfigMgr::GetShapeShift().GetItem(id);
    if (!row) return;
    // The same column also fills ShiftTriggerCd below, there converted from time to frames;
    // ShiftTriggerType tells which reading applies.
    TriggerValue = row->shiftTrigger;
    AddMoveSpeed = static_cast<float>(row->addMove);
    AddPhyDef = static_cast<float>(row->addPhyDef);
    AddMagDef = static_cast<float>(row->addMagDef);
    ShiftMoveAnim = row->moveAnim;
    ShiftTriggerType = static_cast<eShapeShiftTrigger>(row->shiftType);
    AnimStr = row->animStr;
    BackAnimStr = row->backAnimStr;
    FxId = row->fxId;
    BackFxId = row->backFxId;
    ShiftTriggerCd = UtilBattle::GetFrameByTime(row->shiftTrigger);
    ShiftDuration = UtilBattle::GetFrameByTime(static_cast<float>(row->duration));
    ShiftTime = UtilBattle::GetFrameByTime(row->shiftTime);
    InStealth = row->stealth != 0;
    IsHideModel = row->hide != 0;
    AlterDefendType = row->attribute;
    ShiftPoints = row->shiftPoints;
    ShiftBackPoints = row->shiftBackPoints;
}

void ShapeShiftData::Init() {
    // The cooldown runs from the entry into the field, not from frame 0.
    if (ShiftTriggerType == eShapeShiftTrigger::Cd) LastShiftFrame = BattleModel::Instance().Now;
}

void ShapeShiftData::SetIsInShiftShape(bool isInShape) {
    // Setting the same state twice must not add the bonuses twice.
    if (isInShape == mIsInShape) return;
    mIsInShape = isInShape;
    AddToOwner(isInShape ? 1.0f : -1.0f);
}

void ShapeShiftData::AddToOwner(float sign) {
    if (!mOwner) return;
    const auto add = [this, sign](int type, float value) {
        // Works on the basic value: 100 with a bonus of 20 becomes 120 and returns to 100. The
        // bonus fields must not change while the shape lasts, or the subtraction would not match.
        mOwner->SetBasicData(type, mOwner->GetBasicData(type, 0) + sign * value);
    };
    add(eAttribute::MoveSpeed, AddMoveSpeed);
    add(eAttribute::PhysicalDefense, AddPhyDef);
    add(eAttribute::MagicDefense, AddMagDef);
    // Recalculated once, after all three basic values are in place.
    mOwner->CalAttribute();
}

bool ShapeShiftData::Has(const std::vector<int>& used, int index) {
    return std::find(used.begin(), used.end(), index) != used.end();
}

void SacrificeStatus::Init(AttributeEntity& target, AttributeEntity& source) {
    targetId = target.ID();
    startFrame = BattleProxy::Instance().Now();
    startPos = source.PosCurrent();
    // Straight up by 3 units: from (2, 0, 5) to (2, 3, 5).
    endPos = startPos + Vec3{0, 3, 0};
    speed = 1;
}

bool SacrificeStatus::IsInSacrificeState(BattleDatas& datas) const {
    // False after ClearState, which sets the id to -1, and once the target can no longer be found.
    return targetId > 0 && datas.GetEntity(targetId);
}

} // namespace Orvan
