/*
 * Drives one skill through its cycle, a step for each Execute: enter, store if the row asks for
 * it, cast, and on Clear go back to the start, where the wait begins. All timing compares the
 * battle's current frame with the frames noted at those points, so a skipped Clear means that no
 * new wait starts. CastCount decides which casts set off something extra or belong to OtherSkill,
 * and it goes up before anything asks about the current cast. Selecting, casting and hits share
 * AttackTargets, which holds ids and not entities.
 */
#include "battle/behaviour/skills/PVESkill.h"

#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/targets/NewTargetMgr.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/Presentation.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeEnemy.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "core/util/UtilMath.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PVESkill)

using UtilBattle::GetFrameByTime;

PVESkill::PVESkill(int id) : SkillBase(id), SkillType(static_cast<eSkillType>(Config().skillType)) {}

// The tower's extra range goes only to its normal skill and its talents; other skills keep the
// configured range even when they have a tower.
float PVESkill::AttackRange() const {
    const bool isTowers = SkillType == eSkillType::TowerNormalSkill || IsTalentSkill();
    return mOwnerTower && isTowers ? mConfigAttackRange + mOwnerTower->ExtraAttackRange()
                                   : mConfigAttackRange;
}

// Passes down the chain of other skills, which therefore must not lead back to this one, or the
// calls would not end.
void PVESkill::SetOwnerTower(AttributeTower* tower) {
    mOwnerTower = tower;
    if (OtherSkill) OtherSkill->SetOwnerTower(tower);
}

bool PVESkill::IsActive() const {
    return SkillType == eSkillType::ActiveSkill1 || SkillType == eSkillType::ActiveSkill2;
}

bool PVESkill::IsCanSelectStealthMode() const {
    return SkillType != eSkillType::TowerNormalSkill && !IsTalentSkill();
}

// Whether it can be cast

bool PVESkill::IsVaildCast(AttributeEntity& owner, BattleDatas&) {
    if (IsActive() && !owner.IsCanCastActiveSkill()) return false;
    if (!owner.IsCanReleaseSkill()) return false;
    // Energy skills go by the tower's energy alone and point skills by a near, unused point. The
    // wait and LimitCastCount hold only for the rest: with a limit of 2, casts pass at CastCount 0
    // and 1 and are refused at 2.
    switch (TriggerType) {
    case eSkillCastType::Energy:
        return IsValidEnergy();
    case eSkillCastType::SkillPoint:
        return FindCastPoint(owner) != Points.end();
    default:
        return !IsWaitTime() && (LimitCastCount == 0 || CastCount < LimitCastCount);
    }
}

bool PVESkill::IsWaitTime() const {
    if (TriggerType == eSkillCastType::Energy) return !IsValidEnergy();
    // With a wait of 30 that began at frame 100, frame 129 still waits and frame 130 is free.
    return BattleModel::Instance().Now < CurrentWaitFrame + CalcWaitFrame();
}

bool PVESkill::IsValidEnergy() const {
    return mOwnerTower && mOwnerTower->CurEnergy() >= NeedEnergy;
}

std::vector<int>::const_iterator PVESkill::FindCastPoint(const AttributeEntity& attr) const {
    const BattleMap& map = BattleProxy::Instance().Map;
    return std::find_if(Points.begin(), Points.end(), [&](int index) {
        // Within one unit, height included. The first such point in the list wins, even if a later
        // one is nearer.
        return (map.GetBirthPoint(index) - attr.PosCurrent()).LengthSquared() <= 1;
    });
}

int PVESkill::GetRealProbability() const {
    if (!IsTalentSkill() || !mOwnerTower) return Probability;
    // A tower can lower the chance as well: 20 with -30 from the tower gives 0, not -10.
    return std::max(Probability + mOwnerTower->TalentCastProbablity(), 0);
}

bool PVESkill::IsTriggerAtkCount(int cast) const {
    // Zero is ruled out first, as it can't be a divisor. With 3, casts 3, 6 and 9 match, and so
    // does 0.
    return atkCountTrigger != 0 && cast % atkCountTrigger == 0;
}

bool PVESkill::IsOtherSkillAt(int cast) const {
    // `cast > 0` matters before the first cast: 0 divides evenly by any trigger, and
    // IsOtherSkillNow would hand over to the other skill although nothing has been cast.
    return OtherSkill && atkCountType == eAttackCountTrigger::CastAnotherSkillForEveryType && cast > 0 &&
           IsTriggerAtkCount(cast);
}

bool PVESkill::TryCastCheck(AttributeEntity& owner, BattleDatas& data, int ran) {
    // The target comes last, so a skill that is not ready or fails its chance is not asked to
    // choose anybody. A chance of 30 passes for a `ran` of 30 and below.
    return IsVaildCast(owner, data) && GetRealProbability() >= ran && SelectTarget(owner, data);
}

// The cycle

void PVESkill::Execute(AttributeEntity& attr, BattleDatas& datas) {
    if (attr.Category == eEntityCategory::Enemy) attr.IsModify = true;
    switch (mState) {
    case eSkillState::SkillEnter:
        // The point is used up on entering, before any storing, so a cast that is broken off while
        // storing has spent it too.
        if (TriggerType == eSkillCastType::SkillPoint) {
            if (const auto point = FindCastPoint(attr); point != Points.end()) Points.erase(point);
        }
        LastTime = BattleModel::Instance().Now;
        if (Config().storageTime > 0) {
            mState = eSkillState::SkillStoring;
        } else {
            DoCastSkill(attr, datas);
        }
        if (const int effect = Config().effectStorage; effect != 0) {
            // Held until Clear, which has it deleted, so it lasts through the cast as well as the
            // storing. It is also made when there is nothing to store.
            _storingEffect =
                UtilEffect::CreateEffect(effect, &attr, &attr, SkillConfigId, attr.PosCurrent(), 1);
        }
        break;
    case eSkillState::SkillCasting:
        // CastCount includes the running cast by now, so this gives the same answer as CastInTurn
        // had with CastCount + 1. While the other skill has its turn, this kind's own steps rest.
        if (!IsOtherSkillNow()) ExecuteCasting(attr, datas);
        break;
    case eSkillState::SkillStoring:
        if (IsStoringEnd(datas)) DoCastSkill(attr, datas);
        break;
    }
}

void PVESkill::DoCastSkill(AttributeEntity& attr, BattleDatas& datas) {
    CastBefore(attr, datas);
    mState = eSkillState::SkillCasting;
    CastInTurn(attr, datas);
    // Set last, so that during the cast FramesFromLastCast still counts from the one before.
    CurrentExecuteFrame = BattleModel::Instance().Now;
}

void PVESkill::CastInTurn(AttributeEntity& attr, BattleDatas& datas) {
    // The coming cast isn't counted yet, hence the + 1. With a trigger of 3, casts 1 and 2 are
    // this skill's own and the third goes to the other.
    if (!IsOtherSkillAt(CastCount + 1)) {
        Cast(attr, datas);
        return;
    }
    CurrentAtkCount = 0; // a cast that is still going on is over
    // Counted here but not paid: the other skill's own Cast pays, by its own trigger type.
    CountCast(attr);
    OtherSkill->ActivePos = AimPoint(attr); // some need it besides targets of their own
    SelectTargetOfOther(attr, datas);       // it was this skill that was chosen
    CastOther(attr, datas);
}

bool PVESkill::SelectTargetOfOther(AttributeEntity& owner, BattleDatas& datas) {
    // Targets handed over by CastOther would otherwise still be in the list, and the check for an
    // empty one below would take them for the other skill's own choice.
    if (mIsOtherAimedByThis) OtherSkill->ClearAttackTargets(); // those of the last time
    const bool isReady = OtherSkill->SelectTarget(owner, datas);
    // It has chosen nobody, and not for want of somebody in its reach.
    mIsOtherAimedByThis = OtherSkill->AttackTargets.empty() && (isReady || OtherSkill->TargetConfigId == 0);
    return isReady;
}

// Goes straight to CastInTurn, so the other skill neither stores nor runs its CastBefore. It may
// in turn pass the cast on to an other skill of its own.
void PVESkill::CastOther(AttributeEntity& owner, BattleDatas& datas) {
    if (mIsOtherAimedByThis) {
        OtherSkill->AttackTargets = AttackTargets;
        OtherSkill->ActivePos = AimPoint(owner);
    }
    OtherSkill->CastInTurn(owner, datas);
}

Vec3 PVESkill::AimPoint(const AttributeEntity& owner) const {
    // An energy skill of the defending side keeps the chosen ActivePos even when it has a target.
    // The rest aim at their main target and fall back to ActivePos without one.
    const AttributeEntity* target = IsActiveSkillSelectTheTarget(owner) ? nullptr : AttackTarget();
    return target ? target->PosCurrent() : ActivePos;
}

bool PVESkill::Cast(AttributeEntity& attr, BattleDatas& datas) {
    // Counts of 0 and 1 both mean the first shot. A kind that shoots several times must have the
    // count at 2 or more from its second shot on, or that shot is counted and paid again.
    const bool isLaterShot = CurrentAtkCount > 1; // of a cast that has been counted and paid
    if (!isLaterShot) {
        CountCast(attr);
        PayForCast(attr);
    }
    if (ComPVESkills* skills = attr.Skills.get()) {
        // Written again for each shot, because all skills of the owner share these fields and
        // another may have cast in between.
        skills->AnimationRenderFactor = RenderFactor;
        skills->AnimationName = AnimationName;
        skills->CurrentConfigAnimTime = ConfigAnimTime;
        // A factor of 0.8 and an animation of 1.5 seconds give the frames of 1.2 seconds.
        ExecuteToIdleFrames = GetFrameByTime(RenderFactor * ConfigAnimTime);
    }
    if (!isLaterShot) {
        if (!datas.IsGuaji) {
            IBattleViews::Get().PlayAudio(Config().castAudio);
            IBattleViews::Get().PlayAudio(Config().castVoice);
        }
        CheckBuffForAlly(attr, datas);
        if (attr.Skills) attr.Skills->AddCastCountByProbalility();
    }
    ChangeAnimation(attr);
    Presentation::PlayCamShake(CamShakeIdForCast, CamShakeDelayForCast);
    // Sent last, so that listeners find the cast counted and paid and its animation under way.
    if (!isLaterShot) Facade::Channel(NotifyCtrl).DispatchCSAndLua(ConstCtrl::SkillCastEvent, Self(this));
    return false;
}

void PVESkill::CountCast(AttributeEntity& attr) {
    // Done once, and before the trigger is sent, so that the effects can already answer to the
    // first cast.
    if (!std::exchange(mIsInit, true)) InitTriggerEffect(attr);
    attr.SendTrigger<TriggerTimeCastSkill>();
    // Has to happen before the buffs are looked at: CheckBuffForAlly and GetHitBuffs ask
    // IsTriggerAtkCount about the cast that is running.
    ++CastCount;
    IsFirstCast = false;
}

void PVESkill::PayForCast(AttributeEntity& attr) {
    if (mOwnerTower) mOwnerTower->UpdateComboFrame();
    if (TriggerType == eSkillCastType::Energy && mOwnerTower) {
        // Takes the price without checking it, which is left to IsVaildCast: 75 energy at a price
        // of 60 leaves 15.
        mOwnerTower->SetCurEnergy(mOwnerTower->CurEnergy() - NeedEnergy);
        SpeechBubbles::ClearBubbleByID(attr.ID());
    }
    if (!attr.Is(EntityKind::Affect)) {
        BattleProxy::Instance().DamageRecord.AddHeroSkillRecord(attr.ConfigId(), SkillConfigId);
    }
}

bool PVESkill::IsAllyBuffNow() {
    // Without a count every cast gives the buffs, whatever atkCountType says.
    if (atkCountTrigger <= 0) return true;
    if (atkCountType == eAttackCountTrigger::AllyBuff) return IsTriggerAtkCount();
    if (atkCountType != eAttackCountTrigger::AllyBuffWithTimeCheck) return false;
    // front() needs at least one buff; CheckBuffForAlly has already returned when there is none.
    const auto* buff = Config::ConfigMgr::GetBuffConfig().GetItem(Config().allyBuff.front());
    const int duration = buff ? GetFrameByTime(buff->duration) : 0;
    if (BattleModel::Instance().Now - lastAttackCountTriggerTime > duration) return IsTriggerAtkCount();
    lastAttackCountTriggerTime = BattleModel::Instance().Now;
    return true;
}

void PVESkill::CheckBuffForAlly(AttributeEntity& owner, BattleDatas& datas) {
    const std::vector<int>& buffs = Config().allyBuff;
    if (buffs.empty() || !IsAllyBuffNow()) return;
    const auto add = [&](AttributeEntity& ally) {
        if (ally.IsDead()) return;
        // The radius itself still counts as inside. The owner is at distance 0, so it gets the
        // buffs too if it is in the list walked below.
        if (Vec3::Distance(ally.PosCurrent(), owner.PosCurrent()) > Config().allyRadius) return;
        for (const int id : buffs)
            BuffMgr::AddBuff(id, owner, ally, nullptr, datas);
    };
    if (owner.Side == eBattleSide::Defense) {
        datas.Towers.ForEach(add);
    } else {
        datas.Attacks.ForEach(add);
    }
}

void PVESkill::CastBefore(AttributeEntity& owner, BattleDatas& datas) {
    // The buffs go by the player's SkillCurrent, which need not be this skill. Other owners get
    // none here.
    const auto current = owner.Is(EntityKind::Player) && owner.Skills ? owner.Skills->SkillCurrent : nullptr;
    if (current) BuffMgr::AddBuffBySkillBefore(current->SkillConfigId, owner, owner, this, datas);
}

void PVESkill::CastAfter(AttributeEntity& owner, BattleDatas&) {
    const auto current = owner.Is(EntityKind::Player) && owner.Skills ? owner.Skills->SkillCurrent : nullptr;
    if (current) BuffMgr::AddBuffBySkillAfter(current->SkillConfigId, owner, owner, this);
}

void PVESkill::Clear(AttributeEntity& owner, BattleDatas& datas) {
    // Looks at the state before it is reset. A skill cleared while storing has had no CastBefore,
    // so it gets no CastAfter either.
    if (mState == eSkillState::SkillCasting) CastAfter(owner, datas);
    mState = eSkillState::SkillEnter;
    // The wait counts from here and not from the start of the cast, so clearing again starts it
    // anew.
    CurrentWaitFrame = BattleModel::Instance().Now;
    CurrentAtkCount = 0;
    if (const Ref<AttributeEffect> effect = std::exchange(_storingEffect, nullptr)) {
        IBattleViews::Get().SafeDeleteEntity(*effect);
    }
}

void PVESkill::ChangeAnimation(AttributeEntity& owner) {
    constexpr int kActive = 4; // as the rows have it
    owner.ForceChangeAnimation(Config().skillType == kActive ? eAnimationState::ActiveSkill
                                                             : eAnimationState::Attack);
}

bool PVESkill::IsExecuteTime() const {
    // The -1 of a skill that was not cast yet must be ruled out: at frame 0 with 10 frames to
    // execute, 0 < 9 would pass for a running cast.
    return CurrentExecuteFrame >= 0 && BattleModel::Instance().Now < CurrentExecuteFrame + CalcExeuteFrame();
}

bool PVESkill::IsCasting(BattleDatas&) const {
    return IsExecuteTime() || IsStoring();
}

bool PVESkill::IsStoringEnd(BattleDatas&) const {
    return BattleModel::Instance().Now >= LastTime + GetFrameByTime(Config().storageTime);
}

int PVESkill::FramesFromLastCast() const {
    return BattleModel::Instance().Now - CurrentExecuteFrame;
}

int PVESkill::CalcExeuteFrame() const {
    // The lower limit applies after attack speed has scaled the frames: 0.6 with a minimum of 1
    // gives 1, however fast the tower is.
    return RoundEvenToInt(std::max(ExecuteFrame, static_cast<float>(MinExecuteFrame)));
}

int PVESkill::CalcWaitFrame() const {
    // With a usual wait of 30, a first-cast value of 20 makes the first wait 50, 0 leaves it at 30
    // and -1 drops it. Later casts wait 30.
    if (IsFirstCast && FirstCastWaitFrames < 0) return 0;
    const int wait = RoundEvenToInt(std::max(WaitFrame, static_cast<float>(MinWaitTime)));
    return IsFirstCast ? wait + FirstCastWaitFrames : wait;
}

// Targets

bool PVESkill::SelectTarget(AttributeEntity&, BattleDatas&) {
    // The base chooses nobody, so its TryCastCheck fails unless a kind overrides this.
    return false;
}

bool PVESkill::IsVaildTarget(AttributeEntity&, BattleDatas&) {
    return false;
}

bool PVESkill::IsVaildTarget(AttributeEntity& owner) {
    // In a cast that belongs to the other skill, that one knows the targets, so the question goes
    // there. The same holds for SetOrientation.
    if (IsOtherSkillNow()) return OtherSkill->IsVaildTarget(owner);
    throw NotImplemented("the skill can't be asked for its target: " + ToText(SkillConfigId));
}

void PVESkill::SetOrientation(AttributeEntity& owner) {
    if (IsOtherSkillNow()) return OtherSkill->SetOrientation(owner);
    throw NotImplemented("the skill turns to nobody: " + ToText(SkillConfigId));
}

bool PVESkill::IsVaildTarget(AttributeEntity& owner, AttributeEntity* target) const {
    // Has to come first, as the checks below read the target.
    if (!target || target->IsDead() || target->IsDeleteFun()) return false;
    const AttributeEnemy* monster = IsCanSelectStealthMode() ? nullptr : AsKind<AttributeEnemy>(target);
    if (monster && monster->IsInStealthMode()) return false;
    return UtilBattle::IsCanAttack(owner, *target) && IsVaildRange(owner, target);
}

bool PVESkill::IsVaildRange(AttributeEntity& owner, AttributeEntity* target) const {
    if (!target) return false;
    const float distance = UtilMath::PointDistanceIgnoreY(owner.PosCurrent(), target->PosCurrent());
    // Height is ignored and the target's edge is enough: with a range of 5 and a hit radius of
    // 0.5, a centre 5.4 away is in reach and one at exactly 5.5 is not. The inner ring plays no
    // part here.
    return distance < AttackRange() + target->HitRadius();
}

void PVESkill::SetAttackTarget(const AttributeEntity& entity) {
    AttackTargets.assign(1, entity.ID());
}

AttributeEntity* PVESkill::AttackTarget() const {
    // Looked up by id on every call, so callers have to expect null even while the list holds an
    // id.
    return AttackTargets.empty() ? nullptr : BattleProxy::Instance().Datas.GetEntity(AttackTargets.front());
}

bool PVESkill::IsActiveSkillSelectTheTarget(const AttributeEntity& owner) const {
    return TriggerType == eSkillCastType::Energy && owner.Side == eBattleSide::Defense;
}

bool PVESkill::IsForSkillAttack(const AttributeEntity& attr) {
    return !attr.IsDestory && !attr.IsDead() && attr.Category != eEntityCategory::Npc;
}

// Hits

void PVESkill::Record_Attack_Target(int target_id) {
    // Hits on 7, 7 and 9 give 1, 2 and 1.
    SameTargetHitCount = target_id == last_attack_target_id ? SameTargetHitCount + 1 : 1;
    last_attack_target_id = target_id;
}

std::span<const int> PVESkill::GetHitBuffs(std::span<const int> buffArr) const {
    // HitBuff gives its buffs only on the casts that match the count, AddRandomBuff gives one of
    // them, and other types give all. The result points into the caller's array and must not
    // outlive it.
    if (atkCountType == eAttackCountTrigger::HitBuff && !IsTriggerAtkCount()) return {};
    if (atkCountType != eAttackCountTrigger::AddRandomBuff || buffArr.empty()) return buffArr;
    return buffArr.subspan(static_cast<std::size_t>(PRandom::PVERange(0, static_cast<int>(buffArr.size()))),
                           1);
}

void PVESkill::AddBullect(AttributeEntity& bullet) {
    BullectList.emplace_back(&bullet);
}

void PVESkill::RemoveBullect(const AttributeEntity& bullet) {
    // Also sweeps out entries whose bullet is gone already.
    std::erase_if(BullectList, [&](const Ref<AttributeEntity>& held) { return !held || held == &bullet; });
}

bool PVESkill::IsCheckTotalDamage() const {
    return TriggerType == eSkillCastType::Energy || (Source && Source->Is(EntityKind::ArtifactSkill));
}

bool PVESkill::IsShowTotalDamageNow() const {
    // An entry whose bullet is gone counts as landed, so one that was not removed doesn't hold up
    // the sum. An empty list passes too.
    return IsCheckTotalDamage() && std::none_of(BullectList.begin(), BullectList.end(),
                                                [](const auto& bullet) { return bullet.get() != nullptr; });
}

// Attack speed and displays

void PVESkill::RefreshAttackSpeed() {
    if (!mOwnerTower) return;
    RenderFactor = UtilBattle::GetAttackSpeedRatio(SkillConfigId, mOwnerTower->AttackSpeed());
    // Starts from the configured frames and not from the present ones, so repeated calls don't add
    // up: 30 at a ratio of 0.5 stays 15.
    ExecuteFrame = RenderFactor * static_cast<float>(ConfigExecuteFrame);
    WaitFrame = RenderFactor * static_cast<float>(ConfigWaitFrame);
}

int PVESkill::CDFrame() const {
    int left = 0;
    if (mState == eSkillState::SkillEnter)
        left = CalcWaitFrame() + CurrentWaitFrame - BattleModel::Instance().Now;
    if (mState == eSkillState::SkillCasting) {
        // With 10 frames to execute and 30 to wait, a cast at frame 100 has 35 left at frame 105.
        // While storing, the answer is 0.
        left = CalcExeuteFrame() + CalcWaitFrame() + CurrentExecuteFrame - BattleModel::Instance().Now;
    }
    return std::max(left, 0);
}

int PVESkill::NextSkillFrameCount() const {
    return IsCasted() ? CalcWaitFrame() + CalcExeuteFrame() : CalcWaitFrame();
}

int PVESkill::NextSkillProgressFrameCount() const {
    // Has to count from the start that fits NextSkillFrameCount: the cast for both times together,
    // or the wait for the wait alone. PercentCD divides one by the other.
    return BattleModel::Instance().Now - (IsCasted() ? CurrentExecuteFrame : CurrentWaitFrame);
}

float PVESkill::PercentCD() const {
    if (TriggerType == eSkillCastType::Energy) {
        // A price of 0 counts as full and is kept out of the division. Otherwise 45 energy of 60
        // gives 0.75.
        if (!mOwnerTower || NeedEnergy <= 0) return mOwnerTower ? 1.0f : 0.0f;
        return static_cast<float>(mOwnerTower->CurEnergy()) / static_cast<float>(NeedEnergy);
    }
    const int total = NextSkillFrameCount();
    // With nothing to wait for, the skill shows as ready, and there is no division by 0.
    if (total <= 0) return 1;
    return static_cast<float>(std::clamp(NextSkillProgressFrameCount(), 0, total)) /
           static_cast<float>(total);
}

std::string PVESkill::LogSkill() const {
    std::string text = fmt::format("skill id:{}\n技能类型:{}\n触发类型:{}\n", SkillConfigId, GetType().Name(),
                                   EnumName(TriggerType));
    for (const int point : Points)
        text += fmt::format("skill 固定点:{}\n", point);
    return text + fmt::format("攻击范围: {}\n配置执行时间:{}\n当前执行时间:{}\n配置次数:{}\n当前次数:{}\n",
                              AttackRange(), ConfigExecuteFrame, CurrentExecuteFrame, ConfigAtkCount,
                              CurrentAtkCount);
}

void PVESkill::LoadRenderConfig() {
    mSkillRenderConfig = UtilBattle::GetPVE_SkillRenderConfig(SkillConfigId);
    if (const ConfigSkillRenderItem* item = mSkillRenderConfig) {
        mBulletRenderConfig = &item->MainBullet;
        ConfigAnimTime = item->AttackTime;
        AnimationName = item->Action;
        if (IsActive()) {
            // Only active skills take this time from the render row. It overwrites ExecuteFrame
            // unscaled, so RefreshAttackSpeed has to run afterwards for attack speed to count.
            ConfigExecuteFrame = GetFrameByTime(item->ExecuteTime);
            ExecuteFrame = static_cast<float>(ConfigExecuteFrame);
        }
        CamShakeIdForCast = item->CastCamShakeId;
        CamShakeDelayForCast = item->CastCamShakeDelay;
        CamShakeIdForHit = item->HitCamShakeId;
        CamShakeDelayForHit = item->HitCamShakeDelay;
        return;
    }
    // Without a render row, the skill's own row gives the animation and the shake; ConfigAnimTime
    // and the bullet's render data stay as they were.
    AnimationName = Config().action;
    CamShakeIdForCast = Config().cameraShakeID;
    if (CamShakeIdForCast == 0) return;
    const auto* shake = Config::ConfigMgr::GetCameraShakeConfig().GetItem(CamShakeIdForCast);
    if (shake) CamShakeDelayForCast = shake->delayTime;
}

const Config::ConfigItemCfgBullet& PVESkill::BulletConfig() const {
    // One shared row of defaults, static so that the returned reference stays valid.
    static const Config::ConfigItemCfgBullet none;
    const int id = Config().buttleId;
    const auto* row = id > 0 ? Config::ConfigMgr::GetBulletConfig().GetItem(id) : nullptr;
    return row ? *row : none;
}

AttributeBase* PVESkill::GetSource() const {
    // The tower or null, and not the field `Source`, which IsCheckTotalDamage reads.
    return OwnerTower();
}

eAttackDamageType PVESkill::GetDamageType() const {
    // The tower's type goes before the skill's own.
    return mOwnerTower ? mOwnerTower->DamageType : DamageType;
}

} // namespace Orvan
