/*
 * Moves entities along a path, at a target, or through the air after a hit. The checks do more
 * than answer whether a state holds: they step the path index, use up a pending hit and end a
 * finished flight. A hit goes from StateDamage through OnBattleKnock to KnockEnemyWithKnockId,
 * which fills the entity's ComKnock; StateKnock's check reads that until the flight is over. A
 * Forward knock also sets the path index that StateForward walks by.
 */
#include "battle/behaviour/states/PathStates.h"

#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/entities/AttributeBullet.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

// The distance is squared, so it has arrived within about 0.03 units (0.03 * 0.03 = 0.0009).
// Forward must not be null.
bool StateForward::IsArrive(const AttributeEntity& entity) {
    return (entity.Forward->NextPos() - entity.PosCurrent()).LengthSquared() < 0.001f;
}

bool StateForward::Check(AttributeEntity& entity, BattleDatas&) const {
    ComForward* forward = entity.Forward.get();
    if (!forward || !forward->AttackPaths) return false;
    // A loop battle goes round at most once: all points may lie in one place.
    for (int left = forward->AttackPaths->Count() + 1; left > 0; --left) {
        // In a loop battle the index wraps to 1, so point 0 is left out. With two points, 1 is the
        // point just reached, so it wraps to 0 and walks back.
        if (forward->NextAttackPathIndex >= forward->AttackPaths->Count()) {
            if (BattleController::Instance().Type != PVEBattleType::Loop) return false;
            const bool isLine = forward->AttackPaths->Count() == 2; // there is no way around: to and fro
            forward->NextAttackPathIndex = isLine ? 0 : 1;
        }
        if (!IsArrive(entity)) return true;
        // A reversed walk has its end at point 0: the state holds there and the index is not
        // stepped on.
        if (forward->IsReverseForward() && forward->NextAttackPathIndex == 0) return true;
        forward->GoNextPoint();
    }
    // Each try found the entity on its point. An index past the end means that no path is left.
    return forward->NextAttackPathIndex < forward->AttackPaths->Count();
}

void StateForward::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    if (entity.BeAttack) entity.BeAttack->SetHurtFrame(0);
}

bool StateDamage::Check(AttributeEntity& entity, BattleDatas&) const {
    if (!entity.Damage || !entity.Damage->IsDamage) return false;
    // Cleared before the early return below, so that one hit is handled once.
    entity.Damage->IsDamage = false;
    ComBeAttack* hit = entity.BeAttack.get();
    if (!hit) return false;
    EffectCreation::CreateHit(AsKind<AttributeEntity>(hit->Attack),
                              AsKind<AttributeEntity>(hit->SelectDefense), hit->SkillId);
    OnBattleKnock(entity, *hit);
    return false;
}

void StateDamage::OnBattleKnock(AttributeEntity& entity, ComBeAttack& hit) {
    // KnockId is zeroed as it is read, so the same hit can't knock twice. The position lies
    // opposite to KnockWay: at x = 5 with a way of +2 it is x = 3, and a push away from there goes
    // on towards +x.
    StateKnock::KnockEnemyWithKnockId(std::exchange(hit.KnockId, 0), AsKind<AttributeEnemy>(&entity),
                                      entity.PosCurrent() - hit.KnockWay);
}

// Without a target, a bullet flies on to the last PosDst. The curve's end has to follow a moving
// target, or the two would part.
bool StateChase::Check(AttributeEntity& entity, BattleDatas& datas) const {
    if (!entity.IsChase()) return false;
    auto* bullet = AsKind<AttributeBullet>(&entity);
    if (const AttributeEntity* target = datas.GetChaseTarget(entity); bullet && target) {
        bullet->FlyTo(*target);
        if (ComCurve* curve = entity.Curve.get()) curve->EndPos = entity.PosDst();
    }
    if (IsVaild(entity.PosCurrent(), entity.PosDst())) return true;
    Clear(entity);
    return false;
}

bool StateChase::IsVaild(const Vec3& current, const Vec3& end) const {
    return (end - current).LengthSquared() > 1;
}

void StateChase::Clear(AttributeEntity& entity) const {
    // Taken before the move, which would make it zero. PosNext shifts by the same amount, so the
    // direction from PosCurrent to PosNext stays.
    const Vec3 rest = entity.PosDst() - entity.PosCurrent();
    entity.SetPosCurrent(entity.PosDst()); // what it does now lies around its aim
    if (auto* bullet = AsKind<AttributeBullet>(&entity)) bullet->PosNext += rest; // it looks on as it flew
    entity.SetIsChase(false);
}

StateKnock::StateKnock() {
    AddAction(std::make_unique<ActionKnock>());
}

bool StateKnock::IsVaild(const Vec3& current, const Vec3& end) const {
    return (end - current).LengthSquared() > 0.01f;
}

bool StateKnock::Check(AttributeEntity& entity, BattleDatas& datas) const {
    ComKnock* knock = entity.Knock.get();
    if (!knock || !knock->IsKnock) return false;
    if (knock->CurKnockType == eKnockType::Up) {
        // Start 100, total 20: frame 120 gives 0 and still holds, 121 gives 1 and ends the state,
        // and 122 gives 2 and also puts the monster on the ground.
        const int late = datas.FrameCount() - knock->StartFrame - knock->TotalFrame;
        if (late > 1) { // a hit has held it in the air
            datas.MoveTo(entity, {entity.PosCurrent().x, 0, entity.PosCurrent().z});
            knock->IsKnock = false;
            Presentation::UpdateShadow(entity);
        }
        return late <= 0;
    }
    // Running out of time only sets the height. What ends the flight is being within 0.1 units of
    // EndPos; then the next knock starts if KnockCount has any left.
    const Vec3 place = entity.PosCurrent();
    if (datas.FrameCount() - knock->StartFrame > knock->TotalFrame) // it lands, wherever its curve ends
        datas.MoveTo(entity, {place.x, knock->EndPos.y, place.z});
    const bool isMoving = IsVaild(entity.PosCurrent(), knock->EndPos);
    if (isMoving || knock->KnockCount <= 0) {
        knock->IsKnock = isMoving;
        return isMoving;
    }
    KnockOn(entity, *knock);
    return true;
}

// The last start serves as the position to be pushed away from: after a flight from x = 5 to x =
// 9, the next one goes to x = 13. StartPos is passed by reference, so the new end must be worked
// out before SetKnock overwrites it.
void StateKnock::KnockOn(AttributeEntity& entity, ComKnock& knock) {
    InitKnockWithConfig(entity, knock.StartPos, knock.CurKnockType, knock.KnockDist, knock.TotalFrame,
                        knock.Curve);
    --knock.KnockCount;
}

void StateKnock::KnockEnemyWithKnockId(int knockId, AttributeEnemy* enemy, const Vec3& position) {
    if (knockId <= 0 || !enemy) return;
    const auto* row = Config::ConfigMgr::GetKnock().GetItem(knockId);
    if (!row) return;
    float distance = row->distance;
    // A weight equal to the row's already resists. A boss bar with a weightOption other than 0 is
    // still knocked, but half as far: 4 becomes 2.
    if (enemy->weight() >= row->weight) {
        constexpr int kBoss = 3;
        if (enemy->HpBarType() != kBoss || row->weightOption == 0) return;
        distance *= 0.5f;
    }
    ComKnock* knock = enemy->Knock.get();
    if (!knock || knock->IsKnock || !enemy->Knockable()) return;
    if (BattleProxy::Instance().IsMonsterImmuneControl) return;
    // The first flight starts right below, so a knockCount of 3 leaves 2 for KnockOn. The halved
    // distance is stored too and holds for those.
    knock->KnockCount = row->knockCount - 1;
    knock->TotalFrame = UtilBattle::GetFrameByTime(row->totalTime);
    knock->KnockDist = distance;
    knock->CurKnockType = static_cast<eKnockType>(row->type);
    InitKnockWithConfig(*enemy, position, knock->CurKnockType, distance, knock->TotalFrame,
                        UtilBattle::CreateCurveFromConfig(row->motionCurve));
}

// Needs a path for every kind, even those that don't use it. Without one, or for an unknown kind,
// it returns before IsKnock is set.
void StateKnock::InitKnockWithConfig(AttributeEntity& enemy, const Vec3& position, eKnockType knockType,
                                     float distance, int totalTime, const AnimationCurve& curve) {
    ComForward* forward = enemy.Forward.get();
    if (!forward || !forward->AttackPaths) return;
    const auto onGround = [](Vec3 place) { return place.y = 0, place; };
    const Vec3 start = onGround(enemy.PosCurrent());
    Vec3 end;
    switch (knockType) {
    case eKnockType::Back: {
        // The push goes towards the point before the section's end and may pass it: from x = 10
        // with that point at x = 4, a distance of 3 ends at 7 and one of 8 at 2.
        const Vec3 last = forward->AttackPaths->GetPoint(std::max(forward->SectionEnd() - 1, 0));
        end = start - (start - last).Normalized() * distance;
        break;
    }
    case eKnockType::EveryDirection:
    case eKnockType::AttackDirection:
        end = start - (onGround(position) - start).Normalized() * distance;
        break;
    case eKnockType::Forward: {
        // The end lies on the path itself, so the walk's next index is set now, before the flight
        // begins.
        const ComForwardData data = forward->GetForwardData(distance, start);
        end = data.Pos;
        forward->ContinueFrom(data.NextIndex);
        break;
    }
    case eKnockType::Up:
        end = start + Vec3{0, distance, 0};
        break;
    default:
        return; // no such kind
    }
    SetKnock(enemy, start, end, totalTime, curve, BattleModel::Instance().Now);
}

void StateKnock::SetKnock(AttributeEntity& attr, const Vec3& start, const Vec3& end, int totalTime,
                          const AnimationCurve& curve, int now) {
    ComKnock* knock = attr.Knock.get();
    if (!knock) return;
    knock->IsKnock = true;
    knock->StartPos = start;
    knock->EndPos = end;
    knock->StartFrame = now;
    knock->TotalFrame = totalTime;
    knock->Curve = curve;
    Presentation::UpdateShadow(attr);
}

// Both ends shift by the horizontal offset, and the curve's heights stay. The offset has to be
// taken before the entity is moved.
void StateKnock::PutAt(AttributeEntity& entity, const Vec3& place) {
    if (ComKnock* knock = entity.Knock.get(); knock && knock->IsKnock) {
        const Vec3 way = place - entity.PosCurrent();
        knock->StartPos += Vec3{way.x, 0, way.z};
        knock->EndPos += Vec3{way.x, 0, way.z};
    }
    entity.SetPosCurrent(place);
}

} // namespace Orvan
