/*
 * Answers the questions of buffs and effects with the means of a hero fight. `Use` makes it the
 * running battle; after that entities arrive as `AttributeBase` and are taken for `PVPEntity`.
 * Changes of hit points by buffs go through `PVPDamageUtil::Note` with a sign, and what is to be
 * seen goes to the controller, to `PVPRenderCtrl` or to the entity as a render event. The state
 * itself lies in the controller's `PVPDatas` and in the entities, not here.
 */
#include "battle/pvp/HeroBattle.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "core/modules/ConstRenderEvent.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// The cast is unchecked: whatever is passed to this battle must really be a `PVPEntity`. Where the
// kind is open, as with the source of a buff, `AsKind` is used instead.
PVPEntity& EntityOf(AttributeBase& entity) {
    return static_cast<PVPEntity&>(entity);
}

PVPDatas& Datas() {
    return PVPController::Instance().DatasInstance;
}

PVPSkillBase* SkillOf(const Buff& buff) {
    return As<PVPSkillBase>(buff.SourceSkill.get());
}

} // namespace

void HeroBattle::Use() {
    // Static, so that `Running` may point to it for the rest of the program; a second call sets
    // the same object again.
    static HeroBattle battle;
    Running = &battle;
}

SkillHolder* HeroBattle::GetSkills(AttributeBase& entity) {
    return EntityOf(entity).SkillData();
}

int HeroBattle::GetHitDamage(eAttackDamageType, AttributeBase& attacker, AttributeBase&) {
    return attacker.PhysicalAttack();
}

void HeroBattle::DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool isShowUI) {
    PVPEntity* source = AsKind<PVPEntity>(buff.SourceAttr);
    // A buff without a PVP source does nothing. An owner that cannot be hurt stops positive damage
    // only; zero or a negative amount passes on.
    if (!source || (damage > 0 && !owner.IsHurtable())) return;
    PVPEntity& hurt = EntityOf(owner);
    // Read before the damage is noted, so that a kill is reported just on the step from alive to
    // dead. More damage to a dead hero adds no second kill.
    const bool wasDead = hurt.IsDead();
    // Holds for the note and the tip below and is taken back after them, so that the next hit does
    // not count as one from a buff.
    hurt.AttackData().IsFromBuff = damage > 0;
    // `Note` takes the change of hit points, so damage goes in negated: 30 damage is passed as
    // -30, while `AddHpByBuff` passes a healing of 30 as it is. The last argument is true when the
    // source hurts itself.
    PVPDamageUtil::Instance().Note(source, &hurt, -damage, buff.SourceSkill.get(), source == &hurt);
    if (damage > 0 && isShowUI) {
        hurt.AddDamageTip(hurt.ID(), damage, eDamageTextType::PVPNormal, buff.SourceSkill.get(),
                          eTipType::Buff);
    }
    hurt.AttackData().IsFromBuff = false;
    if (!wasDead && hurt.IsDead()) PVPRenderCtrl::Instance().AddKill(*source, hurt);
}

void HeroBattle::AddHpByBuff(const Buff& buff, AttributeBase& owner, int amount) {
    PVPEntity* source = AsKind<PVPEntity>(buff.SourceAttr);
    if (!source) return;
    EntityOf(owner).AttackData().AttackId = source->ID();
    UtilBattle::LogDebug("[DoDamage] AddCalc");
    PVPDamageUtil::Instance().Note(source, &EntityOf(owner), amount, buff.SourceSkill.get(), false);
}

void HeroBattle::ShowBuffEffect(Buff& buff, int effectId, AttributeBase& attacker, AttributeBase& defense) {
    if (!PVPController::IsRender) return;
    PVPEntity& from = EntityOf(attacker);
    // An effect that takes turns is left to the attacker's role and never sets `EffectId`; if the
    // attacker is no role, nothing is shown.
    if (buff.IsEffectTakeTurn) {
        auto* role = AsKind<PVPEntityRole>(&attacker);
        if (role) role->AddBuffEffect(effectId, from, EntityOf(defense), SkillOf(buff));
        return;
    }
    const auto* effect =
        PVPController::Instance().CreateBuffEffect(effectId, &from, &EntityOf(defense), SkillOf(buff));
    // Keeps the id and not the pointer: `HideBuffEffect` looks it up again and simply finds
    // nothing if the effect has gone by then.
    if (effect) buff.EffectId = effect->ID();
}

void HeroBattle::HideBuffEffect(Buff& buff, AttributeBase& owner) {
    if (buff.IsEffectTakeTurn) {
        if (!PVPController::IsRender) return;
        if (auto* role = AsKind<PVPEntityRole>(&owner)) role->RemoveBuffEffect(buff.EffectConfigID());
    }
    // Effects that take turns come through here as well; with no `EffectId` above 0 there is no
    // entity of their own to end.
    if (buff.EffectId <= 0) return;
    // Ends the effect by giving it the owner's present time to disappear at; it is not taken out
    // of the datas here.
    if (const PVPEntity* effect = Datas().Get(buff.EffectId))
        effect->BaseData().SetDisappear(owner.GetMyTimeNow());
}

void HeroBattle::PlayEffect(int effectId, AttributeBase& owner, ISkillAdpator* skill) {
    PVPEntity& entity = EntityOf(owner);
    PVPController::Instance().CreateFxAtPosById(&entity, entity.Position(), effectId,
                                                As<PVPSkillBase>(skill));
}

void HeroBattle::PlayAnimation(AttributeBase& owner, const std::string& clip) {
    PVPRenderCtrl::Instance().PlayAnim(owner.ID(), clip);
}

std::shared_ptr<void> HeroBattle::DrawLine(AttributeBase&, AttributeBase&, int) {
    return nullptr;
}

void HeroBattle::ShowShape(AttributeBase& entity) {
    // Only an entity with sheep data changes. The model id becomes text because `ChangeModel`
    // sends it as the value of the event.
    if (const PVPComSheep* sheep = EntityOf(entity).SheepData()) ChangeModel(entity, ToText(sheep->ModelId));
}

void HeroBattle::RecoverShape(AttributeBase& entity) {
    EntityOf(entity).HandleRenderEvent(ConstRenderEvent::RecoverShape, {});
}

void HeroBattle::ChangeModel(AttributeBase& entity, const std::string& resId) {
    EntityOf(entity).HandleRenderEvent(ConstRenderEvent::OnChangeShape, resId);
}

void HeroBattle::RefreshPauseState(AttributeBase& entity) {
    PVPRenderCtrl::Instance().RefeshHeroPauseStateSingle(EntityOf(entity));
}

HeroBattle::Entities HeroBattle::GetHeroes(eBattleSide side) {
    Entities heroes;
    // Copied into a list of its own, so the caller can walk it while heroes enter or leave the
    // side.
    for (const auto& [id, hero] : Datas().Heroes(side))
        heroes.push_back(hero);
    return heroes;
}

int HeroBattle::GetCampCount(eBattleSide side, int camp) {
    return Datas().GetCampCountByBattleSide(side, camp);
}

HeroBattle::Entities HeroBattle::GetTargets(AttributeBase& entity, int targetId) {
    const PVPTargets targets =
        PVPTargetMgr::Instance().GetTargets(EntityOf(entity), targetId, Datas(), false);
    return {targets.begin(), targets.end()};
}

// Not built yet: conditions of PVP rows (all hold), cool-downs, changing the skills, the rules of a hit.
std::unique_ptr<IBattleCondition> HeroBattle::GetConditions(const std::vector<int>&) {
    return nullptr;
}

void HeroBattle::AddSideEnergy(eBattleSide side, int count) {
    // Every side other than `Attack` counts as the defence, here and in `SideEnergyRate`.
    side == eBattleSide::Attack ? Datas().AddEnergyForAtkSide(count) : Datas().AddEnergyForDefSide(count);
}

float& HeroBattle::SideEnergyRate(eBattleSide side) {
    // A reference into the datas: what the caller writes is the rate that
    // `PVPCasting::GetActiveSkillEnergyFrameRate` reads.
    return side == eBattleSide::Attack ? Datas().AtkEnergyTotalFrameRate : Datas().DefEnergyTotalFrameRate;
}

void HeroBattle::DecreaseActiveSkillCD(AttributeBase&, float) {}

void HeroBattle::ResetActiveSkillCD(AttributeBase&) {}

std::function<void()> HeroBattle::ChangeSkills(AttributeBase&, const std::vector<int>&) {
    return {};
}

void HeroBattle::ResetFear(AttributeBase& entity) {
    PVPComFear* fear = EntityOf(entity).FearData();
    if (!fear) return;
    // The centre is set anew before the next target is drawn, with the radius that the entity has
    // now.
    fear->InitFearCenter(EntityOf(entity));
    fear->RandomTargetPos(static_cast<float>(entity.FearRadius()));
}

void HeroBattle::MoveBeside(AttributeBase& entity, AttributeBase& other) {
    EntityOf(entity).SetPos(PVPController::GetRolePos(EntityOf(other)), Datas());
}

// The way of a knock-back, at an even speed and without a jump.
void HeroBattle::Push(AttributeBase& source, AttributeBase& target,
                      const Config::ConfigItemCfgTriggerEffect& config) {
    PVPComKnock& knock = EntityOf(target).KnockData();
    // A knock-back under way is neither restarted nor lengthened: a second push is dropped until
    // the frames have run out.
    if (knock.KnockFrames > 0) return;
    const Vec3 start = EntityOf(target).Position();
    const Vec3 away = (start - EntityOf(source).Position()).Normalized();
    // Speed times seconds gives the distance: 6 for 0.5 seconds is 3. With `isReverseDir` 1 it
    // becomes -3, and the target is pulled towards the source instead of away from it.
    const float way = config.pushSpeed * config.pushDuration * (config.isReverseDir == 1 ? -1.0f : 1.0f);
    knock.KnockStartPos = start;
    knock.KnockEndPos = start + away * way;
    // Both counts start equal. `KnockFrames` is also the mark of a running knock-back that the
    // check above reads.
    knock.KnockFrames = knock.KnockTotalFrames = UtilBattle::GetFrameByTime(config.pushDuration);
    // Overwrites the curve that an earlier knock-back may have left in the same data.
    knock.KnockCurve = {};
}

void HeroBattle::RebornDeadRole(AttributeBase& entity, float hpPercent, ISkillAdpator* skill) {
    PVPController::Instance().RebornDeadRole(&EntityOf(entity), hpPercent, skill);
}

} // namespace Orvan
