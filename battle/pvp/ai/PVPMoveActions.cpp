/*
 * Moves heroes one frame at a time. The three target actions write a goal into the hero's
 * TargetPosition and return false, while the moving actions set an animation, take their step and
 * return true. The grid move reads that goal, has PVPComMove search a way to it when a new plan is
 * due and then follows the way point by point, so the goal has to be set before it runs. Fear and
 * knock go to points of their own and report the new place to PVPComMove through UpdatePos.
 */
#include <algorithm>

#include "battle/pvp/IPVPRenderBridging.h"
#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/PVPSettings.h"
#include "battle/pvp/ai/PVPActions.h"
#include "battle/pvp/entities/PVPComponents.h"
#include "battle/pvp/entities/PVPEntity.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/UtilGrid.h"
#include "core/util/UtilMath.h"

namespace Orvan {

namespace {

// Towards the other side.
Vec3 Ahead(const PVPEntity& en) {
    return en.Side() == eBattleSide::Defense ? Vec3::Left : Vec3::Right;
}

// Ahead, or back when all whom it goes for lie behind: they have passed each other. One who sees nobody
// however near would pass them again and again.
Vec3 TowardsFoes(const PVPEntity& en, const PVPDatas& datas) {
    const Vec3 ahead = Ahead(en);
    if (en.SearchTargetRange() <= 0) return ahead;
    const auto isAhead = [&](const PVPEntity* foe) {
        // Multiplying by ahead.x lets one test serve both sides. For a defender at x 5, ahead.x is
        // -1, so a foe at x 3 gives -2 * -1 = 2 and counts as ahead. A foe at the same x gives 0
        // and counts as well.
        return (foe->Position().x - en.Position().x) * ahead.x >= 0;
    };
    return std::ranges::any_of(PVPTargetMgr::GetFoes(en, datas), isAhead) ? ahead : -ahead;
}

void LogMove(std::string_view tag, const PVPDatas& datas, const PVPEntity& en, const Vec3& pos) {
    UtilBattle::LogDebug(tag, " frame ", datas.Now(), " id ", en.ID(), " pos ", pos);
}

// An id of 0 or less, or one that finds nobody, leaves the former goal in place. The result is
// false whether or not a target was found.
bool SetTargetPos(PVPEntity& en, PVPDatas& datas, int id) {
    const PVPEntity* target = id > 0 ? datas.Get(id) : nullptr;
    if (target) en.BaseData().TargetPosition = target->Position();
    return false;
}

} // namespace

bool PVPActionUpdateTargetPos(PVPEntity& en, PVPDatas& datas) {
    return SetTargetPos(en, datas, en.TargetData().MoveTargetId());
}

bool PVPActionUpdateDefenseTargetPos(PVPEntity& en, PVPDatas& datas) {
    return SetTargetPos(en, datas, en.AttackData().DefenseId);
}

// Tries points 2, 4 and so on up to 18 units away and stops at the first one that can be walked
// on. As the goal is written in place, it stays at the farthest point when all nine are blocked.
bool PVPActionForwardUpdateTargetPos(PVPEntity& en, PVPDatas& datas) {
    const Vec3 direction = TowardsFoes(en, datas);
    Vec3& goal = en.BaseData().TargetPosition;
    for (int k = 1; k <= 9; ++k) {
        goal = en.Position() + direction * static_cast<float>(k) * 2.0f;
        if (en.MoveData()->IsCanMoveTo(goal.x, goal.z)) break;
    }
    return false;
}

bool PVPActionMoveForward(PVPEntity& en, PVPDatas& datas) {
    const PVPSettings& settings = PVPSettings::Get();
    // The step grows evenly with EntranceNow. With a move speed of 0.5, an initial rate of 1 and
    // an added rate of 0.1, the hero takes 0.5 at count 0 and 0.8 at count 3.
    const float step = settings.EntranceMoveSpeedRateInit * en.MoveSpeed() +
                       settings.EntranceMoveSpeedRateAdd * static_cast<float>(en.EntranceNow);
    const Vec3 pos = en.Position() + Ahead(en) * step;
    en.SetPos(pos, datas);
    LogMove("【PVPActionMoveForward】", datas, en, pos);
    en.SetAnimationState(eAnimationState::Move);
    return true;
}

namespace {

// Whether another hero has not looked for a way for long.
bool IsOtherDue(const PVPEntity& en, const PVPDatas& datas) {
    const int now = datas.Now();
    for (const auto* side : {&datas.AttackGenerals, &datas.DefenseGenerals}) {
        for (const auto& [id, hero] : *side) {
            if (hero != &en && hero->MoveData()->IsUpdateSearchNear(now)) return true;
        }
    }
    return false;
}

// Without a valid way a search is due at once. Otherwise the hero waits until its move time is
// over, and from five heroes on, both sides together, another hero must be due as well. Two
// against two may thus plan on time alone, three against two may not.
bool IsPlanDue(const PVPEntity& en, const PVPDatas& datas) {
    const PVPComMove& move = *en.MoveData();
    if (!move.IsVaild()) return true;
    if (!move.IsOverMoveTime(datas.Now())) return false;
    return datas.AttackGenerals.size() + datas.DefenseGenerals.size() < 5 || IsOtherDue(en, datas);
}

void MoveOnPath(PVPEntity& en, PVPDatas& datas) {
    PVPComMove& move = *en.MoveData();
    const Vec3 pos = en.Position(), next = move.GetNextPosByWorld();
    en.BaseData().NextTargetPos = next;
    const float speed = en.MoveSpeed(), distance = UtilMath::Distance(next, pos);
    // A step longer than the rest of the way ends on the point and the surplus is lost: speed 0.5
    // with 0.3 left moves 0.3. The test for 0 keeps a hero without speed from dividing 0 by 0
    // below.
    if (speed > distance || distance == 0) {
        en.SetPos(next, datas);
        LogMove("【Move role】", datas, en, next);
        move.FillNext();
    } else {
        en.SetPos(Vec3::Lerp(pos, next, speed / distance), datas);
    }
}

} // namespace

bool PVPActionGridMove(PVPEntity& en, PVPDatas& datas) {
    en.SetAnimationState(eAnimationState::Move);
    if (IsPlanDue(en, datas)) {
        PVPComMove& move = *en.MoveData();
        const Vec3& goal = en.BaseData().TargetPosition;
        const int x = UtilGrid::WorldToCellX(goal.x), y = UtilGrid::WorldToCellY(goal.z);
        move.SetTargetId(en.TargetData().MoveTargetId());
        UtilBattle::LogDebug("[PVPActionGridMove] frame ", datas.Now(), " id ", en.ID(), " pos ", x, " ", y);
        if (!move.Search(x, y, datas.Now())) { // tries again in the next frame
            // Within one cell there is no way to look for, but the goal may be too far to strike at.
            if (x == move.CX && y == move.CY)
                en.SetPos(Vec3::MoveTowards(en.Position(), goal, en.MoveSpeed()), datas);
            // Leaves before MoveOnPath, since a failed search gives no way to follow.
            return true;
        }
    }
    MoveOnPath(en, datas);
    return true;
}

bool PVPActionFearMove(PVPEntity& en, PVPDatas& datas) {
    en.SetAnimationState(eAnimationState::Move);
    const Vec3 start = en.Position();
    PVPComFear& fear = *en.FearData();
    const float step = en.MoveSpeed() * ConstPVP::FEAR_MOVE_FACTOR;
    const Vec3 pos = Vec3::MoveTowards(start, fear.FearTargetPos, step);
    PVPComMove& move = *en.MoveData();
    // A blocked step leaves the hero and its fear target as they are.
    if (!move.IsCanMoveTo(pos.x, pos.z)) return true;
    en.SetPos(pos, datas);
    move.UpdatePos(pos.x, pos.z);
    UtilBattle::LogDebug("【FearMove】 frame ", datas.Now(), " id ", en.ID(), start, " targetPos ", pos);
    // Measured from where the frame began, so a new target is drawn in the same frame in which the
    // old one is reached: a step of 0.4 covers a way of 0.3.
    if (step >= UtilMath::PointDistanceIgnoreY(start, fear.FearTargetPos)) {
        fear.RandomTargetPos(static_cast<float>(en.FearRadius()));
    }
    return true;
}

bool PVPActionKnock(PVPEntity& en, PVPDatas& datas) {
    constexpr float kStep = 0.5f; // the shortest way to run
    PVPComBaseData& data = en.BaseData();
    PVPComKnock& knock = en.KnockData();
    en.SkillData()->SetAllSkillEnd(datas);
    const float way = UtilMath::PointDistanceIgnoreY(knock.KnockStartPos, knock.KnockEndPos);
    const bool isThere = knock.IsPulled && way < kStep; // beside its puller already
    en.SetAnimationState(isThere ? eAnimationState::Idle : eAnimationState::Move);
    data.IsUsedRenderPos = true;
    PVPRenderCtrl::Instance().RunPVPActionKnock(en, datas);
    const auto log = [&] {
        UtilBattle::LogDebug("【knock】 frame ", datas.Now(), " id ", en.ID(), en.Position());
    };
    log();
    // Counts down before the test. A count of 3 returns here twice, and the third frame ends the
    // knock below.
    if (--knock.KnockFrames > 0) return true;

    PVPComMove& move = *en.MoveData();
    const Vec3 end = knock.KnockEndPos;
    // A pulled hero is put at the end point without asking the grid. Another one gets there only
    // if the point can be walked on and otherwise keeps the position it has.
    if (knock.IsPulled || move.IsCanMoveTo(end.x, end.z)) {
        en.InitPos({end.x, 0, end.z});
        move.UpdatePos(end.x, end.z);
    }
    data.IsUsedRenderPos = false;
    // The drawn position is brought back to the logical one, or it would stay where the knock last
    // showed the hero.
    data.RenderPos = data.Position();
    log();
    return true;
}

} // namespace Orvan
