/*
 * Moves a knocked entity from the start to the end of its knock by the frame count and, when the
 * state is left, settles whether it is over. The numbers lie in the entity's ComKnock, so a tick
 * depends on no earlier one.
 */
#include "battle/behaviour/actions/WalkActions.h"
#include "battle/behaviour/states/PathStates.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/components/ComMotion.h"

namespace Orvan {

void ActionKnock::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Move);
    entity.SetAnimation(eAnimationState::Idle);
    entity.SetPosDst(Vec3(entity.PosDst()));
    entity.SetIsChase(true);
}

void ActionKnock::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    const ComKnock* knock = entity.Knock.get();
    if (!knock) return;
    const auto elapsed = static_cast<float>(datas.FrameCount() - knock->StartFrame);
    // A knock without frames counts as finished and avoids a division by zero. At 5 of 20 frames
    // the progress is 0.25.
    const float progress =
        knock->TotalFrame > 0 ? Clamp01(elapsed / static_cast<float>(knock->TotalFrame)) : 1;
    const float curve = knock->Curve.Evaluate(progress);
    const bool isUp = knock->CurKnockType == eKnockType::Up;
    Vec3 position = Vec3::Lerp(knock->StartPos, knock->EndPos, isUp ? curve : progress);
    if (!isUp) position.y += curve;
    datas.MoveTo(entity, position);
}

void ActionKnock::OnExit(AttributeEntity& entity, BattleDatas&) const {
    ComKnock* knock = entity.Knock.get();
    // Still above 0.05 in height, the entity keeps IsKnock set.
    if (!knock || !knock->IsKnock || entity.PosCurrent().y > 0.05f) return;
    if (knock->KnockCount <= 0) {
        knock->IsKnock = false;
        Presentation::UpdateShadow(entity);
        return;
    }
    StateKnock::KnockOn(entity, *knock);
}

} // namespace Orvan
