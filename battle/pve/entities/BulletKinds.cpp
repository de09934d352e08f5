/*
 * Defines how special bullets read their table rows and choose their AI, and how bouncing and
 * sweeping ones handle their hits. Each LoadConfig calls its base first and then adds its own
 * values, leaving them as they are when there is no row. A bouncing bullet picks its next target
 * and weakens with each bounce, while sweeping bullets remember whom they have hit, if need be
 * across a linked group. Boomerangs and spinning balls build on the sweeping kind and replace its
 * AI.
 */
#include "battle/pve/entities/BulletKinds.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/components/ComAttack.h"
#include "battle/types/Effect.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(AttributeBounceBullet)
ORVAN_DEFINE(AttributeScraperByDirectionBullet)
ORVAN_DEFINE(AttributeBoomerang)
ORVAN_DEFINE(AttributeSpinningBall)
ORVAN_DEFINE(AttributeAOEBullet)
ORVAN_DEFINE(AttributeMissileBullet)
ORVAN_DEFINE(AttributeSpawnBullet)

namespace {

// The area that the row gives a bullet.
template <class T> void LoadRange(T& bullet, const Config::ConfigItemCfgBullet& row) {
    bullet.RangeType = static_cast<eRangeType>(row.aoeRangeType);
    bullet.RangeWidth = static_cast<float>(row.aoeRangeWidth);
    bullet.RangeHeight = static_cast<float>(row.aoeRangeHeight);
}

} // namespace

// Bouncing

void AttributeBounceBullet::InitAttri(int configId) {
    AttributeBullet::InitAttri(configId);
    Category = eEntityCategory::BulletBounce;
}

void AttributeBounceBullet::LoadConfig() {
    AttributeBullet::LoadConfig();
    const auto* row = BullectCfg = Row();
    if (!row) return;
    MaxBounceCount = row->ejectionTarget;
    DamageFactor = row->firstHurtRate;
    DamageDecreaseRate = row->hurtDeclineCoefficient;
    deadHurFactor = static_cast<float>(row->deadHurt);
    LoadRange(*this, *row);
    bounceFrameGap = UtilBattle::GetFrameByTime(row->ejectionTime);
    LinkBounceTarget = row->linkBounce != 0;
    UseBounceTargetId = row->bounceTaget != 0;
    // The column serves as both switch and id: a value other than 0 is itself the target id, and 0
    // falls back to the explosion's target id.
    targetId = UseBounceTargetId ? row->bounceTaget : row->explodeTarget;
    UseFirstExplodeTargetList = row->bounceTargetSrc != 0;
}

AttributeEntity* AttributeBounceBullet::GetNextTarget() {
    // Entities already attacked count against the limit: with a limit of 3, the chain ends once
    // three are recorded. Null tells the caller that there is nowhere left to bounce.
    if (static_cast<int>(AttackedEntities.size()) >= MaxBounceCount) return nullptr;
    BattleDatas& datas = BattleProxy::Instance().Datas;
    TargetResult targets = NewTargetMgr::GetTargets(*this, datas, targetId, -1, RangeWidth, RangeHeight,
                                                    RangeType, Place(), false);
    // This has to read the chase target before SetChaseTarget below replaces it; otherwise the
    // bullet could bounce on the spot.
    if (const AttributeEntity* last = datas.GetChaseTarget(*this)) targets.Remove(*last); // just hit
    if (targets.IsEmpty()) return nullptr;
    AttributeEntity* next = targets.GetIndex(0);
    SetChaseTarget(next);
    Attack->SetBulletAttack(this, Attack->Attack.get(), next);
    Attack->SetMultipleAttackFactor(1);
    SetPosDst(next->PosCurrent());
    if (BullectCfg) InitMoveWay(*BullectCfg);
    // Lowered after the target is chosen, so it applies to the coming hit. Starting at 1 with a
    // decrease of 0.3, the hits use 1, 0.7, 0.4, 0.1 and then 0, never a negative factor.
    DamageFactor = std::max(0.0f, DamageFactor - DamageDecreaseRate);
    return next;
}

int AttributeBounceBullet::CalculateTargetDamage(int damage, AttributeEntity& def) {
    int result = TruncToInt(DamageFactor * static_cast<float>(damage));
    // KillLastTarget still describes the previous hit here and is rewritten just below, so call
    // this once for each hit, in order. With 100 damage, a factor of 0.5 and a kill factor of 1.5,
    // the result is 50, or 75 after a kill. Both steps drop fractions.
    if (KillLastTarget) result = TruncToInt(deadHurFactor * static_cast<float>(result));
    KillLastTarget = result >= def.Hp();
    return result;
}

// Sweeping

void AttributeScraperByDirectionBullet::InitAttri(int configId) {
    AttributeBullet::InitAttri(configId);
    Category = eEntityCategory::BulletAOE;
    AddComp<ComScrapeBulletData>();
}

void AttributeScraperByDirectionBullet::LoadConfig() {
    AttributeBullet::LoadConfig();
    const auto* row = Row();
    if (!row) return;
    targetId = row->explodeTarget;
    LoadRange(*this, *row);
    RangeMin = RangeWidth;
    // Without a larger width in the row, both ends of the range are equal and the sweep keeps its
    // width.
    RangeMax = row->aoeRangeWidthMax > 0 ? static_cast<float>(row->aoeRangeWidthMax) : RangeWidth;
}

void AttributeScraperByDirectionBullet::InitAI(eEntityState) {
    SetAI<AIScrapeBullet>();
}

void AttributeScraperByDirectionBullet::OnInit() {
    const auto* row = Source ? Row() : nullptr;
    // Without a source, a row or the flag, the bullet stays where it was placed.
    if (!row || row->isAddToShot == 0) return;
    SetPosCurrent(Presentation::GetPoint(Source.get(), eHangingPoint::Shot));
    // The start moves along with the bullet, so that its way is measured from the shot point.
    PosStart = PosCurrent();
}

// It looks for targets all along its way. A faster one would only look further beyond the field.
void AttributeScraperByDirectionBullet::SetMoveSpeed(float ms) {
    constexpr float kAcrossField = 200; // in a tick
    // The limit is per tick, so it is multiplied by the tick rate to match the unit of ms. Slower
    // speeds pass unchanged.
    AttributeBullet::SetMoveSpeed(std::min(ms, kAcrossField * static_cast<float>(ConstApp::BattleFrame)));
}

bool AttributeScraperByDirectionBullet::IsAttacked(const AttributeEntity& attr) const {
    const auto has = [&attr](const AttributeScraperByDirectionBullet& bullet) {
        const std::vector<int>& ids = bullet.AttackedEntities;
        return std::find(ids.begin(), ids.end(), attr.ID()) != ids.end();
    };
    // Linked bullets share their hits: a target struck by one counts as struck for the others. The
    // list alone then decides, so this bullet must be in it for its own hits to count. Empty
    // entries are skipped.
    if (!linkBullets) return has(*this);
    return std::any_of(linkBullets->begin(), linkBullets->end(),
                       [&](const auto& bullet) { return bullet && has(*bullet); });
}

void AttributeBoomerang::LoadConfig() {
    AttributeScraperByDirectionBullet::LoadConfig();
    if (const auto* row = Row()) Distance = row->boomerangDistance;
}

void AttributeBoomerang::InitAI(eEntityState) {
    SetAI<AIBoomerang>();
}

void AttributeSpinningBall::LoadConfig() {
    AttributeBoomerang::LoadConfig();
    const auto* row = Row();
    if (!row) return;
    Angle = row->spinningBallAngle;
    // The row gives the stay as a time, but the battle counts in frames.
    SpinningStayFrame = UtilBattle::GetFrameByTime(static_cast<float>(row->boomerangtime));
}

void AttributeSpinningBall::InitAI(eEntityState) {
    SetAI<AISpinningBall>();
}

// Hitting an area

void AttributeAOEBullet::InitAttri(int configId) {
    AttributeBullet::InitAttri(configId);
    Category = eEntityCategory::BulletAOE;
}

void AttributeAOEBullet::LoadConfig() {
    AttributeBullet::LoadConfig();
    const auto* row = Row();
    if (!row) return;
    LoadRange(*this, *row);
    SetScale(1);
}

void AttributeMissileBullet::InitAI(eEntityState explodeWay) {
    // Unlike the sweeping kinds, which ignore the parameter, a missile passes the way it explodes
    // on to its AI.
    SetAI<AIBullet>()->Init(eBulletMoveWay::MissileChase, explodeWay);
}

} // namespace Orvan
