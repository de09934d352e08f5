/*
 * Places and turns the views of bullets, missiles, effects, hit bombs and sticky bullets from the
 * entity in ComData. Bullets and sticky bullets fix their start when they are initialised; updates
 * then read flight frames, target or level and write them to the transform. Places on other
 * entities come from the hanging points of PVPRenders, with plain entity positions where a point
 * is missing. The two views with levels share ShowParts, which remembers how the model looked
 * until Remove puts that back.
 */
#include "battle/view/pvp/PVPRenderKinds.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/view/pvp/PVPRenders.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE_AS(PVPRenderBullet, "Orvan.Render.PVPRenderBullet")
ORVAN_DEFINE_AS(PVPRenderMissileBullet, "Orvan.Render.PVPRenderMissileBullet")
ORVAN_DEFINE_AS(PVPRenderEffect, "Orvan.Render.PVPRenderEffect")
ORVAN_DEFINE_AS(PVPRenderLevels, "Orvan.Render.PVPRenderLevels")
ORVAN_DEFINE_AS(PVPRenderHitBomb, "Orvan.Render.PVPRenderHitBomb")
ORVAN_DEFINE_AS(PVPRenderStickyBullet, "Orvan.Render.PVPRenderStickyBullet")

namespace {

// Added to the height of the Top point for buff effects and for hit bombs.
constexpr float TOP_POS_OFFSET = 1;

// False for an entity that is no bullet, so callers need not check its kind first.
bool IsSkillHalfPausing(const PVPEntity& entity) {
    const auto* bullet = AsKind<PVPEntityBullet>(&entity);
    return bullet && PVPHalfPauseMgr::IsSkillHalfPausing(bullet->SouceSkill.get());
}

} // namespace

void PVPRenderBullet::ConfigLoader(ComModelResLoader& loader) {
    PVPRenderBase::ConfigLoader(loader);
    // Set after the base's own setup, so this choice has the last word.
    loader.SetUseFarInitPos(false);
}

void PVPRenderBullet::ResetPoolable(const Value& entity) {
    PVPRenderBase::ResetPoolable(entity);
    // Restarted so that a reused bullet does not go on from where its last flight left the tweens.
    for (TweenAnimation* tween : GetSceneObject().GetComponentsInChildren<TweenAnimation>(true))
        tween->Restart();
    CheckSkillMask();
}

bool PVPRenderBullet::IsShouldAddHalfPause() const {
    return IsSkillHalfPausing(*ComData);
}

void PVPRenderBullet::OnRenderInit(PVPDatas&, PVPRenders& renders) {
    PVPEntityBullet& bullet = Bullet();
    auto* curve = bullet.CheckAndAddComp<ComCurve>();
    const auto* row = Config::ConfigMgr::GetBulletConfig().GetItem(bullet.AttackData().BulletId);
    // Without a row the move way and the total time are left alone, but both ends of the flight
    // are still set below.
    if (row) {
        bullet.InitMoveWay(*row);
        curve->CalcTotalTime(curve->Distance(), bullet.MoveSpeed());
    }
    // Either end may lack a hanging point. The start then falls back to the bullet's own position,
    // the end to the TargetPosition of the entity.
    const Transform* start =
        bullet.Owner ? renders.GetPointTrans(bullet.Owner->ID(), bullet.hangingPoint) : nullptr;
    const Transform* end = renders.GetPointTrans(bullet.AttackData().DefenseId, eHangingPoint::Hit);
    curve->StartPos = start ? start->Position() : bullet.Position();
    curve->EndPos = end ? end->Position() : bullet.BaseData().TargetPosition;
    bullet.mInitPos = curve->StartPos;
}

// Turns frame counts into shares of the way: frame 6 of 24 gives 0.25, and the next one 7 / 24,
// about 0.29. The division must be done in floats, as whole numbers would give 0 until the last
// frame.
void PVPRenderBullet::UpdatePos(PVPDatas&, const PVPRenders& renders) {
    const PVPComBullet& flight = *Bullet().BulletData();
    const auto part = [&](int frames) {
        return static_cast<float>(frames) / static_cast<float>(flight.TotalMoveFrames);
    };
    GetTransform().SetPosition(GetPos(part(flight.CurMoveFrames), part(flight.CurMoveFrames + 1), renders));
}

// EndPos follows the target while it has a Hit point and keeps the last known place afterwards.
// PosNext, one frame ahead, is stored on the way for UpdateRotation, so the position has to be
// updated before the rotation. Without a ComCurve the result is the origin and PosNext stays as it
// was.
Vec3 PVPRenderBullet::GetPos(float percent, float nextPercent, const PVPRenders& renders) const {
    auto* curve = ComData->GetComp<ComCurve>();
    if (!curve) return {};
    const Transform* target = renders.GetPointTrans(Bullet().AttackData().DefenseId, eHangingPoint::Hit);
    if (target) curve->EndPos = target->Position();
    // The curve only adds height to the straight line: halfway from x 0 to x 10, with a curve
    // value of 2, the bullet is at x 5 and 2 above the line.
    const auto at = [curve](float part) {
        return Vec3::Lerp(curve->StartPos, curve->EndPos, part) + Vec3::Up * curve->Curve.Evaluate(part);
    };
    Bullet().PosNext = at(nextPercent);
    const Vec3 pos = at(percent);
    // A share of 0 / 0 is NaN; a NaN position must not reach the transform.
    return UtilBattle::IsNaN(pos) ? Vec3() : pos;
}

// Looking at the next frame's point tilts the bullet along its arc instead of straight at the
// target.
void PVPRenderBullet::UpdateRotation(PVPDatas&, const PVPRenders&) {
    ForceLookAt(Bullet().PosNext);
}

void PVPRenderMissileBullet::ResetPoolable(const Value& entity) {
    PVPRenderBase::ResetPoolable(entity);
    CheckSkillMask();
}

bool PVPRenderMissileBullet::IsShouldAddHalfPause() const {
    return IsSkillHalfPausing(*ComData);
}

// With IsSpecialLookAt the missile is raised by the height of the target's Hit point above the
// target's position: Hit at y 1.7 and target at y 0.5 add 1.2. If the target has no such point,
// GetPoint falls back to the entity's position.
void PVPRenderMissileBullet::UpdatePos(PVPDatas& datas, const PVPRenders& renders) {
    Vec3 pos = ComData->Position();
    const auto* missile = As<PVPEntityMissileBullet>(ComData.get());
    if (missile && missile->IsSpecialLookAt) {
        const PVPEntity* target = datas.Get(missile->AttackData().DefenseId);
        // Without its target the missile stays where the transform was last put.
        if (!target) return;
        pos.y += renders.GetPoint(target->ID(), eHangingPoint::Hit).y - target->Position().y;
    }
    GetTransform().SetLocalPosition(pos);
}

void PVPRenderMissileBullet::UpdateRotation(PVPDatas& datas, const PVPRenders& renders) {
    const auto* missile = As<PVPEntityMissileBullet>(ComData.get());
    if (!missile) return PVPRenderBase::UpdateRotation(datas, renders);
    PVPComBullet& flight = *missile->BulletData();
    if (flight.CurDelayFrames < flight.DelayFrames) {
        Vec3 direction = missile->InitDir;
        const PVPEntity* target = datas.Get(missile->AttackData().DefenseId);
        if (target && flight.CurDelayFrames < MissileRotationFrames) {
            const float part = static_cast<float>(flight.CurDelayFrames) / MissileRotationFrames;
            const Vec3 towards = renders.GetPoint(target->ID(), eHangingPoint::Hit) - missile->Position();
            direction = Vec3::Lerp(towards, direction, 1 - part);
        }
        // LookAt takes a point, so the direction is added to the current place.
        GetTransform().LookAt(GetTransform().Position() + direction);
    } else if (!std::exchange(flight.IsLooked, true)) {
        GetTransform().LookAt(missile->BaseData().TargetPosition); // the model may come later
    }
}

void PVPRenderEffect::InitView() {
    PVPRenderBase::InitView();
    mES = AddRenderComp<RenderCompEffectSpeed>();
}

void PVPRenderEffect::ResetPoolable(const Value& entity) {
    PVPRenderBase::ResetPoolable(entity);
    // A reused effect may still have the speed of an earlier use, so it takes the battle's current
    // one.
    SetEffectParticleSpeed(static_cast<float>(BattleModel::GetBattleSpeed()));
    CheckSkillMask();
}

void PVPRenderEffect::SetEffectParticleSpeed(float speed) {
    // Before InitView has made mES the call has no effect, and ResetPoolable sets the speed anew.
    if (mES) mES->SetSpeed(speed);
}

bool PVPRenderEffect::IsShouldAddHalfPause() const {
    const auto* effect = As<PVPEntityEffect>(ComData.get());
    return effect && PVPHalfPauseMgr::IsSkillHalfPausing(effect->AttackFxSorceSkill.get());
}

void PVPRenderEffect::OnUpdate(PVPDatas& datas, const PVPRenders& renders) {
    PVPRenderBase::OnUpdate(datas, renders);
    // After the base's update, so that the entity decides last whether the object is active.
    GetSceneObject().SetActive(ComData->GetVisible());
}

// An effect with a chase target sticks to that target's point, or to its position if the point is
// missing. Any other effect is placed by the base.
void PVPRenderEffect::UpdatePos(PVPDatas& datas, const PVPRenders& renders) {
    const auto* effect = As<PVPEntityEffect>(ComData.get());
    const PVPEntity* target = effect ? effect->ChaseTarget.get() : nullptr;
    if (!target) return PVPRenderBase::UpdatePos(datas, renders);
    Vec3 pos = renders.GetPointForEffect(target, target->ID(), effect->ChaseTargetPoint);
    // Only buff effects at the Top point are raised and get their own offset: a point at y 2 with
    // an offset of y 0.5 gives 2 + 1 + 0.5 = 3.5.
    if (effect->ChaseTargetPoint == eHangingPoint::Top && effect->IsBuffEffect)
        pos += Vec3::Up * TOP_POS_OFFSET + effect->HangingPointOffsetPos;
    GetTransform().SetPosition(pos);
}

void PVPRenderEffect::UpdateRotation(PVPDatas&, const PVPRenders& renders) {
    if (!View) return;
    Transform& place = GetTransform();
    const bool isAttack = ComData->Side() == eBattleSide::Attack;
    const auto* effect = As<PVPEntityEffect>(ComData.get());
    switch (ComData->RatateOption) {
    case eEffectRotateOption::Flip:
        // A scale of -1 in x mirrors the effect for the side that does not attack.
        return place.SetLocalScale({isAttack ? 1.0f : -1.0f, 1, 1});
    case eEffectRotateOption::FollowHangPoint:
        // Without a chase target the last rotation stays.
        if (effect && effect->ChaseTarget)
            place.SetEuler(renders.GetPointEuler(effect->ChaseTarget->ID(), effect->ChaseTargetPoint));
        return;
    case eEffectRotateOption::ZeroAngle:
        return place.SetLocalEuler({});
    default:
        // The side goes before the target: 180 degrees for the attackers, 0 for the others. Only
        // without this flag does the effect look at TargetPosition.
        if (ComData->UseDirectionBySide) return place.SetLocalEuler({0, isAttack ? 180.0f : 0.0f, 0});
        UtilBattle::LookAtOnlyRotateYAxi(&place, ComData->BaseData().TargetPosition);
    }
}

// The first call notes the state of each child before changing it. Later calls must pass the same
// parent until Remove, or children would be switched that have no note to be restored from.
void PVPRenderLevels::ShowParts(const Transform& parent, const std::function<bool(int)>& isShown) {
    const bool isFirst = mOwnLook.empty();
    for (int i = 0; i < parent.ChildCount(); ++i) {
        const Transform* part = parent.Child(i);
        if (!part) continue;
        SceneObject& object = part->GetSceneObject();
        // Noted before SetActive; afterwards ActiveSelf would tell this view's choice and not the
        // model's own look.
        if (isFirst) mOwnLook.emplace_back(&object, object.ActiveSelf());
        object.SetActive(isShown(i));
    }
}

// The look is restored before the base's Remove, after which another view may get the model.
// Emptying the list also makes the next ShowParts take new notes.
void PVPRenderLevels::Remove() {
    for (const auto& [part, isActive] : std::exchange(mOwnLook, {}))
        if (part) part->SetActive(isActive);
    PVPRenderBase::Remove();
}

void PVPRenderHitBomb::OnUpdate(PVPDatas& datas, const PVPRenders& renders) {
    PVPRenderBase::OnUpdate(datas, renders);
    if (!View) return;
    // The cast is unchecked: AddObject picks this view by the HitBomb category, and the entity has
    // to be of that type.
    const int level = static_cast<PVPEntityHitBomb&>(*ComData).GetCurLevel();
    // One child at a time: level 2 shows child 2 alone, and a level without a child shows none.
    ShowParts(View->GetTransform(), [level](int i) { return i == level; });
}

// Bombs on one carrier stand side by side, each moved in x by what ComHitBomb answers for it, or
// by 0 without that component. If the carrier has no Top point, the bomb's own position is the
// base, since the bomb is passed as owner.
void PVPRenderHitBomb::UpdatePos(PVPDatas& datas, const PVPRenders& renders) {
    const auto& bomb = static_cast<const PVPEntityHitBomb&>(*ComData);
    const PVPEntity* carrier = bomb.ChaseTarget.get();
    if (!carrier) return PVPRenderBase::UpdatePos(datas, renders);
    const auto* bombs = carrier->GetComp<ComHitBomb>();
    const Vec3 beside{bombs ? bombs->GetPosOffSet(bomb) : 0, TOP_POS_OFFSET, 0};
    GetTransform().SetPosition(renders.GetPointForEffect(&bomb, carrier->ID(), eHangingPoint::Top) + beside);
}

void PVPRenderStickyBullet::OnRenderInit(PVPDatas& datas, PVPRenders&) {
    const PVPEntity* host = datas.GetRole(ComData->AttackData().DefenseId);
    // A host that is not found leaves the origin as the start.
    ComData->mInitPos = host ? host->Position() : Vec3();
}

void PVPRenderStickyBullet::OnUpdate(PVPDatas& datas, const PVPRenders& renders) {
    PVPRenderBase::OnUpdate(datas, renders);
    const Transform* parts = View ? GetTransform().Child(0) : nullptr;
    // The parts may sit one level deeper; if the first child has a child of its own, that one is
    // taken as their parent.
    if (parts && parts->Child(0)) parts = parts->Child(0);
    if (!parts) return;
    const int level = static_cast<PVPEntityStickyBullet&>(*ComData).GetCurAddDamageLevel();
    // Parts add up here: level 0 shows part 0, level 2 shows parts 0, 1 and 2.
    ShowParts(*parts, [level](int i) { return level >= i; });
}

} // namespace Orvan
