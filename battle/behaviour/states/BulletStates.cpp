#include "battle/behaviour/states/BulletStates.h"

#include "battle/pve/BattleDatas.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/shared/Const.h"

namespace Orvan {

namespace {

// One that was aimed at its own place, or has no speed, hits there, and that's all. Spinning balls have a
// speed of their own.
bool IsGoingNowhere(const AttributeScraperByDirectionBullet& bullet) {
    return bullet.MoveDir == Vec3::Zero || (bullet.MoveSpeed() <= 0 && !As<AttributeSpinningBall>(&bullet));
}

bool IsOnField(const Vec3& position) {
    const float furthest = std::max(std::abs(position.y), std::abs(position.z)); // one may fly straight down
    return std::abs(position.x) <= Const::MAP_WIDTH && furthest <= Const::MAP_HEIGHT;
}

// Turned at the field's edge, a boomerang may miss the place it comes back to. Spinning balls never do.
bool IsLost(const AttributeBoomerang& bullet) {
    if (As<AttributeSpinningBall>(&bullet)) return false;
    const Vec3 way = bullet.PosStart - bullet.PosCurrent();
    return bullet.IsBackward && !IsOnField(bullet.PosCurrent()) && Vec3::Dot(way, bullet.MoveDir) <= 0;
}

// At its source, or where it began if the source has moved since.
bool IsBack(const AttributeBoomerang& bullet) {
    if (!bullet.IsBackward) return false;
    return Vec3::Distance(bullet.PosCurrent(), bullet.Source->PosCurrent()) <= 1 ||
           Vec3::Distance(bullet.PosCurrent(), bullet.PosStart) <= std::max(bullet.MoveSpeed(), 1.0f);
}

} // namespace

bool StateChaseLikeMissile::Check(AttributeEntity& entity, BattleDatas& datas) const {
    auto* missile = As<AttributeMissileBullet>(&entity);
    if (!missile || !entity.IsChase()) return false;
    if (const AttributeEntity* target = datas.GetChaseTarget(entity)) missile->FlyTo(*target);
    const bool isOnItsWay =
        missile->mState != eMissilePhase::ChaseTarget || IsVaild(entity.PosCurrent(), entity.PosDst());
    if (isOnItsWay && entity.MoveSpeed() > 0) return true; // without a speed it's there at once, as any shot
    Clear(entity);
    return false;
}

bool StateChasePoint::Check(AttributeEntity& entity, BattleDatas& datas) const {
    const AttributeEntity* target = datas.GetChaseTarget(entity);
    if (!target) return false;
    const auto isAwayFrom = [&entity](const Vec3& place) {
        return (entity.PosCurrent() - place).LengthSquared() > 0.03f;
    };
    if (isAwayFrom(target->PosCurrent())) return true;
    // The target's model may have come later, which hangs it elsewhere. Ground areas stay: they hit.
    const auto* effect = AsKind<AttributeEffect>(&entity);
    return effect && effect->Category == eEntityCategory::Effect &&
           isAwayFrom(Presentation::GetPoint(target, effect->ChaseTargetPoint));
}

bool StateUnexploded::Check(AttributeEntity& entity, BattleDatas&) const {
    const auto* bullet = AsKind<AttributeBullet>(&entity);
    return bullet && !bullet->IsExploded;
}

bool StateReflect::Check(AttributeEntity& entity, BattleDatas&) const {
    const auto* bullet = AsKind<AttributeBullet>(&entity);
    return bullet && bullet->IsExploded;
}

bool StateScrapeByDirection::Check(AttributeEntity& entity, BattleDatas&) const {
    const auto* bullet = AsKind<AttributeScraperByDirectionBullet>(&entity);
    if (bullet && IsGoingNowhere(*bullet)) {
        entity.ClearDisappearTime();
        return true;
    }
    if (IsOnField(entity.PosCurrent())) return true;
    entity.ClearDisappearTime();
    return false;
}

bool StateComingBack::Check(AttributeEntity& entity, BattleDatas&) const {
    const auto* bullet = AsKind<AttributeBoomerang>(&entity);
    if (bullet && (!bullet->Source || IsGoingNowhere(*bullet) || IsBack(*bullet) || IsLost(*bullet)))
        entity.ClearDisappearTime();
    return true;
}

} // namespace Orvan
