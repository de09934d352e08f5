/*
 * Carries out in the PVP battle what shared buff, skill and trigger code asks for. Overrides that
 * take an entity cast it to PVPEntity and pass the request on to the damage, effect, roster,
 * target or render classes. The class keeps nothing itself; results go into the entities, the buff
 * or HeroFight(). The larger jobs done here are swapping a hero's skills with a way back, pairing
 * the showing and hiding of buff effects, and finding where a push or pull ends.
 */
#include "battle/pvp/PVPHeroBattle.h"

#include "battle/pvp/PVPCasting.h"
#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPRenderEvents.h"
#include "battle/pvp/PVPRoster.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/entities/PVPEntityEffect.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/passive/PVPSkillConditions.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/Buff.h"
#include "core/modules/ConstRenderEvent.h"
#include "core/util/UtilMath.h"
#include "data/Tables.h"

namespace Orvan {

namespace {

// In a PVP battle there are no others.
PVPEntity& Pvp(AttributeBase& entity) {
    // The cast is unchecked: passing an object of any other type is undefined behaviour.
    return static_cast<PVPEntity&>(entity);
}

// Can be null, so callers must test it; damage and healing by a buff without a source are dropped.
PVPEntity* SourceOf(const Buff& buff) {
    return static_cast<PVPEntity*>(buff.SourceAttr.get());
}

} // namespace

SkillHolder* PVPHeroBattle::GetSkills(AttributeBase& entity) {
    return Pvp(entity).SkillData();
}

int PVPHeroBattle::GetHitDamage(eAttackDamageType type, AttributeBase& attacker, AttributeBase& defender) {
    return PVPDamageUtil::Damage(type, attacker.PhysicalAttack(), Pvp(attacker), Pvp(defender), false);
}

void PVPHeroBattle::DamageByBuff(const Buff& buff, AttributeBase& owner, int damage, bool isShowUI) {
    PVPEntity* source = SourceOf(buff);
    if (!source) return;
    PVPEntity& target = Pvp(owner);
    const bool wasDead = target.IsDead();
    // The mark holds only for the call below and is taken off right after, or the target's next
    // ordinary hit would pass for buff damage. An amount of 0 or less isn't marked.
    target.AttackData().IsFromBuff = damage > 0;
    PVPDamageUtil::AddDamageToEntity(*source, target, damage, isShowUI, buff.SourceSkill.get(),
                                     source->ID() == target.ID());
    target.AttackData().IsFromBuff = false;
    // Comparing with the state before reports the kill once: further damage to a target that is
    // already dead doesn't count again.
    if (!wasDead && target.IsDead()) PVPRenderCtrl::Instance().AddKill(*source, target);
}

void PVPHeroBattle::AddHpByBuff(const Buff& buff, AttributeBase& owner, int amount) {
    PVPEntity* source = SourceOf(buff);
    if (!source) return;
    Pvp(owner).AttackData().AttackId = source->ID();
    PVPDamageUtil::Instance().Note(source, &Pvp(owner), amount, buff.SourceSkill.get(), false);
}

void PVPHeroBattle::ShowBuffEffect(Buff& buff, int effectId, AttributeBase& attacker,
                                   AttributeBase& defense) {
    if (!PVPController::IsRender) return;
    auto* skill = As<PVPSkillBase>(buff.SourceSkill.get());
    // There are two kinds of buff effect. One that takes turns is kept by the role and found again
    // by its config id. The other is an entity of its own, whose id is noted in the buff.
    // HideBuffEffect branches on the same flag, so it mustn't change in between.
    if (buff.IsEffectTakeTurn) {
        if (auto* role = AsKind<PVPEntityRole>(&attacker)) {
            role->AddBuffEffect(effectId, Pvp(attacker), Pvp(defense), skill);
        }
    } else if (const auto* effect =
                   PVPEffects::CreateBuffEffect(effectId, &Pvp(attacker), &Pvp(defense), skill)) {
        buff.EffectId = effect->ID();
    }
}

void PVPHeroBattle::HideBuffEffect(Buff& buff, AttributeBase& owner) {
    if (buff.IsEffectTakeTurn) {
        auto* role = AsKind<PVPEntityRole>(&owner);
        if (role && PVPController::IsRender) role->RemoveBuffEffect(buff.EffectConfigID());
    } else if (PVPEntity* effect = buff.EffectId > 0 ? HeroFight().Get(buff.EffectId) : nullptr) {
        // The end is set on the owner's own clock, not the battle's. If the effect has already
        // gone, Get returns null and nothing happens.
        effect->BaseData().SetDisappear(owner.GetMyTimeNow());
    }
}

void PVPHeroBattle::PlayEffect(int effectId, AttributeBase& owner, ISkillAdpator* skill) {
    PVPEffects::CreateEffectOnEntityById(Pvp(owner), effectId, As<PVPSkillBase>(skill));
}

void PVPHeroBattle::PlayAnimation(AttributeBase& owner, const std::string& clip) {
    if (PVPController::IsRender) PVPRenderCtrl::Instance().PlayAnim(owner.ID(), clip);
}

std::shared_ptr<void> PVPHeroBattle::DrawLine(AttributeBase& from, AttributeBase& to, int effectId) {
    return PVPRenderCtrl::Instance().ShowLine(Pvp(from), Pvp(to), effectId);
}

void PVPHeroBattle::ShowShape(AttributeBase& entity) {
    const PVPComSheep* sheep = Pvp(entity).SheepData();
    // The sheep data must be in place before this call, since the model comes from it; without it
    // the shape stays.
    if (sheep) ChangeModel(entity, ToText(sheep->ModelId));
}

void PVPHeroBattle::RecoverShape(AttributeBase& entity) {
    Pvp(entity).HandleRenderEvent(ConstRenderEvent::RecoverShape, {});
}

void PVPHeroBattle::ChangeModel(AttributeBase& entity, const std::string& resId) {
    Pvp(entity).HandleRenderEvent(ConstRenderEvent::OnChangeShape,
                                  Value::Box(RenderEventChangeShapeData{resId}));
}

IHeroBattle::Entities PVPHeroBattle::GetHeroes(eBattleSide side) {
    // A copy, so the caller can go on looping over it even if heroes leave the field meanwhile.
    // The heroes themselves still belong to the battle.
    Entities heroes;
    for (const auto& [id, hero] : HeroFight().Heroes(side))
        heroes.push_back(hero);
    return heroes;
}

int PVPHeroBattle::GetCampCount(eBattleSide side, int camp) {
    return HeroFight().GetCampCountByBattleSide(side, camp);
}

IHeroBattle::Entities PVPHeroBattle::GetTargets(AttributeBase& entity, int targetId) {
    const auto& targets = PVPTargetMgr::Instance().GetTargets(Pvp(entity), targetId, HeroFight(), false);
    return {targets.begin(), targets.end()};
}

std::unique_ptr<IBattleCondition> PVPHeroBattle::GetConditions(const std::vector<int>& ids) {
    return std::make_unique<PVPConditionCom>(ids);
}

int PVPHeroBattle::SideEnergy(eBattleSide side) {
    return PVPCasting::GetEnergyBySide(static_cast<int>(side));
}

void PVPHeroBattle::AddSideEnergy(eBattleSide side, int count) {
    side == eBattleSide::Attack ? HeroFight().AddEnergyForAtkSide(count)
                                : HeroFight().AddEnergyForDefSide(count);
}

// Gives out the live value: writing to the reference changes the rate in HeroFight() at once. Any
// side but Attack means the defence.
float& PVPHeroBattle::SideEnergyRate(eBattleSide side) {
    return side == eBattleSide::Attack ? HeroFight().AtkEnergyTotalFrameRate
                                       : HeroFight().DefEnergyTotalFrameRate;
}

void PVPHeroBattle::DecreaseActiveSkillCD(AttributeBase& entity, float seconds) {
    if (PVPSkillBase* skill = Pvp(entity).ActiveSkill()) skill->DecreaseCD(seconds, Pvp(entity));
}

void PVPHeroBattle::ResetActiveSkillCD(AttributeBase& entity) {
    if (PVPSkillBase* skill = Pvp(entity).ActiveSkill()) skill->ResetCD(Pvp(entity));
}

std::function<void()> PVPHeroBattle::ChangeSkills(AttributeBase& entity, const std::vector<int>& skillIds) {
    ComPVPSkills* skills = Pvp(entity).SkillData();
    // An entity without skills gets a function that does nothing, so the caller can call the
    // result without a test.
    if (!skills) return [] {};
    // All that the way back needs is copied before Clear empties the holder.
    auto old = skills->AllSkills;
    const auto last = skills->SkillCurrent;
    const int roundCastCount = skills->RoundCastCount, roundCount = skills->RoundCount;
    skills->EndTimeChange(last.get());
    skills->Clear();
    skills->LastCastSkill = last; // goes on to its end
    for (const int id : skillIds)
        skills->AddSkillByID(id, Pvp(entity));
    // Call this to bring the old skills back. It may outlive the hero, hence the Ref, which is
    // tested first. The two counts are restored as they were at the swap: a hero with RoundCount 4
    // is back at 4, whatever was counted with the other skills.
    return [hero = Ref<PVPEntity>(&Pvp(entity)), old = std::move(old), roundCastCount, roundCount] {
        if (!hero) return;
        ComPVPSkills& now = *hero->SkillData();
        now.EndTimeChange();
        now.Clear();
        // The saved entries return under their old trigger types; they aren't made anew from ids,
        // as the temporary ones were.
        for (const auto& [type, group] : old) {
            for (const auto& skill : group)
                now.AddSkill(static_cast<eSkillTriggerType>(type), skill);
        }
        // Comes last, after Clear and the adding, so that neither can touch the restored counts.
        now.RoundCastCount = roundCastCount;
        now.RoundCount = roundCount;
    };
}

void PVPHeroBattle::ResetFear(AttributeBase& entity) {
    PVPComFear* fear = Pvp(entity).FearData();
    if (!fear) return;
    fear->InitFearCenter(Pvp(entity));
    fear->RandomTargetPos(static_cast<float>(entity.FearRadius()));
}

void PVPHeroBattle::RefreshPauseState(AttributeBase& entity) {
    PVPRenderCtrl::Instance().RefeshHeroPauseStateSingle(Pvp(entity));
}

void PVPHeroBattle::MoveBeside(AttributeBase& entity, AttributeBase& other) {
    // Without move data on the other there is no place beside it to look for, and the entity stays
    // where it is.
    if (Pvp(other).MoveData())
        Pvp(entity).SetPos(PVPRoster::GetRolePos(Pvp(other), entity.ID()), HeroFight());
}

namespace {

// How much shorter each next try is when looking for a free end. The place found can thus fall
// short of the best one by up to this much.
constexpr float kPushStep = 0.1f;

// Whether all others are as far from the place as heroes are who fight hand to hand, or will be. The board's
// cells don't tell: those that two heroes cover belong to one of them.
bool HasRoom(const PVPEntity& hero, const Vec3& place) {
    // Measured on the ground, without height. Exactly 3 is enough: another hero at 2.9 blocks the
    // place, one at 3 doesn't.
    constexpr float kRoom = 3;
    const PVPDatas& datas = HeroFight();
    const auto isNear = [&](const PVPEntity& other) {
        const PVPComKnock& knock = other.KnockData();
        // A hero on its way counts where it will land, not where it is now; otherwise two pulled
        // at the same time could end on one spot.
        const Vec3 at = knock.KnockFrames > 0 ? knock.KnockEndPos : other.Position();
        return &other != &hero && !other.IsDead() && UtilMath::PointDistanceIgnoreY(at, place) < kRoom;
    };
    // Partners block a place just as opponents do.
    for (const PVPHeroes* heroes : {&datas.AttackGenerals, &datas.DefenseGenerals}) {
        for (const auto& [id, other] : *heroes)
            if (isNear(*other)) return false;
    }
    return true;
}

// The farthest place with room; elves pull from beside the board, too. One who stands beside its puller
// already stays there.
Vec3 EndOfPull(const PVPEntity& hero, const Vec3& direction, float length) {
    for (; length > 0; length -= kPushStep) {
        const Vec3 end = hero.Position() + direction * length;
        if (HeroFight().mMap.IsWorldPosInMap(end.x, end.z) && HasRoom(hero, end)) return end;
    }
    // No room anywhere: the pull still happens, but ends where it began. EndOfPush returns nothing
    // in that case, and Push then leaves the hero alone.
    return hero.Position();
}

// The farthest free place. None: the hero can't be pushed.
std::optional<Vec3> EndOfPush(const PVPEntity& hero, const Vec3& direction, float length) {
    constexpr float kLongestBoard = 400;
    // Bounds the search below to about 4000 steps, whatever the config says. A speed of 1000 for 2
    // seconds would give 2000 and is cut to 400.
    length = std::min(length, kLongestBoard);
    Vec3 end = hero.Position() + direction * length;
    while (!HeroFight().mMap.IsOpen(end.x, end.z, {hero.ID(), 0})) {
        length -= kPushStep;
        // Put as a negation so that a length that isn't a number ends the loop, too.
        if (!(length > 0)) return {};
        end = hero.Position() + direction * length;
    }
    return end;
}

} // namespace

// Straight away from the source, or towards it but not past it.
void PVPHeroBattle::Push(AttributeBase& source, AttributeBase& target,
                         const Config::ConfigItemCfgTriggerEffect& config) {
    PVPEntity& hero = Pvp(target);
    PVPComKnock& knock = hero.KnockData();
    // One push at a time: a new one is ignored, not added, while the last is still running.
    if (!hero.MoveData() || knock.KnockFrames > 0) return;
    const Vec3 way = hero.Position() - Pvp(source).Position();
    // Height is left out, so the hero moves level and distances are those on the ground.
    const Vec3 ground{way.x, 0, way.z}, away = ground.Normalized();
    const float length = config.pushSpeed * config.pushDuration;
    const bool isPulled = config.isReverseDir == 1;
    // Speed 10 for 0.5 seconds gives a length of 5. A push tries 5 first. A pull from a source 4
    // away is cut to 4, so it can't pass the source; if that source is a living hero, HasRoom
    // shortens it further, to about 1, which leaves 3 between them.
    const std::optional<Vec3> end =
        isPulled ? EndOfPull(hero, -away, std::min(length, ground.Length())) : EndOfPush(hero, away, length);
    if (!end) return;
    knock.KnockStartPos = hero.Position();
    knock.KnockEndPos = *end;
    knock.KnockCurve = {};
    // Above 0, KnockFrames marks the hero as on its way, both for the test at the top and for
    // HasRoom, which then relies on KnockEndPos. Set them together.
    knock.KnockFrames = knock.KnockTotalFrames = UtilBattle::GetFrameByTime(config.pushDuration);
    knock.IsPulled = isPulled;
}

void PVPHeroBattle::RebornDeadRole(AttributeBase& entity, float hpPercent, ISkillAdpator* skill) {
    PVPRoster::RebornDeadRole(&Pvp(entity), hpPercent, skill);
}

} // namespace Orvan
