/*
 * Picks the animation for an entity's state, and for some states also counts frames, moves the
 * entity or ends it. What must last from tick to tick, such as the idle counters and the name of a
 * buff animation, is kept on the entity. Where a custom clip is wanted, OtherAnimationName is
 * filled before the state Other is set.
 */
#include "battle/behaviour/actions/GeneralActions.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/map/ObstacleMgr.h"
#include "battle/pve/views/IBattleViews.h"

namespace Orvan {

void ActionIdle::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Idle);
}

void ActionForceIdle::Execute(AttributeEntity& entity, BattleDatas&) const {
    entity.ForceChangeAnimation(eAnimationState::Idle);
    // Counts the ticks of one unbroken stay in this state, since OnExit puts it back to 0.
    if (auto* tower = AsKind<AttributeTower>(&entity)) ++tower->idleFrameCount;
}

void ActionForceIdle::OnExit(AttributeEntity& entity, BattleDatas&) const {
    if (auto* tower = AsKind<AttributeTower>(&entity)) tower->idleFrameCount = 0;
}

void ActionAct::Execute(AttributeEntity& entity, BattleDatas&) const {
    entity.ForceChangeAnimation(eAnimationState::Act);
}

void ActionGotHurt::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::GotHurt);
}

void ActionGotHurt::Execute(AttributeEntity& entity, BattleDatas&) const {
    // Asked anew on every tick, so a change of shape during the state also changes the clip.
    const bool isInAlterShape = entity.IsInAlterShape();
    if (isInAlterShape) entity.SetIsClearAnimation(true);
    entity.SetAnimNameWithState(eAnimationState::GotHurt, isInAlterShape ? "hurt_02" : "hurt");
    entity.SetAnimation(eAnimationState::GotHurt);
}

void ActionWaitResurrection::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Dead);
}

void ActionPlayBuffAnim::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    // Without a view the name is kept, so a later entry can still play it. Once played it is
    // cleared, and entering again doesn't repeat it.
    if (entity.BuffAnimName.empty() || !IBattleViews::Get().ContainKey(entity.ID())) return;
    IBattleViews::Get().Play(entity, entity.BuffAnimName);
    entity.BuffAnimName.clear();
}

void ActionPlayBuffAnim::OnExit(AttributeEntity& entity, BattleDatas&) const {
    entity.SetIsClearAnimation(true);
}

void ActionWanderStateChange::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    IBattleViews::Get().ShowFxByResId(533411001, 2, entity.PosCurrent());
    entity.OtherAnimationName = "skill";
    entity.SetIsClearAnimation(true);
    entity.SetAnimation(eAnimationState::Other);
}

void ActionWanderStateChange::Execute(AttributeEntity& entity, BattleDatas&) const {
    AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster) return;
    // Starting from 3, the third tick reaches 0 and asks for the change of state. Later ticks ask
    // again for as long as this state holds.
    monster->SetStayIdleFrames(monster->StayIdleFrames() - 1);
    if (monster->StayIdleFrames() <= 0) IBattleViews::Get().ChangeState(entity);
}

void ActionWandererSkill::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Move);
}

void ActionBorn::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.OtherAnimationName = "born";
    entity.SetIsClearAnimation(true);
    entity.ForceChangeAnimation(eAnimationState::Other);
}

void ActionBorn::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    // Inside an obstacle the monster neither moves nor gets a new destination.
    if (!monster || ObstacleMgr::CheckAttriEntityInObstacle(entity)) return;
    const Vec3 target = monster->TargetPt();
    // While BornToMoveFrames is above 0 it stands still, but its destination is set below all the
    // same. MoveTowards stops at the target, so a fast one doesn't run past it.
    if (entity.Forward->BornToMoveFrames <= 0) {
        datas.MoveTo(entity, Vec3::MoveTowards(entity.PosCurrent(), target, entity.MoveSpeed()));
    }
    entity.SetPosDst(target);
}

void ActionNearMonster::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Attack);
    // Costs one hit point for each entry into the state, however long it stays.
    entity.SetHp(entity.Hp() - 1);
}

void ActionNowDisappear::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    entity.SetDisappearTime(datas.FrameCount(), 0);
}

void ActionMoveCamera::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    constexpr int kFrames = 90;
    // Holds the id and not the entity, which may be gone when the 90 frames are over; the lookup
    // then finds nothing.
    timer = BattleModel::Instance().RunFrame(kFrames, [id = entity.ID()](const Value&) {
        AttributeEntity* tower = BattleProxy::Instance().Datas.GetEntity(id);
        if (tower && !tower->IsDeleteFun()) tower->SetPosDst(tower->PosCurrent() + Vec3{0, 0, -3});
    });
}

void ActionMoveCamera::OnExit(AttributeEntity&, BattleDatas&) const {
    if (timer != -1) BattleModel::Instance().RemoveTimer(std::exchange(timer, -1));
}

} // namespace Orvan
