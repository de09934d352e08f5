/*
 * Moves entities one step per tick. The actions are const and keep nothing themselves: the
 * counters, directions and destinations they work with lie on the entity or its components.
 * Walking, fear, the stumbling npc and wandering go through StepTo, which moves by way of
 * BattleDatas. A returning piece has its position interpolated between two points instead, and a
 * falling monster only changes its height. OnEnter sets the first animation and Execute does the
 * moving.
 */
#include "battle/behaviour/actions/WalkActions.h"

#include "base/Random.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/pve/map/ObstacleMgr.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/Const.h"
#include "battle/shared/components/ComMotion.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

// MoveTowards goes at most speed units and stops at the target, so a step never overshoots: with
// 0.3 left and a speed of 0.5 the entity lands exactly on it.
void StepTo(AttributeEntity& entity, BattleDatas& datas, const Vec3& target, float speed) {
    datas.MoveTo(entity, Vec3::MoveTowards(entity.PosCurrent(), target, speed));
}

} // namespace

void ActionForward::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    SetAnimState(entity);
}

void ActionForward::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    // In an obstacle the whole tick is skipped, the animation included.
    if (!monster || ObstacleMgr::CheckAttriEntityInObstacle(entity)) return;
    const float speed = entity.MoveSpeed();
    if (speed > 0) {
        const Vec3 target = monster->TargetPt();
        StepTo(entity, datas, target, speed);
        entity.SetPosDst(target);
    }
    // A buff's animation wins over the walking one and is asked for again each tick. Without it, a
    // monster whose speed is zero keeps the animation it has.
    if (entity.HasBuffAnim()) {
        ActionPlayBuffAnim().OnEnter(entity, datas);
    } else if (speed != 0) {
        SetAnimState(entity);
    }
}

void ActionForward::SetAnimState(AttributeEntity& entity) const {
    if (entity.Category == eEntityCategory::Npc)
        return entity.SetAnimation(eAnimationState::MoveWithUnsetSpeed);
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    const bool isInAlterShape = monster && monster->IsInAlterShape();
    if (isInAlterShape) entity.SetIsClearAnimation(true);
    // monster is followed only when isInAlterShape is true, which already proves that it is not
    // null.
    entity.SetAnimNameWithState(eAnimationState::Move,
                                isInAlterShape ? monster->ShapeShift->ShiftMoveAnim : "run");
    entity.SetAnimation(eAnimationState::Move);
}

void ActionFear::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Move);
}

void ActionFear::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    ComFear* fear = entity.CheckAndAddComp<ComFear>();
    // A new direction is drawn only when the counter has run out. The decrement at the end of this
    // method brings that about, so each draw lasts for FearMoveFrames ticks.
    if (fear->FearMoveFrames <= 0) fear->InitFear();
    entity.SetAnimation(eAnimationState::Move);
    const float speed = entity.MoveSpeed() * Const::FearMoveSpeedRatio;
    const Vec3 target = entity.PosCurrent() + fear->FearDir * speed;
    StepTo(entity, datas, target, speed);
    // The destination lies one FearDir beyond the step, so it stays ahead of the entity even when
    // the speed is zero.
    entity.SetPosDst(target + fear->FearDir);
    --fear->FearMoveFrames;
}

void ActionFalling::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Falling);
}

void ActionFalling::Execute(AttributeEntity& entity, BattleDatas&) const {
    constexpr float FALL_SPEED = 0.1f;
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster) return;
    // The height stops at the ground: 0.25 becomes 0.15, then 0.05, then 0 and not -0.05.
    monster->SetFallingHeihgt(std::max(monster->FallingHeihgt() - FALL_SPEED, 0.0f));
    monster->IsModify = true;
}

void ActionNpcFallDown::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Other);
}

void ActionNpcFallDown::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    auto* npc = AsKind<AttributeNpc>(&entity);
    // fallMoveFrames is the number of steps left; at zero the npc stays where it is.
    if (!npc || npc->fallMoveFrames <= 0) return;
    const Vec3 target = npc->TargetPt();
    StepTo(entity, datas, target, entity.MoveSpeed());
    entity.SetPosDst(target);
    --npc->fallMoveFrames;
}

void ActionMoveToTarget::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Move);
}

namespace {

// The first piece of a group that arrives casts the skill.
void CastPieceBackSkill(AttributePieceEnemy& piece, BattleDatas& datas) {
    const auto* pieces = BattleProxy::Instance().MonsterPieceDict.Find(piece.PieceId);
    if (piece.PieceBackSkill == 0 || !pieces) return;
    const auto skill = SkillMgr::Instance().GetSkill(piece.PieceBackSkill);
    // The skill is taken from this piece and from the whole group before it is cast, so that a
    // piece arriving later finds zero above and casts nothing.
    piece.PieceBackSkill = 0;
    for (const Ref<AttributePieceEnemy>& other : *pieces)
        if (other) other->PieceBackSkill = 0;
    if (skill) skill->CastInTurn(piece, datas);
}

} // namespace

void ActionMoveToTarget::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    auto* piece = AsKind<AttributePieceEnemy>(&entity);
    if (!piece) return;
    // The counter passes MoveFrames only after the tick that has put the piece on its target. With
    // MoveFrames at 4 the progress runs 0, 0.25, 0.5, 0.75, 1 over five ticks, and the sixth casts
    // the skill and removes the piece.
    if (piece->CurMoveFrames > piece->MoveFrames) {
        CastPieceBackSkill(*piece, datas);
        piece->SetDisappearTime(datas.FrameCount(), 0);
        return;
    }
    // With no frames to fly the piece is at its target at once, and the division by zero is
    // avoided.
    const float progress = piece->MoveFrames > 0 ? static_cast<float>(piece->CurMoveFrames) /
                                                       static_cast<float>(piece->MoveFrames)
                                                 : 1;
    ++piece->CurMoveFrames;
    piece->SetPosCurrent(Vec3::Lerp(piece->startPos, piece->targetPosition, progress));
    // A piece without a view still flies and arrives; only the turning and the animation are left
    // out.
    if (!IBattleViews::Get().ContainKey(piece->ID())) return;
    piece->SetPosDst(piece->targetPosition);
    IBattleViews::Get().ForceLookAt(*piece, piece->targetPosition);
    piece->SetAnimation(eAnimationState::Move);
}

void ActionWandering::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Move);
}

void ActionWandering::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    constexpr Vec2 HorRange{-20, 20}, VecRange{-15, 15};
    if (!AsKind<AttributeEnemy>(&entity)) return;
    // Within half a unit of the destination a new one is drawn; until then the entity keeps to the
    // old one.
    if (UtilMath::PointDistanceIgnoreY(entity.PosCurrent(), entity.PosDst()) < 0.5f) {
        Vec3 direction = Random::Global().OnUnitSphere();
        direction.y = 0;
        // Without its height the direction may be zero and could not be normalized, so it gets a
        // fixed side.
        if (direction == Vec3::Zero) direction.x = 1;
        const auto distance = static_cast<float>(Random::Global().Range(3, 12));
        Vec3 point = entity.PosCurrent() + direction.Normalized() * distance;
        // The point is held inside the field: from x = 18, a way of 5 to the right ends at 20 and
        // not at 23.
        point.x = std::clamp(point.x, HorRange.x, HorRange.y);
        point.z = std::clamp(point.z, VecRange.x, VecRange.y);
        entity.SetPosDst(point);
    }
    StepTo(entity, datas, entity.PosDst(), entity.MoveSpeed());
}

} // namespace Orvan
