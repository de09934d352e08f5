/*
 * Decides what an entity does in a frame by walking a list of behaviours from the top. The first
 * one whose condition holds and whose actions report success ends the walk, so the order of a list
 * is its priority. Behaviours that report failure still leave their effects behind, and later
 * conditions in the same walk see them. The lists for bullets and effects open with removal, so an
 * entity whose time has come does nothing else.
 */
#include "battle/pvp/ai/PVPAI.h"

#include "battle/pvp/ai/PVPActions.h"
#include "battle/pvp/ai/PVPConditions.h"

namespace Orvan {

using enum eConstAI;

bool PVPAINode::Run(PVPEntity& en, PVPDatas& datas) const {
    bool isDone = false;
    // The result is gathered with |=, which doesn't short-circuit, so the later actions run even
    // after an earlier one gave true. An explosion relies on this: its first action already
    // succeeds, yet the targets and the hit must follow.
    for (const PVPAction action : Actions)
        isDone |= action(en, datas);
    return isDone;
}

int PVPAI::Run(PVPEntity& en, PVPDatas& datas) const {
    // The result of the preparation is dropped; it can't stop the list.
    if (mPrepare) mPrepare(en, datas);
    for (const PVPAINode& node : mNodes) {
        // An applied behaviour that gives false lets the walk go on. Select_Target works this way:
        // it stores a target, and Attack or Move further down can use it in the same frame.
        if (node.Check(en, datas) && node.Run(en, datas)) return static_cast<int>(node.Key);
    }
    return None;
}

namespace {

// Behaviours that several lists share.
const PVPAINode kDisappear{BulletDisappear, PVPCondAnd<PVPConIsDelete, PVPConIsDeleteing>, {PVPActionDelete}};
// The selection clears and refills the damage list, so it has to stand before the hit.
// Disappearing is only marked here; kDisappear at the head of the list does the removal in a later
// run.
const PVPAINode kExplode{BulletExplose,
                         PVPCondAnd<PVPCondNot<PVPConIsExplose>, PVPConIsArriveByFrame>,
                         {PVPActionExplode, PVPActionSelectTarget, PVPActionHit, PVPActionDisappear}};

// PVPActionMoveEnd clears the moving flag, so an arrival is handled once.
constexpr PVPCondition kArrived = PVPCondAnd<PVPConIsArrivePos, PVPConIsMoving>;
// Frames in which the entity's own clock stands still are left out, or a held bullet would keep
// flying.
constexpr PVPCondition kFlying =
    PVPCondAnd<PVPCondNot<PVPConIsArrivePos>, PVPConIsMoving, PVPConIsNowChanged>;

} // namespace

// Order matters most around death. Role_Disappear asks for more than Delete_and_Disapear_Wait, so
// it must come first or the wait would hide it for good. Dead_Role stands below both: once it has
// set the time of disappearance, they take over and the death step isn't repeated. Control states
// such as fear and stun come before targets and attacks, so a stunned hero can't strike. IDLE has
// no condition and must stay last, since nothing after it would be reached.
const PVPAI PVPAIMgr::RoleAI(
    {
        {Entrance, PVPConIsEntrance, {PVPActionMoveForward}},
        {Knock, PVPConIsKnock, {PVPActionKnock}},
        {DeadSkillCasting, PVPConIsCastingDeadSkill, {PVPActionWait}},
        {Role_Disappear, PVPCondAnd<PVPConIsDelete, PVPConIsDeleteing>, {PVPActionDelete}},
        {Delete_and_Disapear_Wait, PVPConIsDeleteing, {PVPActionDisappearing}},
        {Dead_Role, PVPConIsDead, {PVPActionDead}},
        {Hurt_From_Active_Skill, PVPConIsHurtedFromActiveSkill, {PVPActionHurt}},
        {In_Fear, PVPConIsInFear, {PVPActionFearMove}},
        {Stunded, PVPConIsStunned, {PVPActionStunned}},
        {Skill_Casting, PVPConSkilCasting, {PVPActionWait}},
        {Play_Buff_Animation, PVPCondIsPlayBuffAnim, {PVPActionPlayBuffAnim}},
        {Select_Target,
         PVPCondOr<PVPCondAnd<PVPConIsTargetNotTauntTarget, PVPConIsHasNormalSkill>,
                   PVPCondAnd<IsTargetInSearchRange, PVPConIsHasNormalSkill,
                              PVPCondOr<PVPCondNot<PVPConIsVaildMoveTarget>,
                                        PVPCondNot<PVPConIsMoveTargetInRange>>>>,
         {PVPActionSearchMoveTargetByNearest}},
        {Attack,
         PVPCondAnd<PVPConIsVaildMoveTarget, PVPConIsMoveTargetInRange, PVPConIsVaildSkillCD,
                    PVPConIsHasNormalSkill>,
         {PVPActionAttack}},
        {MoveForward,
         PVPCondAnd<PVPConOpponentsNotAllDead, PVPCondNot<IsTargetInSearchRange>, PVPConIsHasNormalSkill,
                    PVPConIsNowChanged>,
         {PVPActionForwardUpdateTargetPos, PVPActionGridMove}},
        {Move,
         PVPCondAnd<PVPConIsVaildMoveTarget, PVPCondNot<PVPConIsMoveTargetInRange>, PVPConIsHasNormalSkill,
                    PVPConIsNowChanged>,
         {PVPActionUpdateTargetPos, PVPActionGridMove}},
        {Hurt, PVPConIsHurted, {PVPActionHurt}},
        {IDLE, nullptr, {PVPActionStand}},
    },
    PVPActionPrepareRole);

const PVPAI PVPAIMgr::BulletAI{kDisappear, kExplode};

const PVPAI PVPAIMgr::BulletHealAI{
    kDisappear,
    {BulletExplose,
     PVPCondAnd<PVPCondNot<PVPConIsExplose>, PVPConIsArriveByFrame>,
     {PVPActionSelectTarget, PVPActionHealHit, PVPActionDisappear}},
};

// Arrival is judged by position, because the aim follows the target. In the frame of arrival
// PVPActionMoveEnd clears the moving flag and gives false, so the walk reaches BulletExplose at
// once and the hit falls in that same frame.
const PVPAI PVPAIMgr::BulletChaseTargetAI{
    kDisappear,
    {BulletWait, PVPConIsInWaitTime, {PVPActionUpdateDefenseTargetPos, PVPActionWait}},
    {BulletMoveEnd, kArrived, {PVPActionMoveEnd}},
    {BulletMove, kFlying, {PVPActionUpdateDefenseTargetPos, PVPActionMove}},
    {BulletExplose,
     PVPCondAnd<PVPCondNot<PVPConIsExplose>, PVPCondNot<PVPConIsMoving>>, // a half pause may hold it
     {PVPActionExplode, PVPActionSelectTarget, PVPActionHit, PVPActionDisappear}},
};

// Both ways run the same action, which works out the direction itself; the two entries differ in
// the key that they report.
const PVPAI PVPAIMgr::BulletScrapeAI{
    kDisappear,
    {ActionScrapeForward, PVPConIsScrapingForward, {PVPActionScrapeHit}},
    {ActionScrapeBackward, PVPConIsScrapingBackward, {PVPActionScrapeHit}},
};

const PVPAI PVPAIMgr::BulletHitBombAI{
    kDisappear,
    {BulletExplose,
     PVPCondAnd<PVPCondNot<PVPConIsExplose>, PVPConIsHitBombShouldExplode>,
     {PVPActionSelectTarget, PVPActionHit, PVPActionDisappear, PVPActionHitBombExplode}},
};

// Neither arrival nor flight time counts here: the bullet stays until its flag for a forced
// explosion is set.
const PVPAI PVPAIMgr::BulletStickyAI{
    kDisappear,
    {StickyBulletExplose,
     PVPCondAnd<PVPCondNot<PVPConIsExplose>, PVPConIsForceBulletExplode>,
     {PVPActionSelectTarget, PVPActionHit, PVPActionDisappear, PVPActionSingleBulletExplode}},
};

// It hits while it flies. The move comes before the selection, so targets are sought from the new
// place, and the arrival makes one last selection before the bullet is gone.
const PVPAI PVPAIMgr::BulletThroughAI{
    kDisappear,
    {BulletMoveEnd,
     kArrived,
     {PVPActionMoveEnd, PVPActionDisappear, PVPActionSelectTargetByThrough, PVPActionExplode, PVPActionHit}},
    {BulletMove, kFlying, {PVPActionMove, PVPActionSelectTargetByThrough, PVPActionExplode, PVPActionHit}},
};

// BulletBounce stands before the explosion, so a bullet whose bounces are over is taken away
// without another hit.
const PVPAI PVPAIMgr::BulletBounceAI{
    kDisappear,
    {BulletBounce, PVPConIsBounceEnd, {PVPActionDisappear}},
    {BulletExplose,
     PVPCondAnd<PVPCondNot<PVPConIsExplose>, PVPConIsArriveByFrame>,
     {PVPActionExplode, PVPActionSelectTarget, PVPActionHit, PVPActionBounceEnd}},
};

const PVPAI PVPAIMgr::EffectAI{kDisappear};

} // namespace Orvan
