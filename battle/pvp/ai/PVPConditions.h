#pragma once

namespace Orvan {

class PVPDatas;
class PVPEntity;

// Conditions built of others, asked in their order and no further than needed.
template <auto... Conditions> bool PVPCondAnd(PVPEntity& en, PVPDatas& datas) {
    return (Conditions(en, datas) && ...);
}

template <auto... Conditions> bool PVPCondOr(PVPEntity& en, PVPDatas& datas) {
    return (Conditions(en, datas) || ...);
}

template <auto Condition> bool PVPCondNot(PVPEntity& en, PVPDatas& datas) {
    return !Condition(en, datas);
}

// Of any entity.
bool PVPConIsDead(PVPEntity& en, PVPDatas& datas);
bool PVPConIsDelete(PVPEntity& en, PVPDatas& datas);     // its time to disappear has come
bool PVPConIsDeleteing(PVPEntity& en, PVPDatas& datas);  // it will disappear
bool PVPConIsNowChanged(PVPEntity& en, PVPDatas& datas); // no half pause holds it

// Of heroes.
bool PVPConIsEntrance(PVPEntity& en, PVPDatas& datas); // counts the entrance's frames, too
bool PVPConIsKnock(PVPEntity& en, PVPDatas& datas);
bool PVPConIsCastingDeadSkill(PVPEntity& en, PVPDatas& datas);
bool PVPConIsHurted(PVPEntity& en, PVPDatas& datas);
bool PVPConIsHurtedFromActiveSkill(PVPEntity& en, PVPDatas& datas);
bool PVPConIsInFear(PVPEntity& en, PVPDatas& datas);
bool PVPConIsStunned(PVPEntity& en, PVPDatas& datas);
bool PVPCondIsPlayBuffAnim(PVPEntity& en, PVPDatas& datas);
bool PVPConSkilCasting(PVPEntity& en, PVPDatas& datas);
bool PVPConIsHasNormalSkill(PVPEntity& en, PVPDatas& datas);
bool PVPConIsVaildSkillCD(PVPEntity& en, PVPDatas& datas);

// Of heroes, about whom they go for.
bool PVPConIsLockTarget(PVPEntity& en, PVPDatas& datas);
bool PVPConIsVaildMoveTarget(PVPEntity& en, PVPDatas& datas);
bool PVPConIsFullHpTarget(PVPEntity& en, PVPDatas& datas);
bool PVPConIsMoveTargetInRange(PVPEntity& en, PVPDatas& datas);
bool PVPConIsTargetNotTauntTarget(PVPEntity& en, PVPDatas& datas);
bool PVPConOpponentsNotAllDead(PVPEntity& en, PVPDatas& datas);
bool IsTargetInSearchRange(PVPEntity& en, PVPDatas& datas); // along x only
bool HasTargetInAttackRange(PVPEntity& en, PVPDatas& datas);

// Of bullets.
bool PVPConIsMoving(PVPEntity& en, PVPDatas& datas);
bool PVPConIsInWaitTime(PVPEntity& en, PVPDatas& datas);
bool PVPConIsArriveByFrame(PVPEntity& en, PVPDatas& datas);
bool PVPConIsArrivePos(PVPEntity& en, PVPDatas& datas);
bool PVPConIsExplose(PVPEntity& en, PVPDatas& datas);
bool PVPConIsExploseByThrough(PVPEntity& en, PVPDatas& datas);
bool PVPConIsForceBulletExplode(PVPEntity& en, PVPDatas& datas);
bool PVPConIsHitBombShouldExplode(PVPEntity& en, PVPDatas& datas);
bool PVPConIsBounceEnd(PVPEntity& en, PVPDatas& datas);
bool PVPConIsScrapingForward(PVPEntity& en, PVPDatas& datas);
bool PVPConIsScrapingBackward(PVPEntity& en, PVPDatas& datas);

} // namespace Orvan
