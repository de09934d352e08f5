#pragma once

namespace Orvan {

class PVPDatas;
class PVPEntity;

// What entities do, frame by frame. Unless told otherwise an action settles the frame (true).

// Heroes.
bool PVPActionPrepareRole(PVPEntity& en, PVPDatas& datas); // before the list: forgets a dead target
bool PVPActionWait(PVPEntity& en, PVPDatas& datas);        // does nothing
bool PVPActionStand(PVPEntity& en, PVPDatas& datas);
bool PVPActionStunned(PVPEntity& en, PVPDatas& datas);
bool PVPActionHurt(PVPEntity& en, PVPDatas& datas);
bool PVPActionDead(PVPEntity& en, PVPDatas& datas);
bool PVPActionDisappearing(PVPEntity& en, PVPDatas& datas); // lies dead, and its cells are free
bool PVPActionPlayBuffAnim(PVPEntity& en, PVPDatas& datas);
bool PVPActionAttack(PVPEntity& en, PVPDatas& datas); // casts the skill whose turn it is

// Whom to go for, and where to; false in any case.
bool PVPActionClearTarget(PVPEntity& en, PVPDatas& datas);
bool PVPActionSearchMoveTargetByNearest(PVPEntity& en, PVPDatas& datas);
bool PVPActionSearchMoveTargetByCure(PVPEntity& en, PVPDatas& datas);
bool PVPActionUpdateTargetPos(PVPEntity& en, PVPDatas& datas);        // to the hero's target
bool PVPActionUpdateDefenseTargetPos(PVPEntity& en, PVPDatas& datas); // to the bullet's
bool PVPActionForwardUpdateTargetPos(PVPEntity& en, PVPDatas& datas); // to a free place ahead

// Heroes' ways.
bool PVPActionMoveForward(PVPEntity& en, PVPDatas& datas); // the entrance
bool PVPActionGridMove(PVPEntity& en, PVPDatas& datas);    // over the grid to the target point
bool PVPActionFearMove(PVPEntity& en, PVPDatas& datas);
bool PVPActionKnock(PVPEntity& en, PVPDatas& datas);

// Bullets.
bool PVPActionMove(PVPEntity& en, PVPDatas& datas);    // straight on
bool PVPActionMoveEnd(PVPEntity& en, PVPDatas& datas); // false
bool PVPActionSelectTarget(PVPEntity& en, PVPDatas& datas);
bool PVPActionSelectTargetByThrough(PVPEntity& en, PVPDatas& datas); // whom it has not hit yet
bool PVPActionExplode(PVPEntity& en, PVPDatas& datas);               // sound
bool PVPActionSingleBulletExplode(PVPEntity& en, PVPDatas& datas);   // sound and effect
bool PVPActionHitBombExplode(PVPEntity& en, PVPDatas& datas);        // the same, and comes off its carrier
bool PVPActionHit(PVPEntity& en, PVPDatas& datas);                   // `PVPActionDamage`
bool PVPActionHealHit(PVPEntity& en, PVPDatas& datas);               // `PVPActionHeal`
bool PVPActionScrapeHit(PVPEntity& en, PVPDatas& datas);             // `PVPActionScrape`
bool PVPActionBounceEnd(PVPEntity& en, PVPDatas& datas);             // goes when it has no next target

// Anybody.
bool PVPActionDisappear(PVPEntity& en, PVPDatas& datas); // at the next frame
bool PVPActionDelete(PVPEntity& en, PVPDatas& datas);    // at the end of this one

} // namespace Orvan
