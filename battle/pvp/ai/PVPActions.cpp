/*
 * Carries out what heroes do in a frame, and the marking and removal that bullets share with them.
 * The actions meet in the entity's target data: the preparation drops a dead target, the searches
 * store a new one, and the attack reads it before it picks a skill. Removal takes two steps, a
 * frame of disappearance set first and the entity queued for deletion once a list finds that frame
 * reached.
 */
#include "battle/pvp/ai/PVPActions.h"

#include <cfloat>

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/ai/PVPConditions.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/types/Target.h"
#include "core/util/UtilMath.h"

namespace Orvan {

bool PVPActionPrepareRole(PVPEntity& en, PVPDatas& datas) {
    ComTarget& target = en.TargetData();
    if (target.MoveTargetId() != 0) {
        const PVPEntity* entity = datas.Get(target.MoveTargetId());
        // Id 0 means no target, which makes the hero's list search again.
        if (!entity || entity->IsDead()) target.SetMoveTargetId(0);
    }
    if (en.SheepStateCount > 0) {
        PVPComSheep* sheep = en.SheepData();
        // The end frame still belongs to the state: with an end at 100 the shape comes back at
        // 101.
        if (sheep && sheep->StateEndFrame < en.Now()) sheep->RestoreShape(en);
    }
    return true;
}

bool PVPActionWait(PVPEntity&, PVPDatas&) {
    return true;
}

bool PVPActionStand(PVPEntity& en, PVPDatas&) {
    en.SetAnimationState(eAnimationState::Idle);
    return true;
}

bool PVPActionStunned(PVPEntity& en, PVPDatas&) {
    en.SetAnimationState(eAnimationState::Stunned);
    return true;
}

bool PVPActionHurt(PVPEntity& en, PVPDatas&) {
    en.SetAnimationState(eAnimationState::GotHurt);
    return true;
}

bool PVPActionDead(PVPEntity& en, PVPDatas& datas) {
    constexpr int kFrames = 90; // that it lies there
    // Set before the check below, as PVPConIsCastingDeadSkill gives false for an entity that isn't
    // marked for deletion. The mark also keeps the hero's list from entering this step again.
    en.BaseData().SetDisappear(en.Now() + kFrames);
    // Taken before the cast, so it tells of a skill that was already running; the second check
    // further down also sees one that the cast has just begun.
    const bool isCasting = PVPConIsCastingDeadSkill(en, datas);
    PVPSkillMgr::CastDieSkill(en, datas);
    // The qualified call uses the base's own test, not an override. A hero brought back by its die
    // skill leaves here, before the death is counted, its buffs are cleared and others are told.
    if (!en.PVPBase::IsDead()) return true; // it lives again
    ++en.DeathCount;
    if (!isCasting) en.SetAnimationState(eAnimationState::Dead);
    if (auto* role = AsKind<PVPEntityRole>(&en)) {
        role->OnDie();
        role->GetBuff()->Clear(*role, datas);
    }
    if (PVPConIsCastingDeadSkill(en, datas)) { // it goes with the end of the skill
        // The end frame is on the fight's clock, the disappearance on the entity's, so the frames
        // left are carried over. With the entity at 400, the fight at 1000 and the end at 1060, it
        // goes at 460 rather than at 490.
        en.BaseData().SetDisappear(en.Now() + en.GetComp<PVPComDeadRevive>()->DeadSkillEndFrame -
                                   datas.Now());
    }
    datas.NotifyEntityDead(en);
    return true;
}

bool PVPActionDisappearing(PVPEntity& en, PVPDatas&) {
    en.SetAnimationState(eAnimationState::Dead);
    en.MoveData()->Clear();
    return true;
}

bool PVPActionPlayBuffAnim(PVPEntity& en, PVPDatas&) {
    if (!en.BuffAnimName.empty() && AsKind<PVPEntityRole>(&en)) {
        PVPRenderCtrl::Instance().PlayAnim(en.ID(), en.BuffAnimName);
        // Cleared so that the animation starts once and not again in the next frame.
        en.BuffAnimName.clear();
    }
    return true;
}

bool PVPActionAttack(PVPEntity& en, PVPDatas& datas) {
    ComTarget& target = en.TargetData();
    target.IsLockTarget = true;
    if (const PVPEntity* entity = datas.Get(target.MoveTargetId())) {
        en.BaseData().NextTargetPos = entity->Position();
    }
    ComPVPSkills& skills = *en.SkillData();
    // The chain stops at the first cast that succeeds, in the order round, probability, cooldown;
    // the normal skill is the fallback.
    if (!skills.TryCastRoundSkill(en, datas) && !skills.TryCastProbabilitySkill(en, datas) &&
        !skills.TryCastCDSkill(en, datas)) {
        PVPSkillMgr::CastNormalSkill(en, datas);
    }
    // Both counters move on after each attack, whichever skill was cast.
    skills.AddCastCountByProbalility();
    skills.DoForRound();
    return true;
}

bool PVPActionClearTarget(PVPEntity& en, PVPDatas&) {
    en.TargetData().SetMoveTargetId(0);
    return false;
}

namespace {

void ChooseAlly(PVPEntity& en, PVPDatas& datas) {
    float best = FLT_MAX;
    for (const PVPEntity* ally : PVPTargetMgr::GetFoes(en, datas)) {
        const float distance = UtilMath::PointDistanceIgnoreY(ally->Position(), en.Position());
        // Of allies equally far away the first in the list stays chosen.
        if (distance >= best) continue;
        best = distance;
        en.TargetData().SetMoveTargetId(ally->ID());
    }
}

void ChooseEnemy(PVPEntity& en, PVPDatas& datas) {
    static const std::vector<int> ChooseEnemyCondition{
        static_cast<int>(ePVPTargetCondition::SelectNearSearchEnemy)};
    const auto& targets = PVPTargetMgr::Instance()._getTargets(en, ChooseEnemyCondition, datas, -1, false);
    // Without a result the former target is kept.
    if (!targets.empty()) en.TargetData().SetMoveTargetId(targets.front()->ID());
}

} // namespace

bool PVPActionSearchMoveTargetByNearest(PVPEntity& en, PVPDatas& datas) {
    en.IsCharmed() ? ChooseAlly(en, datas) : ChooseEnemy(en, datas);
    // False lets the hero attack or move towards the new target in the same frame.
    return false;
}

bool PVPActionSearchMoveTargetByCure(PVPEntity& en, PVPDatas& datas) {
    const PVPSkillBase* skill = en.SkillData()->NormalSkill();
    if (!skill) return false;
    // Uses the target rule of the normal skill, so without such a skill the target stays as it
    // was.
    const auto& targets = PVPTargetMgr::Instance().GetTargets(en, skill->GetTargetID(en), datas, true);
    if (!targets.empty()) en.TargetData().SetMoveTargetId(targets.front()->ID());
    return false;
}

bool PVPActionDisappear(PVPEntity& en, PVPDatas&) {
    en.BaseData().SetDisappear(en.Now());
    return true;
}

bool PVPActionDelete(PVPEntity& en, PVPDatas& datas) {
    datas.AddDelete(en);
    return true;
}

} // namespace Orvan
