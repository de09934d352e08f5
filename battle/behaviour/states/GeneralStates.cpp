/*
 * Decides whether an entity is in one of the general states, and does the steps that some of them
 * add to their actions. The states hold no data: counters and end frames live in the entity and
 * its components, and the steps here count them down or clear them. Execute, Enter and Exit use
 * components that only Check has tested for null, so Check has to have held first, and a component
 * has to stay until Exit is done. Some checks also write to the entity, so asking twice can
 * matter.
 */
#include "battle/behaviour/states/GeneralStates.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"

namespace Orvan {

bool StateIdle::Check(AttributeEntity&, BattleDatas&) const {
    return true;
}

bool StateMoveCameraAndIdle::Check(AttributeEntity&, BattleDatas&) const {
    return true;
}

bool StateEffectIdle::Check(AttributeEntity&, BattleDatas&) const {
    return true;
}

bool StateForwardByProgress::Check(AttributeEntity&, BattleDatas&) const {
    return true;
}

// Holds in two cases: the animation is running, or it is due to begin. Begun in frame 100 with a
// length of 30, it holds up to and including frame 130.
bool StateAct::Check(AttributeEntity& entity, BattleDatas& datas) const {
    auto* tower = AsKind<AttributeTower>(&entity);
    if (!tower) return false;
    const int now = datas.FrameCount();
    if (tower->AnimationState() == eAnimationState::Act)
        return tower->actStartFrame + tower->ActAnimFrameLength() >= now;
    // Idling has to last longer than the limit; reaching it isn't enough.
    if (tower->idleFrameCount <= tower->idleToActFrame()) return false;
    // Written by the check itself, as the case above measures from it. Until the animation state
    // has become Act, each check that gets here sets it anew.
    tower->actStartFrame = now;
    return true;
}

bool StateDelayIdle::Check(AttributeEntity& entity, BattleDatas& datas) const {
    ComDelayIdle* idle = entity.GetComp<ComDelayIdle>();
    return idle && idle->IsStand(datas.FrameCount());
}

// Without a skill component the frames alone decide. With one, the monster needs a normal skill
// and must not be casting.
bool StateEnemyIdleByFrames::Check(AttributeEntity& entity, BattleDatas& datas) const {
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    if (!monster || monster->StayIdleFrames() <= 0) return false;
    if (!entity.Skills) return true;
    if (!entity.Skills->IsHasSkillByTriggerType(eSkillTriggerType::NormalSkill)) return false;
    const auto& skill = entity.Skills->SkillCurrent;
    return !skill || !skill->IsCasting(datas);
}

void StateEnemyIdleByFrames::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    State::Execute(entity, datas);
    // Counted down only when this state runs, so a cast puts the waiting off and doesn't use it
    // up.
    if (AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity))
        monster->SetStayIdleFrames(monster->StayIdleFrames() - 1);
}

bool StateFalling::Check(AttributeEntity& entity, BattleDatas&) const {
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    return monster && monster->FallingHeihgt() > 0;
}

bool StateBorn::Check(AttributeEntity& entity, BattleDatas&) const {
    return entity.Forward && entity.Forward->BornFrames > 0;
}

// Both counters go down together, but the first one holds the actions back. With BornFrames 10 and
// BornToMoveFrames 4, four runs only count and the other six act as well. If BornToMoveFrames
// isn't the smaller one, the actions don't run at all.
void StateBorn::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    if (entity.Forward->BornToMoveFrames <= 0) State::Execute(entity, datas);
    --entity.Forward->BornFrames;
    --entity.Forward->BornToMoveFrames;
}

bool StateHurt::Check(AttributeEntity& entity, BattleDatas&) const {
    return entity.BeAttack && entity.BeAttack->HurtFrame() > 0;
}

void StateHurt::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    State::Execute(entity, datas);
    entity.BeAttack->SetHurtFrame(entity.BeAttack->HurtFrame() - 1);
}

void StateHurt::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    // The state may be left with frames still to go; they are dropped, or Check would hold again
    // later.
    entity.BeAttack->SetHurtFrame(0);
}

bool StatePlayBuffAnim::Check(AttributeEntity& entity, BattleDatas&) const {
    return entity.HasBuffAnim() && !entity.IsDead();
}

bool StateFear::Check(AttributeEntity& entity, BattleDatas&) const {
    return entity.FearRadius() > 0;
}

bool StateAddEnergy::Check(AttributeEntity& entity, BattleDatas&) const {
    // The flag is exchanged only for a dead entity, since the left side is asked first; a living
    // one keeps it. The first check after death uses it up, and later ones fail while it stays
    // set.
    return entity.IsDead() && !std::exchange(entity.IsAddEnergy, true);
}

bool StateWaitResurrection::Check(AttributeEntity& entity, BattleDatas&) const {
    return entity.IsDead() && entity.IsResurrectable();
}

bool StateDead::Check(AttributeEntity& entity, BattleDatas&) const {
    // Holds for those that can be resurrected too, so it overlaps with StateWaitResurrection.
    return entity.IsDead();
}

bool StateDisappear::Check(AttributeEntity& entity, BattleDatas&) const {
    return !entity.IsHandleDead() && entity.IsToDisappear();
}

bool StateAttackCastle::Check(AttributeEntity& entity, BattleDatas&) const {
    // Where the entity is doesn't count here: it holds anywhere until the death has been handled.
    return !entity.IsHandleDead();
}

bool StateChangingShape::Check(AttributeEntity& entity, BattleDatas&) const {
    ComChangeShape* change = entity.GetComp<ComChangeShape>();
    return change && change->changeFrames > 0;
}

void StateChangingShape::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    State::Execute(entity, datas);
    // Comes after the actions, so that Idle is what remains whatever they have set.
    entity.SetAnimation(eAnimationState::Idle);
    --entity.GetComp<ComChangeShape>()->changeFrames;
}

void StateChangingShape::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    // The new shape comes on the way out, however many changeFrames are left. Entities other than
    // towers just wait.
    if (auto* tower = AsKind<AttributeTower>(&entity)) entity.GetComp<ComChangeShape>()->ChangeShape(*tower);
}

bool StateSheep::Check(AttributeEntity& entity, BattleDatas& datas) const {
    ComSheep* sheep = entity.GetComp<ComSheep>();
    // The end is a frame number, not a countdown: with 200 the last frame is 199, and a later end
    // prolongs the state without entering it again.
    return sheep && datas.FrameCount() < sheep->StateEndFrame;
}

void StateSheep::Enter(AttributeEntity& entity, BattleDatas& datas) const {
    State::Enter(entity, datas);
    if (auto* player = AsKind<AttributePlayer>(&entity)) entity.GetComp<ComSheep>()->TurnSheep(*player);
}

void StateSheep::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    // Undoes what Enter did, under the same condition, so that both stay a pair.
    if (auto* player = AsKind<AttributePlayer>(&entity)) entity.GetComp<ComSheep>()->RestoreShape(*player);
}

// State::Execute is left out here, unlike in the other states, so a run does nothing.
void StateSheep::Execute(AttributeEntity&, BattleDatas&) const {}

bool StateWander::Check(AttributeEntity& entity, BattleDatas& datas) const {
    return entity.Category == eEntityCategory::Wanderer && !datas.GetChaseTarget(entity);
}

bool StateWandererStateChange::Check(AttributeEntity& entity, BattleDatas&) const {
    const AttributeEnemy* monster = AsKind<AttributeEnemy>(&entity);
    // The same counter as in StateEnemyIdleByFrames, but this state has no step of its own that
    // lowers it.
    return monster && monster->StayIdleFrames() > 0;
}

bool StateMoveToTargetPoint::Check(AttributeEntity& entity, BattleDatas&) const {
    // Waits while a knock is under way. An entity without the component can't be held up by one.
    return !entity.Knock || !entity.Knock->IsKnock;
}

void StateMoveToTargetPoint::Enter(AttributeEntity& entity, BattleDatas&) const {
    auto* piece = AsKind<AttributePieceEnemy>(&entity);
    if (!piece) return;
    // Taken anew on each entry, so a piece that was pushed away sets out from where it ended up.
    // From then on it can't be knocked, and no step here takes that back.
    piece->startPos = piece->PosCurrent();
    piece->SetKnockable(false);
}

} // namespace Orvan
