/*
 * Attack skills that fire bullets, volleys, area bombs or a beam. Selection fills AttackTargets,
 * then Cast runs SkillAttack::Cast and launches through Shoot or EntityCreation. Shots spread over
 * time come about in different ways: SkillRepeat fires again from ExecuteCasting,
 * SkillMultipleBullet queues launches with RunFrame, and SkillMultipleAOE gives each bullet its
 * own delay. The laser has no bullet: it shows a beam and queues the damage.
 */
#include "battle/behaviour/skills/kinds/ShotSkills.h"

#include "battle/behaviour/damage/DamageActions.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/EntityCreation.h"
#include "battle/pve/entities/AttributeEntity.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(SkillRangedAttack)
ORVAN_DEFINE(SkillInfectAttack)
ORVAN_DEFINE(SkillManyBullet)
ORVAN_DEFINE(SkillRepeat)
ORVAN_DEFINE(SkillMultipleBullet)
ORVAN_DEFINE(SkillMultipleAOE)
ORVAN_DEFINE(SkillLaser)

void SkillRangedAttack::CastNoEffect(AttributeEntity& caster, BattleDatas& datas) {
    // Kept apart from Cast so that SkillRepeat can fire further shots without showing the attack
    // effect again.
    SkillAttack::Cast(caster, datas);
    Shoot(caster, AttackTarget(), bulletType);
}

bool SkillRangedAttack::Cast(AttributeEntity& caster, BattleDatas& datas) {
    CastNoEffect(caster, datas);
    ShowAttack(caster, AttackTarget());
    return false;
}

bool SkillInfectAttack::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    constexpr int kLongerLife = 60; // frames
    AttributeEntity* victim = AttackTarget();
    if (IsVaildTarget(owner, victim)) return true;
    // A dead victim is still in the list at the first call after its death. Adding the time and
    // clearing the list together make each death count once.
    if (victim && victim->IsDead()) {
        owner.AddDisappearTime(kLongerLife);
        ClearAttackTargets();
    }
    if (SkillAttack::SelectTarget(owner, datas)) {
        owner.SetChaseTarget(AttackTarget());
        return true;
    }
    owner.ClearDisappearTime();
    return false;
}

bool SkillInfectAttack::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    AttributeEntity* target = AttackTarget();
    // The row's type is asked first, so an area shot goes the same way with or without a target.
    // Only a single shot at nobody takes the last branch, where the caster's destination point
    // stands in for the victim.
    if (BulletTypeOfRow() == BulletRangeType::AOE) {
        Shoot(caster, target, BulletRangeType::AOE);
    } else if (target) {
        Shoot(caster, target, BulletRangeType::Single);
    } else {
        EntityCreation::CreateBullet(caster, nullptr, *this, caster.PosDst(), SameTargetHitCount,
                                     GetMainBulletRenderData());
    }
    ShowAttack(caster, target);
    return false;
}

bool SkillManyBullet::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    Select(owner, datas);
    if (AttributeEntity* marked = GetFocusFireTarget(owner, datas)) {
        DstTarget = marked;
        const auto found = std::find(AttackTargets.begin(), AttackTargets.end(), marked->ID());
        if (found != AttackTargets.end()) {
            std::rotate(found, found + 1, AttackTargets.end());
        } else {
            AttackTargets.insert(AttackTargets.begin(), marked->ID());
            const bool isTooMany = static_cast<int>(AttackTargets.size()) > TargetNumber;
            // The newcomer may push the list over its limit, and then the last target gives way:
            // with a limit of 3, a, b, c and a marked m become m, a, b. A TargetNumber of -1 means
            // no limit.
            if (TargetNumber != -1 && isTooMany) AttackTargets.pop_back();
        }
    }
    return !AttackTargets.empty();
}

bool SkillManyBullet::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    const bool isArea = BulletTypeOfRow() == BulletRangeType::AOE;
    for (std::size_t i = 0; i < AttackTargets.size(); ++i) {
        Shoot(caster, datas.GetEntity(AttackTargets[i]),
              isArea ? BulletRangeType::AOE : BulletRangeType::Single);
    }
    ShowAttack(caster, AttackTarget());
    return false;
}

bool SkillRepeat::IsCanCast(BattleDatas& datas) const {
    // Needs both a shot left and the pause over. After a shot in frame 10 with a CastCD of 5, the
    // next is due from frame 15 on.
    return CurrentAtkCount < ConfigAtkCount && mCurCast + CastCD() <= datas.FrameCount();
}

bool SkillRepeat::Cast(AttributeEntity& caster, BattleDatas& datas) {
    CurrentAtkCount = 0; // one that is still going on is over
    return ShootNext(caster, datas);
}

bool SkillRepeat::ShootNext(AttributeEntity& caster, BattleDatas& datas) {
    ++CurrentAtkCount;
    // Stored before the shot, so the pause to the next one counts from this frame. With a
    // ConfigAtkCount of 3, Cast fires the first shot and ExecuteCasting the other two.
    mCurCast = datas.FrameCount();
    // The base class is named on purpose: this class's own Cast would set the count back to 0 and
    // call ShootNext again without end.
    if (!IsCasted()) return SkillRangedAttack::Cast(caster, datas);
    CastNoEffect(caster, datas);
    return false;
}

void SkillRepeat::ExecuteCasting(AttributeEntity& caster, BattleDatas& datas) {
    if (!IsCanCast(datas)) return;
    // The present target is kept while it is valid; a new one is sought only after that.
    if (IsVaildTarget(caster, AttackTarget()) || SelectTarget(caster, datas)) {
        ShootNext(caster, datas);
    } else {
        // With nobody left to shoot at, the count jumps to its limit. IsCanCast then stays false
        // until the next Cast resets it.
        CurrentAtkCount = ConfigAtkCount;
        CheckChangeShape(caster);
    }
}

void SkillRepeat::Execute(AttributeEntity& caster, BattleDatas& datas) {
    SkillRangedAttack::Execute(caster, datas);
    if (Config().useLink == 0 || !caster.Source) return;
    // Renewed with each run, so the link follows a change of target and becomes null when there is
    // none.
    caster.Source->linkTarget = AttackTarget();
    caster.Source->IsModify = true; // its view makes the link
}

void SkillRepeat::Clear(AttributeEntity& caster, BattleDatas& datas) {
    SkillRangedAttack::Clear(caster, datas);
    if (caster.Source) caster.Source->linkTarget = nullptr;
}

// The row is read once, here, and its values stay fixed for the skill's life. The interval is kept
// in frames.
SkillMultipleBullet::SkillMultipleBullet(int id)
    : SkillAttack(id),
      bulletType(BulletTypeOfRow()),
      bulletCount(VolleyCount()),
      bullectInterval(UtilBattle::GetFrameByTime(Config().attackInterval)) {}

bool SkillMultipleBullet::SelectTarget(AttributeEntity& owner, BattleDatas& datas) {
    if (CheckFocusFireLogic(owner, datas) || IsActiveSkillSelectTheTarget(owner)) return true;
    Select(owner, datas);
    return !AttackTargets.empty();
}

bool SkillMultipleBullet::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    for (int i = 0; i < bulletCount && !AttackTargets.empty(); ++i) {
        // The targets take turns: 5 bullets for a and b go a, b, a, b, a. The loop condition keeps
        // the list from being empty, which the remainder needs. Who gets which bullet is settled
        // now, not at launch.
        const Ref<AttributeEntity> target =
            datas.GetEntity(AttackTargets[static_cast<std::size_t>(i) % AttackTargets.size()]);
        const auto launch = [self = Self(this), by = Ref<AttributeEntity>(&caster), target] {
            // A bullet whose caster or target is gone by then is dropped, not sent to someone
            // else.
            if (by && target) self->Shoot(*by, target.get(), self->bulletType);
        };
        // The first bullet has a delay of 0; with an interval of 4 frames the next ones follow at
        // 4 and 8.
        BattleModel::Instance().RunFrame(GetInterval(i), launch);
    }
    ShowAttack(caster, AttackTarget());
    return false;
}

bool SkillMultipleAOE::Cast(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Cast(caster, datas);
    const int interval = UtilBattle::GetFrameByTime(Config().attackInterval);
    for (int i = 0; i < VolleyCount(); ++i)
        LanchBullet(caster, ActivePos, i * interval);
    ShowAttack(caster, AttackTarget());
    return false;
}

void SkillMultipleAOE::LanchBullet(AttributeEntity& caster, const Vec3& targetPos, int delayFrames) {
    EntityCreation::CreateAOEBullet(caster, nullptr, *this, targetPos, GetMainBulletRenderData(), 0,
                                    delayFrames);
}

const std::string& SkillLaser::EffectPath() const {
    // The result is a reference, so the empty answer needs a string that outlives the call.
    static const std::string none;
    const ConfigSkillRenderItem* item = GetRenderConfig();
    // A render item settles the matter even if its list is empty; the row's own effects count only
    // when there is no item.
    if (item) return item->FxList.empty() ? none : UtilBattle::GetEffectPathByResId(item->FxList.front().Res);
    const std::vector<int>& effects = Config().effect;
    return effects.empty() ? none : UtilBattle::GetEffectPath(effects.front());
}

bool SkillLaser::Cast(AttributeEntity& caster, BattleDatas& datas) {
    constexpr int kHitDelay = 6; // frames
    SkillAttack::Cast(caster, datas);
    // The former beam's number goes in and the returned one is kept, so the next cast can refer to
    // it.
    _comp = IBattleViews::Get().ShowLaser(caster, *this, EffectPath(), _comp);
    const AttributeEntity* target = AttackTarget();
    // The beam is shown even without a target, but then nothing is recorded or hurt.
    if (!target) return false;
    Record_Attack_Target(target->ID());
    // The victim is remembered by id and not by pointer. The battle data is captured by reference,
    // so it must still exist when the hit runs.
    const auto hit = [self = Self(this), by = Ref<AttributeBase>(&caster), id = target->ID(), &datas] {
        ActionDamageEnemy::DamageBy(id, nullptr, by.get(), true, *self, datas);
    };
    BattleModel::Instance().RunFrame(kHitDelay, hit);
    return false;
}

void SkillLaser::Execute(AttributeEntity& caster, BattleDatas& datas) {
    SkillAttack::Execute(caster, datas);
    if (AttackTarget()) {
        ChangeAnimation(caster);
    } else {
        caster.ForceChangeAnimation(eAnimationState::Idle);
    }
}

void SkillLaser::ChangeAnimation(AttributeEntity& owner) {
    if (owner.AnimationState() != eAnimationState::Attack) SkillAttack::ChangeAnimation(owner);
}

} // namespace Orvan
