/*
 * Decides what a bullet does once it has hit or reached the end of its flight: rebound, stop,
 * shake the camera, bounce on to another target or come back as a spinning ball. The single steps
 * check the bullet's kind or settings and do nothing for others. A rebound rewrites the bullet's
 * own curve, which the inherited Execute then flies like the first one. A bounce waits between
 * hits by comparing frame counts, and its list of attacked entities tells the first hit from later
 * ones.
 */
#include "battle/behaviour/actions/FlightActions.h"
#include "battle/behaviour/skills/Directions.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/entities/BulletKinds.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/components/ComTarget.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// The curve of a rebound: lower and flatter by the factor.
AnimationCurve Flatten(const AnimationCurve& curve, float factor) {
    std::vector<Keyframe> keys = curve.Keys();
    for (Keyframe& key : keys) {
        key.value *= factor;
        // The slope never falls below 1: with a factor of 0.5 a tangent of 4 becomes 2, but one of
        // 1.5 becomes 1 and not 0.75.
        key.inTangent = std::max(1.0f, key.inTangent * factor);
        key.outTangent = std::max(1.0f, key.outTangent * factor);
    }
    return AnimationCurve(std::move(keys));
}

void LieStill(AttributeBullet& bullet) {
    Presentation::SetTweening(bullet, false);
    IBattleViews::Get().SetAnimatorsActive(bullet, false);
}

bool IsAroundFirstHit(const AttributeBounceBullet& bullet, const AttributeEntity& entity) {
    const Vec3& first = bullet.firstExplodePos;
    // The first hit is lifted to the entity's own height, so a difference in height doesn't keep
    // it out of range.
    return ComTarget::IsInRange({first.x, entity.PosCurrent().y, first.z}, entity.PosCurrent(),
                                bullet.RangeWidth, bullet.RangeHeight, bullet.RangeType, entity.HitRadius());
}

} // namespace

void ActionBulletReflect::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    auto* bullet = AsKind<AttributeBullet>(&entity);
    ComCurve* curve = entity.Curve.get();
    if (!bullet || !curve || bullet->DisappearWay != eBulletDisappearWay::Reflect) return;
    const float factor = bullet->ReflectFactor;
    // Measured while the curve still describes the flight just over; the lines below overwrite its
    // shape and its start.
    const float length = UtilBattle::GetEllipseC(curve->High(), curve->Distance()) * factor;
    curve->Curve = Flatten(curve->Curve, factor);
    // With both ends at one height the direction lies flat, and the rebound goes on over the
    // ground the way the bullet came.
    curve->StartPos.y = curve->EndPos.y;
    const Vec3 direction = (curve->EndPos - curve->StartPos).Normalized();
    Vec3 end = curve->EndPos + direction * UtilBattle::GetEllipseB(length, curve->High());
    end.y = bullet->ReflectY;
    curve->StartPos = bullet->PosCurrent();
    curve->EndPos = end;
    curve->StartFrame = datas.FrameCount();
    // Needs the new ends in place. The TotalFrame it leaves sets both the lifetime and the timer
    // below.
    curve->CalcTotalTime(curve->Distance(), bullet->MoveSpeed());
    // With a TotalFrame of 20 and a delay of 10 frames the bullet lies still from frame 20 and
    // goes at 30.
    bullet->SetDisappearTime(datas.FrameCount(),
                             curve->TotalFrame + UtilBattle::GetFrameByTime(bullet->ReflectDelay));
    // The bullet may be removed before it lands, so the timer keeps a Ref and tests it.
    BattleModel::Instance().RunFrame(curve->TotalFrame, [landed = Ref<AttributeBullet>(bullet)] {
        if (landed) LieStill(*landed);
    });
}

void ActionShotPlane::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    auto* bullet = AsKind<AttributeBullet>(&entity);
    if (!bullet || bullet->DisappearWay != eBulletDisappearWay::ShotPlane) return;
    const AttributeEntity* target = datas.GetChaseTarget(entity);
    const bool isTargetGone = !target || target->IsDead();
    // With its target dead or missing the bullet stays for ShotPlaneDisappearFC frames; with a
    // living one it goes at once.
    bullet->SetDisappearTime(datas.FrameCount(), isTargetGone ? bullet->ShotPlaneDisappearFC : 0);
    Presentation::SetTweening(*bullet, false);
}

void ActionCameraShake::OnEnter(AttributeEntity& entity, BattleDatas&) const {
    const auto* bullet = AsKind<AttributeBullet>(&entity);
    if (!bullet || !bullet->IsNeedShake) return;
    Presentation::DelayShakeCamera(bullet->CamShakeTime, bullet->CamShakeX, bullet->CamShakeZ,
                                   bullet->CamShakeDelay, bullet->CamShakeCurve);
}

void ActionBounce::OnEnter(AttributeEntity& entity, BattleDatas& datas) const {
    constexpr int kDisappearFrameCount = 60; // unless it jumps on
    auto* bullet = AsKind<AttributeBounceBullet>(&entity);
    if (!bullet) return;
    const int now = datas.FrameCount();
    bullet->lastDamageFrame = now;
    bullet->SetDisappearTime(now, kDisappearFrameCount);
    AttributeEntity* target = datas.GetChaseTarget(entity);
    ComAttack& attack = *bullet->Attack;
    attack.SetBulletAttack(bullet, attack.Attack.get(), attack.SelectDefense.get());
    attack.Clear();
    attack.AddDamageTarget(target);
    if (!datas.IsGuaji) IBattleViews::Get().PlayAudio(bullet->ExplodeAudioId);
    if (target) bullet->AttackedEntities.emplace_back(target);
    // The first target makes the list one long; from the second on the bounce ends here. So the
    // place, the explosion and the list around it belong to the first hit.
    if (bullet->AttackedEntities.size() != 1) return;
    bullet->firstExplodePos = bullet->Place();
    EffectCreation::CreateExplodeEffect(*bullet, bullet->PosCurrent(), attack.SkillId);
    if (!bullet->UseFirstExplodeTargetList) return;
    // The list exists from here on even if nobody stands in range, so an empty one differs from
    // one that was never made.
    auto& around = bullet->FirstExplodeTargetList.emplace();
    datas.Attacks.ForEach([&](AttributeEntity& other) {
        if (IsAroundFirstHit(*bullet, other)) around.emplace_back(&other);
    });
}

void ActionBounce::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    auto* bullet = AsKind<AttributeBounceBullet>(&entity);
    // After a hit at frame 100 with a gap of 6, the search starts at frame 106.
    if (!bullet || datas.FrameCount() - bullet->lastDamageFrame < bullet->bounceFrameGap) return;
    // Replaces the 60 frames given on the hit, so a bullet with nowhere to go doesn't linger.
    if (!bullet->GetNextTarget()) return bullet->SetDisappearTime(datas.FrameCount(), 0);
    entity.ComAI->ClearState(); // one that stands close by is hit without a flight
}

void ActionSpinningBall::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    auto* ball = As<AttributeSpinningBall>(&entity);
    auto* data = entity.GetComp<ComScrapeBulletData>();
    if (!ball || !data) return;
    // The ball moves first, so that width and targets are worked out for its new place.
    SetBulletPos(*ball, datas, *data);
    SetBulletWidth(*ball);
    CheckTargets(*ball, datas);
    if (ball->IsBackward || !ball->Source) return;
    // Measured from where the source stands now, while the circling goes around PosStart.
    if (Vec3::Distance(ball->PosCurrent(), ball->Source->PosCurrent()) < ball->Distance) return;
    ball->IsBackward = ball->IsStayAtFarthest = true;
    // Enemies hit on the way out no longer count as attacked on the way back.
    ball->AttackedEntities.clear();
}

void ActionSpinningBall::SetBulletPos(Bullet& bullet, BattleDatas& datas, ComScrapeBulletData&) const {
    // Relies on Execute having checked the kind of the bullet.
    auto& ball = static_cast<AttributeSpinningBall&>(bullet);
    Vec3 position = ball.PosCurrent();
    // During the stay the distance from the start is kept, but the turn below goes on.
    if (ball.IsStayAtFarthest && ball.SpinningStayFrame > 0) {
        --ball.SpinningStayFrame;
    } else if (const auto* row = ball.Row()) {
        position += ball.MoveDir * row->moveSpeed;
    }
    position = ball.PosStart + TurnOnGround(position - ball.PosStart, ball.Angle);
    datas.MoveTo(ball, position);
    // Taken after the turn: the old direction would lead the next step off the line through the
    // start point. Backward it points at the start, so the same step brings the ball in.
    const Vec3 outward = (position - ball.PosStart).Normalized();
    ball.MoveDir = ball.IsBackward ? -outward : outward;
}

} // namespace Orvan
