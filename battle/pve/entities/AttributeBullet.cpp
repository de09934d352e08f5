/*
 * Prepares a shot, starts its flight and settles what happens when it leaves the field. The values
 * of its row come first, and a render config may then replace some of them. FlyTo sets the
 * destination and InitMoveWay loads the curve; Init needs both, because it fits the curve to the
 * distance. Moving and exploding are left to the AI.
 */
#include "battle/pve/entities/AttributeBullet.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/PVESkill.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/components/ComTarget.h"
#include "battle/types/Effect.h"
#include "data/ConfigMgr.h"
#include "data/ConfigSkillBulletCurve.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(AttributeBullet)

namespace {

// Curves are drawn for a flight of 5 units.
AnimationCurve FitCurve(const AnimationCurve& curve, float distance) {
    std::vector<Keyframe> keys = curve.Keys();
    // Without at least three keys there is no inner key to scale, and a distance of zero can't be
    // divided by.
    if (distance <= 0 || keys.size() < 3) return curve;
    const float factor = 5 / distance;
    // The first and last keys stay as they are, so the curve keeps its ends. At distance 10 the
    // factor is 0.5: an inner value of 2 becomes 1, while an incoming tangent of 1.5 would be 0.75
    // and is held at 1.
    for (std::size_t i = 1; i + 1 < keys.size(); ++i) {
        keys[i].value *= factor;
        keys[i].inTangent = std::max(1.0f, keys[i].inTangent * factor);
        keys[i].outTangent *= factor;
    }
    return AnimationCurve(std::move(keys));
}

} // namespace

void AttributeBullet::InitAttri(int configId) {
    AddKept(Target);
    AttributeEntity::InitAttri(configId);
    Category = eEntityCategory::Bullet;
    AddKept(Attack);
}

const Config::ConfigItemCfgBullet* AttributeBullet::Row() const {
    // Only a row that was found is remembered; a missing one is looked up again on each call.
    if (!mRow) mRow = Config::ConfigMgr::GetBulletConfig().GetItem(ConfigId());
    return mRow;
}

void AttributeBullet::LoadConfig() {
    const auto* row = Row();
    if (!row) return;
    DamageRatio = row->firstHurtRate;
    ViewAssetPath = UtilBattle::GetBulletPath(ConfigId());
    ExplodeAudioId = row->explode;
    HangPoint = row->point;
    SetMoveSpeed(row->moveSpeed);
    SetDelayFrame(UtilBattle::GetFrameByTime(row->delayTime));
}

void AttributeBullet::InitByRenderConfig(const BulletRenderConfig& renderConfig) {
    ViewAssetPath = UtilBattle::GetBulletPathByResId(renderConfig.Res);
    SetDelayFrame(UtilBattle::GetFrameByTime(renderConfig.DelayTime));
    HangPoint = renderConfig.Point;
    // Points into the render config, which therefore has to outlive the bullet's use of it.
    ExplodeFxList = &renderConfig.ExplodeFxList;
    SetMoveSpeed(renderConfig.MoveSpeed);
}

void AttributeBullet::InitAI(eEntityState explodeWay) {
    // Hands over the move way, so SetMoveWay has to be called before this.
    SetAI<AIBullet>()->Init(moveWay, explodeWay);
}

void AttributeBullet::InitMoveWay(const Config::ConfigItemCfgBullet& item) {
    if (moveWay != eBulletMoveWay::Curve) return;
    // A second call reuses the component and replaces only its curve.
    ComCurve& curve = Curve ? *Curve : AddKept(Curve);
    const ConfigSkillRenderItem* look = SourceSkill ? SourceSkill->GetRenderConfig() : nullptr;
    if (!look) {
        curve.Curve = UtilBattle::CreateCurveFromConfig(item.motionCurve);
        return;
    }
    // A skill with a look takes its curve from the curve table by the look's id, and the row's
    // motion curve is then not used.
    const auto* curves = ConfigSkillBulletCurve::Config();
    const BulletCurvePtr record = curves ? curves->GetItem(look->Id) : nullptr;
    curve.Curve = UtilBattle::CreateCurveFromRenderConfig(record ? &record->Curve : nullptr);
}

void AttributeBullet::FlyTo(const Vec3& place) {
    SetPosDst(place);
    // Clears what an earlier flight to an entity left, or Place would be shifted.
    mAside = {};
}

void AttributeBullet::FlyTo(const AttributeEntity& target) {
    SetPosDst(Presentation::GetPoint(&target, eHangingPoint::Hit));
    // A hit point at (3, 1, 0) on a target at (2, 0, 0) gives an offset of (1, 0, 0). On arrival
    // Place takes it off again and gives (2, 1, 0); the height is kept.
    const Vec3 way = PosDst() - target.PosCurrent();
    mAside = {way.x, 0, way.z};
}

void AttributeBullet::SetSpeedFactor(float factor, int /*now*/) {
    SetMoveSpeed(GetBasicData(eAttribute::MoveSpeed, 0) * factor);
}

bool AttributeBullet::IsValid(BattleDatas& datas) {
    if (!Row()) return false; // it would fly nowhere, and never end
    if (!mIsCheckTargetDeadWhenAdd || !SourceSkill || !SourceSkill->IsTowerNormalSkill) return true;
    const AttributeEntity* target = datas.GetChaseTarget(*this);
    // Having no target doesn't stop the shot; only one that is dead or deleted does.
    return !target || (!target->IsDead() && !target->IsDelete);
}

void AttributeBullet::OnAddDelete() {
    if (!SourceSkill) return;
    // Taken off first, so that the skill is asked about its total damage without this bullet.
    SourceSkill->RemoveBullect(*this);
    if (SourceSkill->IsShowTotalDamageNow() && Source && Source->NeedShowTotalDamage()) {
        IBattleViews::Get().ShowSkillSum(*Source, SourceSkill->SkillConfigId,
                                         SourceSkill->PauseOnTotalDamage);
    }
}

void AttributeBullet::Init(BattleDatas& datas) {
    // Must come before the curve is set up, which starts at the current position unless Point is
    // given.
    ResetPosAtAttackerPos();
    PosNext = PosDst();
    ComCurve* curve = moveWay == eBulletMoveWay::Curve ? GetComp<ComCurve>() : nullptr;
    if (!curve) return;
    curve->StartPos = Point.value_or(PosCurrent());
    curve->EndPos = PosDst();
    const float distance = curve->Distance();
    // Replaces the loaded curve by the fitted one, so Init should run once for each curve loaded.
    curve->Curve = FitCurve(curve->Curve, distance);
    curve->CalcTotalTime(distance, MoveSpeed());
    curve->StartFrame = datas.FrameCount();
}

void AttributeBullet::ResetPosAtAttackerPos() {
    if (Creator) SetPosCurrent(Presentation::GetPoint(Creator.get(), HangPoint));
}

void AttributeBullet::HitLater(int frames, std::function<void()> hit) {
    BattleModel& clock = BattleModel::Instance();
    // Keeps the latest need: hits after 20 and 5 frames, ordered at frame 100, give 120 in either
    // order.
    NeededUntil = std::max(NeededUntil, clock.Now + frames);
    clock.RunFrame(frames, std::move(hit));
}

int AttributeBullet::CalculateTargetDamage(int curDamage, AttributeEntity&) {
    // The fraction is dropped: a ratio of 0.5 makes 7 of 15.
    return TruncToInt(DamageRatio * static_cast<float>(curDamage));
}

} // namespace Orvan
