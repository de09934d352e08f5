/*
 * Picks the skill an entity casts, drives it frame by frame and clears it when it ends or is cut
 * short. SkillCurrent is the slot that the states share. Monsters and ground areas fill it in
 * their checks; towers keep their choice in a slot of their own, named by Chosen, and copy it over
 * in Execute. Active and event skills are put in place elsewhere and only carried on here.
 */
#include "battle/behaviour/states/SkillStates.h"

#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleDatas.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/entities/SpecialMonsters.h"
#include "battle/pve/views/IBattleViews.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"

namespace Orvan {

namespace {

SkillPtr CurrentOf(const AttributeEntity& entity) {
    return entity.Skills ? entity.Skills->SkillCurrent : nullptr;
}

// Goes on casting, even when the animation is over.
void CheckChangeToIdle(AttributeEntity& entity, PVESkill& skill) {
    if (skill.ExecuteToIdleFrames <= 0 || skill.FramesFromLastCast() < skill.ExecuteToIdleFrames) return;
    entity.ForceChangeAnimation(eAnimationState::Idle);
    // Zero fails the first test above, so idle is forced once and not on each later frame.
    skill.ExecuteToIdleFrames = 0;
}

} // namespace

// The current skill

void StateSkillNormal::Clear(AttributeEntity& entity, BattleDatas& datas) {
    // This copy keeps the skill alive while its own Clear runs, whatever that does to the slot.
    const SkillPtr skill = CurrentOf(entity);
    if (!skill) return;
    skill->Clear(entity, datas);
    entity.Skills->SkillCurrent = nullptr;
}

SkillPtr StateSkillNormal::KeepCasting(AttributeEntity& entity, BattleDatas& datas) {
    SkillPtr skill = CurrentOf(entity);
    if (skill && skill->IsCasting(datas)) return skill;
    Clear(entity, datas);
    return nullptr;
}

// The slot is read after State::Execute, so a skill dropped in there is not run.
void StateSkillNormal::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    State::Execute(entity, datas);
    if (const SkillPtr skill = CurrentOf(entity)) skill->Execute(entity, datas);
}

void StateSkillNormal::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    State::Exit(entity, datas);
    Clear(entity, datas);
}

// True only on a check that has found a new skill. While one is being cast it answers false, and
// one that is over is cleared on the way.
bool StateAffectSkill::Check(AttributeEntity& entity, BattleDatas& datas) const {
    if (!entity.Skills || KeepCasting(entity, datas)) return false;
    entity.Skills->SkillCurrent = SkillMgr::Instance().TryCastNormalSkill(entity, datas);
    return entity.Skills->SkillCurrent != nullptr;
}

bool StateActiveSkill::Check(AttributeEntity& entity, BattleDatas& datas) const {
    if (!entity.Skills || !entity.Skills->IsActiveSkill()) return false;
    if (!entity.IsCanCastActiveSkill() || !entity.IsCanReleaseSkill()) return false;
    const SkillPtr skill = CurrentOf(entity);
    if (!skill || !skill->IsActive()) return false;
    if (skill->IsCasting(datas)) {
        // The cast advances in the check itself, not in Execute. Afterwards the skill is put back,
        // whatever Casting has left in the slot.
        skill->Casting(entity, datas);
        CheckChangeToIdle(entity, *skill);
        SetCurActiveSkill(entity, skill);
        return true;
    }
    // The slot is empty after this, but the local pointer still holds the skill for the damage sum
    // below.
    Clear(entity, datas);
    if (skill->IsShowTotalDamageNow() && entity.Is(EntityKind::Tower)) {
        IBattleViews::Get().ShowSkillSum(entity, skill->SkillConfigId, skill->PauseOnTotalDamage);
    }
    return false;
}

void StateActiveSkill::SetCurActiveSkill(AttributeEntity& entity, SkillPtr skill) {
    if (entity.Skills) entity.Skills->SkillCurrent = std::move(skill);
}

// Monsters

void StateMonsterCast::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    if (const SkillPtr skill = CurrentOf(entity)) skill->Execute(entity, datas);
}

void StateMonsterCast::Exit(AttributeEntity& entity, BattleDatas& datas) const {
    // A skill that ended by itself was cleared by KeepCasting in the check, so one found here has
    // been cut short. The event needs its id and must go out before the base Exit drops it.
    if (const SkillPtr skill = CurrentOf(entity)) {
        Facade::Channel(NotifyCtrl)
            .DispatchCSAndLua<int>(ConstCtrl::MonsterSkillInterrupt, skill->GetSkillId());
    }
    StateSkillNormal::Exit(entity, datas);
}

bool StateMonsterSkill::Check(AttributeEntity& entity, BattleDatas& datas) const {
    if (datas.IsGuaji || entity.IsDead() || !entity.IsCanReleaseSkill() || !entity.Skills) return false;
    // Asked before the stun test: a stunned monster keeps a cast that is running but can't begin
    // another.
    if (KeepCasting(entity, datas)) return true;
    if (!entity.Skills->IsHasSkillByTriggerType(eSkillTriggerType::NormalSkill)) return false;
    if (entity.IsStunning()) return false;
    const SkillPtr skill = SkillMgr::Instance().TryCastMonsterSkill(entity, datas);
    if (!skill) return false;
    entity.Skills->SkillCurrent = skill;
    if (auto* monster = AsKind<AttributeEnemy>(&entity)) monster->CancelSkillReadyFx(skill->SkillConfigId);
    return true;
}

bool StateWandererSkill::Check(AttributeEntity& entity, BattleDatas& datas) const {
    const auto* wanderer = AsKind<AttributeWanderer>(&entity);
    if (entity.Category != eEntityCategory::Wanderer || !wanderer || !wanderer->IsAggressive()) return false;
    const SkillPtr current = CurrentOf(entity);
    // This kind of skill holds the state even when it is not casting, so KeepCasting must not get
    // to clear it.
    if (current && current->CastType == eCastType::SelectTower) return true;
    // Without Skills the answer is false; with them, a running cast makes it true.
    if (!entity.Skills || KeepCasting(entity, datas)) return entity.Skills.get() != nullptr;
    if (entity.IsStunning()) return false;
    entity.Skills->SkillCurrent = SkillMgr::Instance().TryCastMonsterSkill(entity, datas);
    return entity.Skills->SkillCurrent != nullptr;
}

// Towers

bool StateSkill::Check(AttributeEntity& entity, BattleDatas& datas) const {
    if (!entity.IsCanReleaseSkill() || !entity.Skills) return false;
    // A choice stays until Clear drops it, so no other skill is picked while the entity is still
    // turning.
    if (Chosen(*entity.Skills)) return true;
    const SkillPtr skill = SelectSkill(entity, datas);
    if (!skill) return false;
    ClearGroup(entity, datas, skill->SkillConfigId);
    Chosen(*entity.Skills) = skill;
    return true;
}

SkillPtr StateSkill::SelectSkill(AttributeEntity& entity, BattleDatas& datas) const {
    return SkillMgr::Instance().TryCastSkillProbabilityFixCount(entity, datas);
}

void StateSkill::Enter(AttributeEntity& entity, BattleDatas&) const {
    entity.ClearAngle();
}

void StateSkill::Exit(AttributeEntity& entity, BattleDatas&) const {
    entity.ClearAngle();
}

// Each call does one step: go on with a cast, turn or begin through Begin, or tidy up once that
// answers false. A skill that is storing goes through Begin again.
void StateSkill::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    const SkillPtr skill = Chosen(*entity.Skills);
    if (!skill) return; // its shape has changed since the choice
    // Set before anything can call Clear: the single-use version erases the skill it finds in this
    // slot.
    entity.Skills->SkillCurrent = skill;
    if (skill->IsCasting(datas) && !skill->IsStoring()) {
        CheckChangeToIdle(entity, *skill);
        skill->SetOrientation(entity);
        skill->Casting(entity, datas);
        return;
    }
    if (Begin(entity, *skill, datas)) return;
    Clear(entity);
    if (const SkillPtr current = CurrentOf(entity)) current->Clear(entity, datas);
    constexpr int kNone = -1;
    // No skill is spared this time, while Check spares the one it has just chosen.
    ClearGroup(entity, datas, kNone);
}

bool StateSkill::Begin(AttributeEntity& entity, PVESkill& skill, BattleDatas& datas) const {
    if (skill.IsCasted() || !skill.IsVaildTarget(entity)) return false;
    skill.SetOrientation(entity);
    // Still turning counts as begun, so the choice is kept and the next Execute tries again.
    if (!entity.IsAngleOkNow()) return true;
    // Asked again after the orientation calls, so the cast doesn't start on a target lost in
    // between.
    if (!skill.IsVaildTarget(entity)) return false;
    skill.Execute(entity, datas);
    return true;
}

void StateSkill::Clear(AttributeEntity& entity) const {
    entity.ClearAngle();
    Chosen(*entity.Skills) = nullptr;
}

void StateSkill::ClearGroup(AttributeEntity& entity, BattleDatas& datas, int exceptSkillId) const {
    const auto group = [&] { return entity.Skills->GetSkills(Group()); };
    for (std::size_t i = 0; group() && i < group()->size(); ++i) { // clearing one may change the group
        // A copy, so the skill outlives its removal from the group during Clear.
        const SkillPtr skill = (*group())[i];
        if (skill->SkillConfigId != exceptSkillId) skill->Clear(entity, datas);
    }
}

SkillPtr StateSkillSingleUse::SelectSkill(AttributeEntity& entity, BattleDatas& datas) const {
    return SkillMgr::Instance().TryCaseSingleUseSkill(entity, datas);
}

void StateSkillSingleUse::Clear(AttributeEntity& entity) const {
    if (auto* list = entity.Skills->SingleUseSkillList()) std::erase(*list, entity.Skills->SkillCurrent);
    StateSkill::Clear(entity);
}

// Skills that events set off

bool StateSkillCast::Check(AttributeEntity& entity, BattleDatas&) const {
    if (!entity.IsCanReleaseSkill() || !entity.Skills || !entity.Skills->CastSkill) return false;
    entity.Skills->SkillCurrent = entity.Skills->CastSkill;
    return true;
}

// Only asks. The skill is picked in Execute, the front of the list each time, so the next one gets
// its turn once the front has been removed.
bool StateSkillDead::Check(AttributeEntity& entity, BattleDatas&) const {
    if (!entity.IsDead() || !entity.IsCanReleaseSkill() || !entity.Skills) return false;
    const auto* list = entity.Skills->DeadSkillList();
    return list && !list->empty();
}

void StateSkillDead::Execute(AttributeEntity& entity, BattleDatas& datas) const {
    // Not before: the state that ends here still has to clear its own skill.
    if (const auto* list = entity.Skills->DeadSkillList(); list && !list->empty())
        entity.Skills->SkillCurrent = list->front();
    State::Execute(entity, datas);
}

} // namespace Orvan
