/*
 * Decides whom an aiming skill attacks, and turns a cast into bullets and effects. `SelectTarget`
 * either accepts the choice already made or goes on to `JustDoSelectTarget`, which tries the
 * marked monster, then the current target, then a new search by `Select`. The outcome lies in two
 * places that must agree: `AttackTargets` says who is attacked, `DstTarget` whom the owner faces.
 * `Cast` does the turning and shape change that must come before the base class casts, and `Shoot`
 * picks the bullet for derived skills.
 */
#include "battle/behaviour/skills/SkillAttack.h"

#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/EffectCreation.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/shared/Const.h"
#include "core/log/Logger.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillAttack)

SkillAttack::SkillAttack(int id) : PVESkill(id) {
    // A ring above 0 changes two things later: `Select` searches a ring instead of a circle, and
    // `IsVaildRange` refuses targets that are too near.
    SetAttackRing(Config().ringRange);
}

void SkillAttack::SetIsFireEntity(bool isFire) {
    mIsFireEntity = isFire;
    // The field is written directly instead of through this setter, so the mark goes one level
    // down and two skills that hold each other can't recurse.
    if (auto* other = As<SkillAttack>(OtherSkill.get())) other->mIsFireEntity = isFire;
}

int SkillAttack::CastCD() const {
    // Whole frames, rounded down: 30 frames for 4 hits give 7. For 3 frames and 5 hits the
    // division gives 0, which is raised to 1. A count of 0 is caught first, as it would divide by
    // zero.
    return ConfigAtkCount == 0 ? 1 : std::max(CalcExeuteFrame() / ConfigAtkCount, 1);
}

int SkillAttack::GetBulletId() const {
    return Config().buttleId;
}

bool SkillAttack::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    // Owners on the attack side come here whatever the cast type, so the cases below only concern
    // the others.
    if (CastType == eCastType::ReselectTarget || owner.Side == eBattleSide::Attack) {
        return JustDoSelectTarget(owner, datas);
    }
    switch (CastType) {
    case eCastType::CurSelectPos:
    case eCastType::CurSelectedTarget:
    case eCastType::ScrapeByDirection:
        return true; // the player has chosen
    case eCastType::OnlySelf:
    case eCastType::SelfAOE:
        SetAttackTarget(owner);
        return true;
    default:
        return false;
    }
}

bool SkillAttack::JustDoSelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    // The mark is tried before the current target is looked at, so it also displaces a target that
    // is still good.
    if (CheckFocusFireLogic(owner, datas)) return true;
    // Anything but -1 means that the current target came from a mark that no longer holds. It is
    // dropped even if it is still in range, or the owner would go on attacking it.
    if (LastFireTarget != -1) {
        ClearAttackTargets();
        LastFireTarget = -1;
    }
    if (!IsVaildTarget(owner, AttackTarget())) Select(owner, datas);
    return AttackTarget() != nullptr;
}

AttributeEntity* SkillAttack::GetFocusFireTarget(AttributeEntity& owner, BattleDatas& datas) {
    // A negative `FireId` means that nothing is marked. The marked monster must also pass the
    // usual target check, so a mark out of range gives null and the normal choice follows.
    if (!mIsFireEntity || datas.FireId < 0 || !owner.IsCanFireEntity()) return nullptr;
    AttributeEntity* marked = datas.GetFireEntity();
    if (!IsVaildTarget(owner, marked)) return nullptr;
    LastFireTarget = datas.FireId;
    return marked;
}

bool SkillAttack::CheckFocusFireLogic(AttributeEntity& owner, BattleDatas& datas) {
    AttributeEntity* marked = GetFocusFireTarget(owner, datas);
    if (!marked) return false;
    LastFireTarget = marked->ID();
    // `DstTarget` is set apart from the attack target, since the two differ when the hit is
    // centred on the owner.
    SetAttackTarget(IsAOEOnSelf ? owner : *marked);
    DstTarget = marked;
    return true;
}

void SkillAttack::Select(AttributeEntity& owner, BattleDatas& datas) {
    // Cleared before the search, so finding nobody leaves no old ids behind. `DstTarget` is
    // replaced only when something is found.
    ClearAttackTargets();
    const TargetResult found =
        NewTargetMgr::GetTargets(owner, datas, TargetConfigId, TargetNumber, AttackRange(), GetRangeHeight(),
                                 AttackRing() > 0 ? eRangeType::Ring : eRangeType::Circle, owner.PosCurrent(),
                                 !IsCanSelectStealthMode());
    if (found.IsEmpty()) return;
    for (const AttributeEntity* target : found)
        AttackTargets.push_back(target->ID());
    DstTarget = found.OrientationResult;
}

bool SkillAttack::IsVaildTarget(AttributeEntity& owner, BattleDatas&) {
    return IsVaildTarget(owner, AttackTarget());
}

bool SkillAttack::IsVaildTarget(AttributeEntity& owner) {
    AttributeEntity* target = AttackTarget();
    return target && !target->IsDead() && IsVaildRange(owner, target);
}

bool SkillAttack::IsVaildRange(AttributeEntity& owner, AttributeEntity* target) const {
    // The inner edge of the ring. With a ring of 3 and a hit radius of 0.5, a target nearer than
    // 2.5 is refused. The owner is exempt, because its distance to itself is 0. The base class
    // then checks the rest.
    if (target && target != &owner && AttackRing() > 0) {
        const float distance = UtilMath::PointDistanceIgnoreY(owner.PosCurrent(), target->PosCurrent());
        if (distance < AttackRing() - target->HitRadius()) return false;
    }
    return PVESkill::IsVaildRange(owner, target);
}

void SkillAttack::SetOrientation(AttributeEntity& owner) {
    // `DstTarget` comes first because the attack target may be the owner itself. With neither, the
    // facing stays as it was.
    const AttributeEntity* target = DstTarget ? DstTarget.get() : AttackTarget();
    if (target) owner.SetPosDst(target->PosCurrent());
}

bool SkillAttack::Cast(AttributeEntity& attr, BattleDatas& datas) {
    if (attr.Is(EntityKind::EndPoint)) SetOrientation(attr); // walls answer without turning first
    // A tower that changes can't shoot, so one that shoots several times changes with the last. A quick one
    // has no time for all.
    const int shots = std::min(ConfigAtkCount, CalcExeuteFrame());
    // With 5 hits in 3 frames `shots` is 3, so a count of 3 is enough. The check also passes at a
    // count of 0 or before any cast. It reads the count before the base `Cast` runs.
    if (!IsCasted() || CurrentAtkCount == 0 || CurrentAtkCount >= shots) CheckChangeShape(attr);
    return PVESkill::Cast(attr, datas);
}

void SkillAttack::CheckChangeShape(AttributeEntity& attr) {
    const std::vector<int>& shape = Config().changeShape;
    if (shape.empty()) return;
    // An empty list means that the skill changes no shape; one to three numbers are logged and
    // ignored. The reads below rely on four.
    if (shape.size() < 4) return Logger::LogError("changeShape needs 4 numbers: " + ToText(SkillConfigId));
    attr.CheckAndAddComp<ComChangeShape>()->SetData(At(shape, 0), At(shape, 1), At(shape, 2), At(shape, 3));
    UtilEffect::CreateEffectForAttr(Const::TowerChangeModelFxID, &attr);
}

void SkillAttack::Shoot(AttributeEntity& caster, AttributeEntity* target, BulletRangeType type) {
    switch (type) {
    case BulletRangeType::Single:
        // Only a single shot needs somebody, as it records the target's id; the other kinds hand a
        // null target on. The recording comes before `SameTargetHitCount` is read for the bullet.
        if (!target) return;
        Record_Attack_Target(target->ID());
        EntityCreation::CreateBullet(caster, target, *this, caster.PosDst(), SameTargetHitCount,
                                     GetMainBulletRenderData());
        break;
    case BulletRangeType::AOE:
        EntityCreation::CreateAOEBullet(caster, target, *this, caster.PosDst(), GetMainBulletRenderData());
        break;
    case BulletRangeType::Bounce:
        EntityCreation::CreateBounceBullet(caster, target, *this, caster.PosDst());
        break;
    case BulletRangeType::Missile:
        EntityCreation::CreateMissileBullet(caster, target, *this, caster.PosDst());
        break;
    }
}

void SkillAttack::ShowAttack(AttributeEntity& caster, AttributeEntity* target) {
    EffectCreation::CreateAttackEffect(caster, target, *this);
}

BulletRangeType SkillAttack::BulletTypeOfRow() const {
    // The column is cast straight to the enum, so its numbers must match `BulletRangeType`. `Area`
    // reads the same column.
    return static_cast<BulletRangeType>(BulletConfig().isAOE);
}

} // namespace Orvan
