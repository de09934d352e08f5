/*
 * Sets up the bullets of the PVP battle and moves their state on by one logic update at a time.
 * SetData must come first: the base version registers the components, then each kind calls SetKind
 * again to put its own category, range and AI over the base choice. CalMoveFrame starts the flight
 * counters, RealLogicUpdate advances them, and the sticky bullet reads them back to scale its
 * explosion. The sticky bullet and the hit bomb also follow an entity and react when it dies or
 * leaves.
 */
#include "battle/pvp/entities/PVPEntityBullet.h"

#include "battle/pvp/PVPDatas.h"
#include "battle/pvp/ai/PVPAI.h"
#include "battle/pvp/damage/PVPActionDamage.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/ComHitBomb.h"
#include "battle/pvp/skills/PVPSkillBase.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/components/ComRender.h"
#include "data/ConfigMgr.h"
#include "data/ConfigSkillBulletCurve.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PVPEntityBullet)
ORVAN_DEFINE(PVPEntityBulletHeal)
ORVAN_DEFINE(PVPEntityBulletThrough)
ORVAN_DEFINE(PVPEntityBulletBounce)
ORVAN_DEFINE(PVPEntityScrapeBullet)
ORVAN_DEFINE(PVPEntityMissileBullet)
ORVAN_DEFINE(PVPEntityStickyBullet)
ORVAN_DEFINE(PVPEntityHitBomb)

void PVPEntityBullet::SetData(PVPEntity& owner, int point) {
    // Passing bulletType back in keeps the range that the bullet already has, Single by default.
    SetKind(eEntityCategory::Bullet, bulletType, PVPAIMgr::BulletAI);
    AddKept(mPVPComBaseData);
    AddKept(mComBasicData).SetData(eAttribute::Scale, 1);
    AddKept(mBulletData);
    AddKept(mTargetData);
    AddComp<ComShakeCamera>();
    // Both start as the same entity, but they are separate fields: interval damage takes its
    // attack value from Source. The side is copied here, so set it again if the bullet should
    // change sides.
    Owner = Source = &owner;
    BaseData().Side = owner.Side();
    hangingPoint = point;
}

void PVPEntityBullet::Init(PVPDatas&) {
    // Looks the row up by ConfigId, which must be set by now. The shake component is used without
    // a null check, so SetData has to run before this. Without a row the shake id stays as it was.
    const auto* row = Config::ConfigMgr::GetBulletConfig().GetItem(ConfigId);
    if (row) GetComp<ComShakeCamera>()->CameraShakeID = row->cameraShakeID;
}

// Runs twice for the derived kinds, and the last call wins. The AI is kept by address, so pass one
// that outlives the bullet, as the PVPAIMgr ones do, and not a temporary.
void PVPEntityBullet::SetKind(eEntityCategory category, BulletRangeType type, const PVPAI& ai) {
    Category = category;
    bulletType = type;
    CheckAndAddComp<PVPComAI>()->AI = &ai;
}

void PVPEntityBullet::SetUpInitPosition(const PVPEntity& attack, const PVPEntity*,
                                        const Config::ConfigItemCfgBullet&, PVPDatas& datas) {
    PlaceAt(attack.Position(), datas);
}

float PVPEntityBullet::GetDamageRatio(const Config::ConfigItemCfgBullet& config) const {
    return config.firstHurtRate;
}

// Zeroes both counters, so a bullet can be sent on another leg. The delay is given in frames,
// while the travel time comes from the distance through GetFrame.
void PVPEntityBullet::CalMoveFrame(float distance, int delayMoveFrames) {
    PVPComBullet& flight = *BulletData();
    flight.CurDelayFrames = flight.CurMoveFrames = 0;
    flight.DelayFrames = delayMoveFrames;
    flight.TotalMoveFrames = GetFrame(distance);
    flight.IsLooked = false;
}

void PVPEntityBullet::PlaceAt(const Vec3& pos, PVPDatas& datas) {
    InitPos(pos);
    SetPos(pos, datas);
}

void PVPEntityBullet::AimAt(const Vec3& pos) {
    BaseData().TargetPosition = BaseData().NextTargetPos = pos;
}

// Picks the source of the arc: a bullet without a skill uses the curve in its own row, one with a
// skill looks it up by the skill's renderId. If that lookup finds nothing, null goes to
// CreateCurveFromRenderConfig.
void PVPEntityBullet::InitMoveWay(const Config::ConfigItemCfgBullet& item) {
    ComCurve* arc = moveWay == eBulletMoveWay::Curve ? GetComp<ComCurve>() : nullptr;
    if (!arc) return;
    if (!SouceSkill) {
        arc->Curve = UtilBattle::CreateCurveFromConfig(item.motionCurve);
        return;
    }
    const auto* table = ConfigSkillBulletCurve::Config();
    const BulletCurvePtr curve = table ? table->GetItem(SouceSkill->Config().renderId) : nullptr;
    arc->Curve = UtilBattle::CreateCurveFromRenderConfig(curve ? &curve->Curve : nullptr);
}

void PVPEntityBullet::ResetTarget(const Vec3& startPoint, const Vec3& endPoint) {
    ComCurve* arc = GetComp<ComCurve>();
    if (!arc) return;
    // Both ends must be in place before the time is worked out from the arc's distance. Only the
    // arc changes here; the flight counters stay as they are until CalMoveFrame.
    arc->StartPos = startPoint;
    arc->EndPos = endPoint;
    arc->CalcTotalTime(arc->Distance(), MoveSpeed());
}

void PVPEntityBullet::RealLogicUpdate(PVPDatas& datas) {
    PVPEntity::RealLogicUpdate(datas);
    if (!IsNowChanged) return;
    PVPComBullet& flight = *BulletData();
    // The conditional picks the counter itself, so one of the two goes up, not both. Waiting
    // frames are therefore not part of CurMoveFrames.
    ++(flight.IsWaitTimeNow() ? flight.CurDelayFrames : flight.CurMoveFrames);
}

void PVPEntityBulletHeal::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    SetKind(eEntityCategory::Bullet, bulletType, PVPAIMgr::BulletHealAI);
}

void PVPEntityBulletThrough::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    // Single replaces any earlier range, so IsAOE() is false for this kind, however many it hits
    // on its way.
    SetKind(eEntityCategory::Bullet, BulletRangeType::Single, PVPAIMgr::BulletThroughAI);
}

void PVPEntityBulletBounce::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    SetKind(eEntityCategory::Bullet, bulletType, PVPAIMgr::BulletBounceAI);
}

void PVPEntityScrapeBullet::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    SetKind(eEntityCategory::BulletUseRenderBase, BulletRangeType::Single, PVPAIMgr::BulletScrapeAI);
    AddComp<PVPComScrape>();
}

void PVPEntityMissileBullet::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    SetKind(eEntityCategory::BulletUseRenderBase, BulletRangeType::Single, PVPAIMgr::BulletChaseTargetAI);
}

void PVPEntityMissileBullet::SetUpInitPosition(const PVPEntity& attack, const PVPEntity* defense,
                                               const Config::ConfigItemCfgBullet& bulletConfig,
                                               PVPDatas& datas) {
    const auto height = static_cast<float>(bulletConfig.yOffSet);
    // The start depends on the target, not on where the attacker stands. With yOffSet 8 and a
    // target at (10, 0, 5), an attacker of the Defense side starts it at (16, 8, 5), any other at
    // (4, 8, 5). Without a target the height is left out and just the sideways shift from the
    // origin remains.
    Vec3 pos = defense ? defense->Position() + Vec3::Up * height : Vec3::Zero;
    pos.x += attack.Side() == eBattleSide::Defense ? height * 0.75f : -height * 0.75f;
    PlaceAt(pos, datas);
}

void PVPEntityStickyBullet::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    SetKind(eEntityCategory::StickyBullet, BulletRangeType::AOE, PVPAIMgr::BulletStickyAI);
}

int PVPEntityStickyBullet::GetCurAddDamageLevel() const {
    const auto* host = GetComp<PVPComDamageHost>();
    // The check on the interval also keeps the division below from dividing by zero.
    if (!host || host->ExplodeAddDamageInterval <= 0) return 0;
    // Whole intervals flown, up to the maximum. With an interval of 30 and a maximum of 3, frame
    // 65 gives level 2, and frame 200 gives 6, cut to 3.
    return std::min(BulletData()->CurMoveFrames / host->ExplodeAddDamageInterval,
                    host->MaxExplodeAddDamageCount);
}

float PVPEntityStickyBullet::GetDamageRatio(const Config::ConfigItemCfgBullet& config) const {
    const auto* host = GetComp<PVPComDamageHost>();
    // The bonus is added to the base rate, not multiplied with it: a rate of 1.0, a percent of 0.2
    // and level 2 give 1.4.
    const float bonus = host ? host->ExplodeDamagePercent * static_cast<float>(GetCurAddDamageLevel()) : 0;
    return PVPEntityBullet::GetDamageRatio(config) + bonus;
}

void PVPEntityStickyBullet::RealLogicUpdate(PVPDatas& datas) {
    PVPEntityBullet::RealLogicUpdate(datas);
    PVPEntity* defense = datas.GetRole(AttackData().DefenseId);
    if (!defense) return BaseData().SetDisappear(Now()); // it has left without dying, as clones do
    if (defense->IsDead() || defense->IsDeleteFun()) {
        // This just raises a flag. The position is no longer updated, so the bullet stays where
        // the target was last followed.
        BulletData()->DoExplodeNow = true;
    } else {
        BaseData().SetPos(defense->Position());
        BaseData().TargetPosition = defense->Position();
    }
    const auto* host = GetComp<PVPComDamageHost>();
    // With a DamageInterval of 10, ten updates pass and the eleventh hurts. Without a host the
    // function ends here, which HurtTarget relies on, as it uses the host unchecked.
    if (!host || ++curFrame <= host->DamageInterval) return;
    curFrame = 0;
    HurtTarget(*defense, datas);
}

void PVPEntityStickyBullet::HurtTarget(PVPEntity& defense, PVPDatas& datas) {
    PVPEntity* attacker = datas.GetRole(AttackData().AttackId);
    // The attacker may have left the field while the bullet still clings. Then this round deals
    // nothing, and the wait for the next one has already begun.
    if (!attacker || !Source || !SouceSkill) return;
    const int hit =
        PVPDamageUtil::Damage(SouceSkill->GetDamageType(), Source->PhysicalAttack(), *this, defense, false);
    const int damage = PVPActionDamage::AlterDamageBySkill(SouceSkill->SkillConfigId, hit);
    const float percent = GetComp<PVPComDamageHost>()->DamagePercent;
    // The percent is applied after the skill has altered the hit, and the fraction is dropped: 45
    // at 0.5 gives 22. The damage is booked to the entity of AttackId, though the attack value
    // came from Source.
    PVPDamageUtil::AddDamageToEntity(*attacker, defense, TruncToInt(percent * static_cast<float>(damage)),
                                     true, SouceSkill.get(), false);
}

void PVPEntityHitBomb::SetData(PVPEntity& owner, int point) {
    PVPEntityBullet::SetData(owner, point);
    SetKind(eEntityCategory::HitBomb, BulletRangeType::AOE, PVPAIMgr::BulletHitBombAI);
}

void PVPEntityHitBomb::SetConfig(const std::vector<int>& listData) {
    ConfigId = AttackData().BulletId = At(listData, 0);
    // The flag is inverted: 0 in the list means that hits by allies count.
    IsAllyAccept = At(listData, 1) == 0;
    ExplodeLevel = At(listData, 2);
    mHitCount = 0;
    const auto* row = Config::ConfigMgr::GetBulletConfig().GetItem(ConfigId);
    // Without a row the id, flag, level and count are already set, but model, path and range keep
    // their old values.
    if (!row) return;
    ModelId = row->res;
    BaseData().Path = UtilBattle::GetBulletPathByResId(row->res);
    TargetData().SetRange(static_cast<eRangeType>(row->aoeRangeType), static_cast<float>(row->aoeRangeWidth),
                          static_cast<float>(row->aoeRangeHeight));
    TargetData().AOEConfigId = row->explodeTarget;
}

// Counts without looking at who hit, so the caller has to apply IsAllyAccept first. With
// ExplodeLevel 3 the third call makes IsShouldExplode() true.
void PVPEntityHitBomb::TakeHit() {
    ++mHitCount;
    UtilBattle::LogDebug("[PVPEntityHitBomb] TakeHit ", mHitCount);
}

void PVPEntityHitBomb::RealLogicUpdate(PVPDatas& datas) {
    PVPEntityBullet::RealLogicUpdate(datas);
    if (!ChaseTarget) return;
    PVPComBaseData& data = BaseData();
    // ChaseTarget can still refer to a carrier that is no longer among the roles, so its id is
    // looked up in each update.
    const bool isOnField = datas.GetRole(ChaseTarget->ID()) != nullptr;
    if (!isOnField || ChaseTarget->IsDead() || ChaseTarget->IsDeleteFun()) {
        // The bomb takes itself off the carrier's ComHitBomb before it disappears, so that it
        // isn't left listed there. This happens whatever the hit count is.
        if (ComHitBomb* bombs = ChaseTarget->GetComp<ComHitBomb>()) bombs->RemoveBomb(*this);
        data.SetDisappear(Now());
        BulletData()->IsExplose = true;
    } else {
        data.SetPos(ChaseTarget->Position());
        data.TargetPosition = ChaseTarget->Position();
    }
}

} // namespace Orvan
