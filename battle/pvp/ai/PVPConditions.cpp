/*
 * Answers the yes or no questions by which the behaviour lists choose. The tests read the state
 * that actions and components leave behind, and PVPConIsEntrance alone also changes something.
 * Entity timers are compared with the entity's own clock, while the dead skill runs on the fight's
 * clock. Tests on bullet or scrape data dereference that component unchecked, so they belong only
 * in lists of entities that carry it.
 */
#include "battle/pvp/ai/PVPConditions.h"

#include <algorithm>

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

// Whom the entity goes for; null without anybody.
PVPEntity* MoveTarget(const PVPEntity& en, PVPDatas& datas) {
    // A cleared target has id 0, so ids from 0 down are taken as nobody without a lookup.
    const int id = en.TargetData().MoveTargetId();
    return id > 0 ? datas.Get(id) : nullptr;
}

// Stops at the first match, and gives false when there are no opponents.
template <class Test> bool AnyOpponent(const PVPEntity& en, PVPDatas& datas, Test test) {
    for (const auto& [id, hero] : datas.Opponents(en)) {
        if (test(*hero)) return true;
    }
    return false;
}

} // namespace

bool PVPConIsDead(PVPEntity& en, PVPDatas&) {
    return en.IsDead();
}

bool PVPConIsDelete(PVPEntity& en, PVPDatas&) {
    return en.BaseData().IsToDisappear(en);
}

// Tells that a disappearance is set, not that its time has come; the lists pair it with
// PVPConIsDelete for that.
bool PVPConIsDeleteing(PVPEntity& en, PVPDatas&) {
    return en.BaseData().IsDelete();
}

bool PVPConIsNowChanged(PVPEntity& en, PVPDatas&) {
    return en.IsNowChanged;
}

bool PVPConIsEntrance(PVPEntity& en, PVPDatas&) {
    if (!en.IsEntrancing()) return false;
    // Asking counts the entrance on by one frame. It must therefore be checked once in a frame; a
    // second check would shorten the entrance.
    ++en.EntranceNow;
    return true;
}

bool PVPConIsKnock(PVPEntity& en, PVPDatas&) {
    return en.KnockData().KnockFrames > 0;
}

// Only after its death step.
bool PVPConIsCastingDeadSkill(PVPEntity& en, PVPDatas& datas) {
    const auto revive = en.GetComp<PVPComDeadRevive>();
    // The end frame itself still counts as casting.
    return revive && en.BaseData().IsDelete() && AsKind<PVPEntityRole>(&en) &&
           revive->DeadSkillEndFrame >= datas.Now();
}

bool PVPConIsHurted(PVPEntity& en, PVPDatas&) {
    // The last hurt frame is included: with 50 stored, the hero is hurt at 50 and free at 51.
    return en.HurtFrame() >= en.Now();
}

bool PVPConIsHurtedFromActiveSkill(PVPEntity& en, PVPDatas&) {
    return en.HurtFrameFromActiveSkill() >= en.Now();
}

bool PVPConIsInFear(PVPEntity& en, PVPDatas&) {
    // The radius doubles as the flag, so 0 means no fear.
    return en.FearRadius() > 0;
}

bool PVPConIsStunned(PVPEntity& en, PVPDatas&) {
    return en.IsStunning();
}

bool PVPCondIsPlayBuffAnim(PVPEntity& en, PVPDatas&) {
    return en.HasBuffAnim();
}

bool PVPConSkilCasting(PVPEntity& en, PVPDatas&) {
    return en.SkillData()->IsCasting(en);
}

bool PVPConIsHasNormalSkill(PVPEntity& en, PVPDatas&) {
    return en.SkillData()->NormalSkill() != nullptr;
}

bool PVPConIsVaildSkillCD(PVPEntity& en, PVPDatas&) {
    PVPSkillBase* skill = en.SkillData()->NormalSkill();
    return skill && skill->IsCanCast(en, true);
}

bool PVPConIsLockTarget(PVPEntity& en, PVPDatas&) {
    return en.TargetData().IsLockTarget;
}

bool PVPConIsVaildMoveTarget(PVPEntity& en, PVPDatas& datas) {
    const PVPEntity* target = MoveTarget(en, datas);
    // A target that can't be selected for now counts as lost, which sends the hero's list back to
    // searching.
    return target && !target->IsDead() && !target->IsNotSelectable();
}

bool PVPConIsFullHpTarget(PVPEntity& en, PVPDatas& datas) {
    const PVPEntity* target = MoveTarget(en, datas);
    return target && !target->IsDead();
}

bool PVPConIsMoveTargetInRange(PVPEntity& en, PVPDatas& datas) {
    const PVPSkillBase* skill = en.SkillData()->NormalSkill();
    const PVPEntity* target = MoveTarget(en, datas);
    // A missing skill or target reads as out of range. Lists that negate this test therefore ask
    // for a valid target and a normal skill beside it, or a hero with neither would try to move.
    if (!skill || !target) return false;
    // The hero's bonus is added to the reach of the skill: 3 and 1.5 make a circle of 4.5.
    const float range = skill->AttackRange + en.SkillRange();
    return ComTarget::IsInRange(en.Position(), target->Position(), range, range, eRangeType::Circle, 0);
}

bool PVPConIsTargetNotTauntTarget(PVPEntity& en, PVPDatas& datas) {
    const PVPEntity* taunt = PVPTargetMgr::Instance().GetTauntTarget(en, datas);
    const int id = en.TargetData().MoveTargetId();
    // A hero without a target gives false here, although somebody taunts it; the other branch of
    // Select_Target picks up that case.
    return taunt && id > 0 && id != taunt->ID();
}

bool PVPConOpponentsNotAllDead(PVPEntity& en, PVPDatas& datas) {
    return AnyOpponent(en, datas, [](const PVPEntity& hero) { return !hero.IsDead(); });
}

bool IsTargetInSearchRange(PVPEntity& en, PVPDatas& datas) {
    if (en.IsCharmed()) return true; // it goes for its nearest ally, however far that is
    // Only the distance along x counts, and the limit itself is outside. From x 2 with range 5, a
    // foe at 6.9 is found and one at 7 isn't, however far off either is along z.
    const float x = en.Position().x, range = en.SearchTargetRange();
    return std::ranges::any_of(PVPTargetMgr::GetFoes(en, datas),
                               [&](const PVPEntity* foe) { return std::abs(foe->Position().x - x) < range; });
}

bool HasTargetInAttackRange(PVPEntity& en, PVPDatas& datas) {
    const PVPSkillBase* skill = en.SkillData()->NormalSkill();
    return skill && AnyOpponent(en, datas, [&](const PVPEntity& hero) {
               // Measures against the reach of the skill alone, without the hero's bonus that
               // PVPConIsMoveTargetInRange adds.
               return UtilMath::PointDistanceIgnoreY(hero.Position(), en.Position()) < skill->AttackRange;
           });
}

bool PVPConIsMoving(PVPEntity& en, PVPDatas&) {
    return en.BaseData().IsMoveing;
}

bool PVPConIsInWaitTime(PVPEntity& en, PVPDatas&) {
    return en.BulletData()->IsWaitTimeNow();
}

bool PVPConIsArriveByFrame(PVPEntity& en, PVPDatas&) {
    const PVPComBullet& bullet = *en.BulletData();
    // At least, not equal, so a bullet with 0 frames to fly arrives at once and a skipped count
    // can't miss the end.
    return bullet.CurMoveFrames >= bullet.TotalMoveFrames;
}

bool PVPConIsArrivePos(PVPEntity& en, PVPDatas&) {
    const Vec3 way = en.BaseData().TargetPosition - en.Position();
    const float square = way.x * way.x + way.y * way.y + way.z * way.z;
    // Compares squares and so needs no root: 0.01 stands for a distance of 0.1. At 0.05 away the
    // square is 0.0025 and it has arrived; at 0.2 it is 0.04 and it hasn't.
    return static_cast<double>(square) <= 0.01;
}

bool PVPConIsExplose(PVPEntity& en, PVPDatas&) {
    return en.BulletData()->IsExplose;
}

bool PVPConIsExploseByThrough(PVPEntity&, PVPDatas&) {
    return true;
}

bool PVPConIsForceBulletExplode(PVPEntity& en, PVPDatas&) {
    return en.BulletData()->DoExplodeNow;
}

bool PVPConIsHitBombShouldExplode(PVPEntity& en, PVPDatas&) {
    return Cast<PVPEntityHitBomb>(en).IsShouldExplode();
}

bool PVPConIsBounceEnd(PVPEntity& en, PVPDatas&) {
    const auto* bullet = AsKind<PVPEntityBulletBounce>(&en);
    // Another kind of entity gives false instead of being cast to a bouncing bullet.
    return bullet && bullet->BounceEnd;
}

bool PVPConIsScrapingForward(PVPEntity& en, PVPDatas&) {
    // The turning frame still counts as forward: with 10 forward frames, 10 is forward and 11 is
    // backward.
    return en.GetComp<PVPComScrape>()->ForwardFrames >= en.BulletData()->CurMoveFrames;
}

bool PVPConIsScrapingBackward(PVPEntity& en, PVPDatas& datas) {
    // Defined as the opposite, so exactly one of the two scrape behaviours applies in a frame.
    return !PVPConIsScrapingForward(en, datas);
}

} // namespace Orvan
