/*
 * Works out where a flying entity is on the next tick and moves it there. The base action asks
 * GetPos for the place and passes it to MoveTo; the kinds differ only in GetPos. For bullets it
 * mostly fills PosNext too, a point that goes with the new place. A missile runs through three
 * phases kept on the bullet itself: level flight, half a circle upward, then homing.
 */
#include "battle/behaviour/actions/FlightActions.h"

#include "battle/pve/BattleDatas.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/components/ComMotion.h"

namespace Orvan {

namespace {

Vec3 AlongGround(const Vec3& direction) {
    return Vec3{direction.x, 0, direction.z}.Normalized();
}

Vec3 Ahead(AttributeMissileBullet& missile) {
    // Aims at where the target was at the start; its later moves count only in the homing phase.
    const Vec3 forward = missile.MoveDir = AlongGround(missile.TargetStartPos - missile.PosCurrent());
    const Vec3 position = missile.PosCurrent() + forward * missile.MoveSpeed();
    missile.PosNext = position + forward;
    // With a ForwardTime of 10 the tenth tick is the last level one. The centre is set straight
    // above the new place, so the circle begins at its lowest point without a jump.
    if (++missile.mCurForwardTime >= missile.ForwardTime) {
        missile.mState = eMissilePhase::MoveOnCircle;
        missile.OriginPos = position + Vec3::Up * missile.Radius;
    }
    return position;
}

// From the lowest point of the circle forward and over its top.
Vec3 OnCircle(AttributeMissileBullet& missile) {
    missile.distance += missile.MoveSpeed();
    const Vec3 forward = AlongGround(missile.TargetStartPos - missile.OriginPos);
    // The half makes the missile cover only half its speed along the circle: a distance of 2 on a
    // radius of 2 gives an angle of 0.5 and an arc of 1.
    const float angle = missile.distance * 0.5f / missile.Radius;
    const Vec3 offset = (forward * std::sin(angle) - Vec3::Up * std::cos(angle)) * missile.Radius;
    const Vec3 position = missile.OriginPos + offset;
    // Until the top this points against the flight, for instance straight down a quarter of the
    // way round, where the missile climbs. That is why PosNext subtracts it.
    missile.MoveDir = Vec3::Cross(Vec3::Cross(Vec3::Up, offset), offset.Normalized());
    missile.PosNext = position - missile.MoveDir;
    if (angle >= Pi) missile.mState = eMissilePhase::ChaseTarget;
    return position;
}

Vec3 Homing(AttributeMissileBullet& missile) {
    const Vec3 toTarget = (missile.PosDst() - missile.PosCurrent()).Normalized();
    // The weight grows by lerpSpeed each tick, so the turn is soft at first and ever sharper; at 1
    // the missile heads straight for its destination.
    missile.MoveDir = Vec3::Slerp(missile.MoveDir.Normalized(), toTarget, missile.lerpProgress).Normalized();
    missile.lerpProgress += missile.lerpSpeed;
    // A fast one would fly to and fro through its target.
    const float step = std::min(missile.MoveSpeed(), Vec3::Distance(missile.PosCurrent(), missile.PosDst()));
    const Vec3 position = missile.PosCurrent() + missile.MoveDir * step;
    missile.PosNext = position + missile.MoveDir;
    return position;
}

} // namespace

void ActionChaseBase::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    entity.SetAnimation(eAnimationState::Move);
}

void ActionChaseBase::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    // GetPos may also advance counters and the missile's phase, so it must be called just once a
    // tick.
    datas.MoveTo(entity, GetPos(entity, datas));
}

Vec3 ActionChaseLiner::GetPos(AttributeEntity& entity, BattleDatas& datas) const {
    auto* bullet = AsKind<AttributeBullet>(&entity);
    const AttributeEntity* target = bullet ? datas.GetChaseTarget(entity) : nullptr;
    // When the target is gone the last destination stays, and the bullet flies on to where it was
    // last seen.
    if (target) entity.SetPosDst(target->PosCurrent());
    const float speed = entity.MoveSpeed();
    const Vec3 position = Vec3::MoveTowards(entity.PosCurrent(), entity.PosDst(), speed);
    // The place of the next tick, provided the target stands still.
    if (bullet) bullet->PosNext = Vec3::MoveTowards(position, entity.PosDst(), speed);
    return position;
}

Vec3 ActionChaseCurve::GetPos(AttributeEntity& entity, BattleDatas& datas) const {
    const ComCurve* curve = entity.Curve.get();
    if (!curve) return {};
    auto* bullet = AsKind<AttributeBullet>(&entity);
    const int now = datas.FrameCount();
    if (bullet && curve->TotalFrame != 0) bullet->PosNext = curve->PositionAt(now + 1);
    // Read from the frame count and not added up, so no error gathers along the way.
    return curve->PositionAt(now);
}

Vec3 ActionChasePoint::GetPos(AttributeEntity& entity, BattleDatas& datas) const {
    const AttributeEntity* target = datas.GetChaseTarget(entity);
    const auto* effect = AsKind<AttributeEffect>(&entity);
    if (!target || !effect) return {};
    const Vec3 point = Presentation::GetPoint(target, effect->ChaseTargetPoint);
    const Vec3& place = entity.PosCurrent();
    // It has lain at the target's feet until that had a model: the way up doesn't turn it.
    if (place == target->PosCurrent() && place == entity.PosDst()) entity.SetPosDst(point);
    return point;
}

Vec3 ActionChaseLikeMissile::GetPos(AttributeEntity& entity, BattleDatas&) const {
    auto* missile = As<AttributeMissileBullet>(&entity);
    if (!missile) return entity.PosCurrent();
    switch (missile->mState) {
    case eMissilePhase::MoveForward:
        return Ahead(*missile);
    case eMissilePhase::MoveOnCircle:
        return OnCircle(*missile);
    default:
        return Homing(*missile);
    }
}

} // namespace Orvan
