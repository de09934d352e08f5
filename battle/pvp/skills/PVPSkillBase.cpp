/*
 * Takes one skill through its cycle: Enter while idle, then Begin, Runing and End, and back to
 * Enter. Cast opens the cycle and starts the cooldown; Frame then drives the events of the acting
 * skill, which may be the subskill, and closes the cast. The cooldown is not counted down but
 * worked out from CastFrame and the owner's current frame, except during the wait at the start of
 * a battle, when initCastFrame rules. Working frame values are scaled by attack speed from the
 * stored configuration values.
 */
#include "battle/pvp/skills/PVPSkillBase.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/damage/PVPBulletUtil.h"
#include "battle/pvp/entities/PVPEntityBullet.h"
#include "battle/pvp/entities/PVPEntityRole.h"
#include "battle/pvp/skills/AttackCountKinds.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPEvents.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/pvp/targets/PVPTargetMgr.h"
#include "battle/shared/HeroSkillRecord.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

using UtilBattle::GetFrameByTime;

ORVAN_DEFINE(PVPSkillBase)

namespace {

// Merges the render configuration with the skill's row. For the fields passed through either, 0
// means not set and the row's value or the constant steps in, so a render configuration cannot
// force a 0 over a row that has a value. The other fields are taken as they are.
PVPSkillLook LookOf(const ConfigSkillRenderItem& render, const Config::ConfigItemCfgSkill& row) {
    const auto either = [](auto value, decltype(value) otherwise) { return value == 0 ? otherwise : value; };
    return {
        .ConfigSkillName = render.Action,
        .AnimTime = render.AttackTime,
        .CamShakeIdForCast = render.CastCamShakeId,
        .CamShakeIdForHit = either(render.CamShakeIdForHit, row.CamShakeIdForHit),
        .CamShakeDelayForCast = render.CastCamShakeDelay,
        .CamShakeDelayForHit = either(render.CamShakeDelayForHit, row.CamShakeDelayForHit),
        .DamageTipDelay = render.DamageTipDelay,
        .ActiveSkillBgIndex = either(render.ActiveSkillBgIndex, row.ActiveSkillBgIndex),
        .PauseTime = either(render.PauseTime, ConstPVP::PVP_PAUSE_TIME),
        .ScaleTimeToMax = either(render.ScaleTimeToMax, row.scaleTimeToMax),
        .ScaleTimeToMin = either(render.ScaleTimeToMin, row.scaleTimeToMin),
        .ScaleDuration = either(render.ScaleDuration, row.scaleDuration),
        .ScaleFactor = either(render.ScaleFactor, row.scaleFactor),
        .CamFocusFOV = either(render.CamFocusFOV, row.CamFocusFOV),
        .CamFocusDuration = either(render.CamFocusDuration, row.CamFocusDuration),
        .CamFocusDurationExit = either(render.CamFocusDurationExit, row.CamFocusDurationExit),
        .CamFocusDurationStay = either(render.CamFocusDurationStay, row.CamFocusDurationStay),
    };
}

} // namespace

// Members are initialized in the order of their declaration, so AtkCountTriggerType has to be
// declared before mCountKind, which reads it. The render configuration is applied in the body,
// once mRenderConfig is set.
PVPSkillBase::PVPSkillBase(int id)
    : SkillBase(id),
      AttackRange(Config().attackRange),
      AtkCountTriggerType(static_cast<eAttackCountTrigger>(Config().atkCountType)),
      AtkCountTrigger(Config().atkCountTrigger),
      ActiveSkillMaskType(static_cast<eActiveSkillMaskType>(Config().activeSkillMaskType)),
      DamageFormula(static_cast<eDamageFormula>(Config().formulatype)),
      SkillType(Config().skillType),
      IsStartSkillWithEffect(Config().IsStartSkillWithEffect == 1),
      CastEnergyCost(Config().pvpNeedEnergy),
      mCountKind(AttackCountKind::Of(AtkCountTriggerType)),
      mRenderConfig(UtilBattle::GetPVP_SkillRenderConfig(id)),
      initCastFrame(GetFrameByTime(Config().skillstartTime)) {
    Probability = Config().probability;
    LoadRenderConfig();
}

PVPSkillBase::~PVPSkillBase() = default;

void PVPSkillBase::LoadRenderConfig() {
    const auto& row = Config();
    // Stands in for a missing render configuration and carries only the row's action name.
    ConfigSkillRenderItem none;
    none.Action = row.action;
    const ConfigSkillRenderItem& render = mRenderConfig ? *mRenderConfig : none;
    static_cast<PVPSkillLook&>(*this) = LookOf(render, row);
    // The render time replaces the execution time, and the wait gives up the difference. With a
    // wait of 3 seconds, an execution of 1 and an ExeTime of 1.5, the wait becomes 2.5 and the
    // cycle stays at 4.
    if (render.ExeTime > 0) { // of the same cycle
        InitCdData(row.waitTime + row.implementTime - render.ExeTime, render.ExeTime);
    } else {
        InitCdData(row.waitTime, row.implementTime);
    }
}

// Stores the frames at normal speed and copies them to the working values. RefreshAttackSpeed has
// to run again afterwards if the owner's speed is to count.
void PVPSkillBase::InitCdData(float waitCD, float exeCD) {
    ConfigExecuteFrame = GetFrameByTime(exeCD);
    ConfigWaitFrame = GetFrameByTime(waitCD);
    SetConfigCD(static_cast<float>(ConfigExecuteFrame), static_cast<float>(ConfigWaitFrame));
}

void PVPSkillBase::SetConfigCD(float exeFrame, float cd) {
    ExecuteFrame = exeFrame;
    WaitFrame = cd;
}

// Effects from a render configuration start at frame 0; those given only by id start at frame 30,
// before the attack speed is applied.
void PVPSkillBase::CreateEvent() {
    constexpr int kStart = 30;
    if (mRenderConfig) {
        for (const SkillFxConfig& fx : mRenderConfig->FxList)
            AddEvent(std::make_unique<PVPEventCreateAttackEffect>(fx));
    } else {
        for (const int id : Config().effect)
            AddEvent(std::make_unique<PVPEventCreateAttackEffect>(kStart, id));
    }
}

void PVPSkillBase::CreateBulletEvent() {
    const auto* bullet = Config::ConfigMgr::GetBulletConfig().GetItem(Config().buttleId);
    // A missing bullet row and types below 2 both count as an ordinary attack.
    CreateBulletEvent(bullet && bullet->bulletType >= 2 ? static_cast<ePVPBulletType>(bullet->bulletType)
                                                        : ePVPBulletType::Attack);
}

void PVPSkillBase::CreateBulletEvent(ePVPBulletType bulletType) {
    AddEvent(std::make_unique<PVPEventCreateBullet>(Config().buttleId, bulletType, GetMainBulletHangPoint(),
                                                    GetMainBulletRenderData()));
}

PVPEntityBullet* PVPSkillBase::Shoot(PVPEntity& en, int targetId, ePVPBulletType bulletType, int point,
                                     PVPDatas& datas, int delay) {
    PVPEntityBullet* bullet = PVPBulletUtil::CreateBullet(en, targetId, Config().buttleId, *this, bulletType,
                                                          point, GetMainBulletRenderData(), datas, delay);
    bullet->IsLaterShot = delay > 0;
    return bullet;
}

bool PVPSkillBase::Init(PVPEntity& en) {
    // The flag is set before the trigger effect is registered, so later calls, even from within
    // InitTriggerEffect, cannot register it twice.
    if (std::exchange(mIsInit, true)) return false;
    InitTriggerEffect(en);
    return true;
}

bool PVPSkillBase::IsCanCast(PVPEntity& en, bool isCheckState) {
    return mState == SkillState::Enter && GetRemainCDFrame(en) == 0 && IsEntityCanCast(en, isCheckState);
}

// The ban on other than normal skills while charmed holds even when the caller skips the state
// check.
bool PVPSkillBase::IsEntityCanCast(PVPEntity& en, bool isCheckState) const {
    return (!isCheckState || IsCanCastByCheckState(en)) && (!en.IsCharmed() || IsNormalSkill());
}

bool PVPSkillBase::IsCanCastByCheckState(PVPEntity& en) const {
    if (en.IsStunning() || en.FearRadius() > 0 || en.SheepStateCount > 0) return false;
    if (en.IsCharmed() && !IsNormalSkill()) return false;
    if (en.KnockData().KnockFrames > 0) return false;
    // The field is a counter: above 0, just normal and die skills pass. A charmed hero has already
    // been turned away with his die skill above.
    return en.IsOnlyCanCastNormalAndDieSkill <= 0 || IsNormalSkill() || IsDieSkill();
}

bool PVPSkillBase::IsOwnerCanCastSkill() const {
    return !SourceEntity || IsEntityCanCast(*SourceEntity, true);
}

void PVPSkillBase::SetSkillRenderParam(ComPVPSkills& comSkill) {
    const PVPSkillBase& skill = Acting();
    comSkill.LastSkillId = skill.SkillConfigId;
    comSkill.SkillAnimTime = skill.AnimTime;
    const std::string& name = skill.GetSkillAnimName();
    // A skill without an animation name leaves the former SkillName in place.
    if (!name.empty()) comSkill.SkillName = name;
    comSkill.AnimationRenderFactor = skill.RenderFactor;
}

// Starts the skill without asking whether it may be cast; that is for the caller to check. The
// events do not run here: the state becomes Begin, and the next Frame starts them.
void PVPSkillBase::Cast(PVPEntity& en, PVPDatas& datas) {
    const auto& row = Config();
    ComPVPSkills& skills = *en.SkillData();
    SetSkillRenderParam(skills);
    en.QueueTrigger<TriggerTimeCastSkill>();
    if (ConstPVP::LOGBattle) {
        UtilBattle::Log("【skill】 frame  " + ToText(en.Now()) + " id " + ToText(en.ID()) + en.ToText() +
                            " cast " + ToText(SkillConfigId) + " " + LogSkill() + " CastFrame " +
                            ToText(CastFrame) + " waitframe " + ToText(WaitFrame) + " execd " +
                            ToText(ExecuteFrame),
                        eLogType::PVP);
    }
    mIsCasted = true;
    // Remembered because IsBrokenOff stops only skills that were begun alive; one cast by a dead
    // hero has to run to its end.
    mIsCastAlive = !en.IsDead();
    // A passive skill leaves the current one running. The former skill is cleared before this one
    // takes its place and its state is set, so a skill that follows itself is not wiped after it
    // has begun.
    if (SkillTriggerType != eSkillTriggerType::Passive) {
        if (skills.SkillCurrent) skills.SkillCurrent->Clear();
        skills.SkillCurrent = KeepSkill(this);
    }
    mState = SkillState::Begin;
    IsAddHp = true;
    // Raised before the count triggers run, so they see this cast included, as do the bullet
    // events later.
    ++CastCount;
    ExecuteToIdleFrames = GetFrameByTime(AnimTime);
    _doForAtkCountTriggerAtCast(en, datas);
    if (!mCountKind.isAllyBuffAtHit) CheckAddAllyBuff(en, datas);
    CheckAddEnemyBomb(en, datas);
    if (SubSkill) {
        // The subskill does not go through Cast itself, so it gets the alive flag and its own
        // targets here.
        SubSkill->mIsCastAlive = mIsCastAlive;
        PVPSkillMgr::SelectTargetsByCastSkill(SubSkill->TargetList, SubSkill->GetTargetID(en), en, datas);
    }
    PVPEffects::PlayAudio(row.castAudio);
    PVPEffects::PlayAudio(row.castVoice);
    if (en.ConfigId != 0) ++HeroSkillRecord[en.ConfigId][SkillConfigId];
    if (row.CheckAddBullet == 1) CheckAddBulletByActiveSkillConfig(en, datas);
    CheckRenderEvents(en);
    // The cooldown runs from this frame, and any wait from the start of the battle ends.
    SetNow(en);
    PVPEffects::PlayCamShake(CamShakeIdForCast, CamShakeDelayForCast);
    if (row.timeChangeFactor > 0) {
        PVPRenderCtrl::Instance().SetTimeScale(row.timeChangeFactor);
        TimeChangeFrame = GetFrameByTime(row.timeChangeFactorTimes);
        needCheckTimeChange = true;
    }
    if (row.skillTriggerType == static_cast<int>(eSkillTriggerType::Active)) {
        skills.AddSkillListCastFrame(en, ExecuteFrame);
    }
    _checkShowSkillCastInfo(en);
    if (!row.strTip.empty()) PVPRenderCtrl::Instance().ShowTip(row.strTip);
}

void PVPSkillBase::CheckRenderEvents(PVPEntity& en) {
    if (!mRenderConfig) return;
    enum { Flash = 0, HideWeapon = 1 };
    // Drops a window left by an earlier cast before the events of this one set a new one.
    en.SkillData()->ResetHideWeapon();
    for (const SkillEventConfig& event : mRenderConfig->EventList) {
        if (event.EventType == HideWeapon) {
            // The window is kept in absolute frames: at frame 100, a start of 10 frames and a
            // duration of 20 give 110 to 130.
            const int start = en.Now() + GetFrameByTime(event.StartTime);
            en.SkillData()->SetHideWeapon(start, start + GetFrameByTime(event.Duration));
        } else if (event.EventType == Flash) {
            en.CheckAndAddComp<PVPComFlashToTarget>()->InitData(en, event.StartTime, event.Duration,
                                                                TargetList);
        }
    }
}

void PVPSkillBase::_checkShowSkillCastInfo(PVPEntity& en) {
    if (PVPController::IsRender) PVPRenderCtrl::Instance().CheckShowSkillCastInfo(en, *this);
}

// Advances the skill by one frame. Begin and the first run of the events share a call, while End
// is handled on the call after the events have finished. A hero's death stops the events through
// ForceEnd.
void PVPSkillBase::Frame(PVPEntity& en, int now, PVPDatas& datas) {
    if (mState == SkillState::End) {
        End(en, now, datas);
    } else if (mState == SkillState::Runing && IsBrokenOff(en)) {
        ForceEnd();
    } else if (mState != SkillState::Enter) {
        if (mState == SkillState::Begin) Begin(en, now, datas);
        PVPSkillBase& acting = Acting();
        if (acting.Process.Frame(en, acting.TargetList, now, datas)) {
            _isCastSubSkill = false;
            mState = SkillState::End;
        }
    }
    CheckTimeChange();
}

// Process.Reset has to come before OnEventBegin, since Reset clears the indexes and due frames
// while OnEventBegin prepares the targets for this cast.
void PVPSkillBase::Begin(PVPEntity& en, int now, PVPDatas& datas) {
    if (!TargetList.empty()) en.TargetData().AttackTargetId = TargetList.front();
    PVPRenderCtrl::Instance().FaceToAttackTarget(en, TargetList, datas);
    mState = SkillState::Runing;
    en.SetAnimationState(eAnimationState::Attack);
    PVPSkillBase& acting = Acting();
    acting.Process.Reset(now);
    acting.Process.OnEventBegin(en, acting.TargetList, datas);
}

void PVPSkillBase::End(PVPEntity& en, int now, PVPDatas& datas) {
    // Finished events do not free the skill early. Cast at 100 with 30 execution frames, it stays
    // in End up to frame 129, calling _doAtCastEnd each time, and returns to Enter at 130.
    if (CastFrame + ExecuteFrame > static_cast<float>(now)) {
        _doAtCastEnd(en, datas);
    } else {
        // Set before the follow-up casts, because a repeat of this skill sets its state to Begin,
        // which must not be overwritten.
        mState = SkillState::Enter;
        CheckRepeatCast(en, datas);
        // Emptied before the cast, so the next skill can set a new follower. The reference is
        // weak: a skill that is gone is passed over.
        if (const PVPSkillRef next = std::exchange(NextSkill, {}).lock()) {
            if (!IsBrokenOff(en) && next->IsEntityCanCast(en, true))
                PVPSkillMgr::CastSkill(en, next.get(), datas, true);
        }
        _isLastCustSubSkill = false;
    }
    en.TargetData().AttackTargetId = 0;
}

void PVPSkillBase::CheckRepeatCast(PVPEntity& en, PVPDatas& datas) {
    // Taken and reset at once, so a chance counts for one end only and a repeated cast does not
    // repeat itself unless it is given a new one. The random number is drawn only if the hero can
    // still cast.
    const int chance = std::exchange(RepeatChance, 0);
    if (chance <= 0 || IsBrokenOff(en) || !IsEntityCanCast(en, true)) return;
    if (ConstPVP::LOGBattleDebug) UtilBattle::LogDebug("[DoDamage] CheckRepeatCast ", LogSkill());
    if (PVPRndUtil::GetNumber() < chance) PVPSkillMgr::CastSkill(en, this, datas, true);
}

// Renews the slowed or quickened time on every frame until the counter is used up. With 2 frames,
// two calls set the factor and the third restores 1.
void PVPSkillBase::CheckTimeChange() {
    if (TimeChangeFrame > 0) {
        --TimeChangeFrame;
        PVPRenderCtrl::Instance().SetTimeScale(Config().timeChangeFactor);
    } else {
        EndTimeChange();
    }
}

void PVPSkillBase::EndTimeChange() {
    TimeChangeFrame = 0;
    // The flag lets the scale be restored just once, and only by the skill that changed it.
    // Without it, every idle skill would set the scale back to 1 on each frame.
    if (std::exchange(needCheckTimeChange, false)) PVPRenderCtrl::Instance().SetTimeScale(1);
}

bool PVPSkillBase::IsBrokenOff(const PVPEntity& en) const {
    return IsBrokenOff(en, en.DeathCount);
}

// The death count catches a hero who died and was revived: with 1 noted at the cast and 2 now, the
// skill is broken off although the hero lives. The form without a count sees only a hero who is
// dead now. Entities other than roles are not affected.
bool PVPSkillBase::IsBrokenOff(const PVPEntity& en, int deathCount) const {
    const bool hasDied = en.IsDead() || en.DeathCount != deathCount;
    return mIsCastAlive && hasDied && en.Is(EntityKind::PVPRole);
}

void PVPSkillBase::ForceEnd() {
    if (mState == SkillState::Enter) _isLastCustSubSkill = true; // no cast, nothing to follow it
    _isCastSubSkill = false;
    // The next Frame goes to End, so the execution time must still pass before the skill is idle
    // again.
    mState = SkillState::End;
}

bool PVPSkillBase::IsCasting(const PVPEntity&) const {
    return mState != SkillState::Enter;
}

// Before the first cast the wait runs from the owner's InitFrame. Afterwards it runs from the
// cast: cast at 100 with 30 execution and 60 waiting frames, the skill has 40 left at 150.
// Fractions are cut off, so half a frame counts as ready.
int PVPSkillBase::GetRemainCDFrame(const PVPEntity& en) const {
    if (initCastFrame > 0) return std::max(en.InitFrame + initCastFrame - en.Now(), 0);
    return TruncToInt(std::max(ExecuteFrame + WaitFrame - (static_cast<float>(en.Now()) - CastFrame), 0.0f));
}

// Grows from 0 at the cast to 1 when ready and is not capped, so it goes above 1 if the skill lies
// idle. A cycle of 0 counts as ready.
float PVPSkillBase::PercentCD(const PVPEntity& en) const {
    if (initCastFrame > 0) {
        return static_cast<float>(en.Now() - en.InitFrame) / static_cast<float>(initCastFrame);
    }
    const float cycle = ExecuteFrame + WaitFrame;
    return cycle > 0 ? std::max(static_cast<float>(en.Now()) - CastFrame, 0.0f) / cycle : 1;
}

float PVPSkillBase::CurCDPercent() const {
    return SourceEntity ? PercentCD(*SourceEntity) : 0;
}

int PVPSkillBase::CurCDSeconds() const {
    return SourceEntity ? UtilBattle::GetSecondsByFrameCount(GetRemainCDFrame(*SourceEntity)) : 0;
}

void PVPSkillBase::SetNow(const PVPEntity& en) {
    AddCastFrame(en, 0);
}

// Moves the cast one full cycle into the past. At frame 150 with a cycle of 90, CastFrame becomes
// 60 and nothing remains.
void PVPSkillBase::ResetCD(const PVPEntity& en) {
    AddCastFrame(en, -(WaitFrame + ExecuteFrame));
}

void PVPSkillBase::AddCastFrame(const PVPEntity& en, float AddFrame) {
    // Ends the first wait for good; from here on CastFrame alone decides.
    initCastFrame = 0;
    CastFrame = static_cast<float>(en.Now()) + AddFrame;
}

// Negative seconds lengthen the cooldown.
void PVPSkillBase::DecreaseCD(float secs, PVPEntity& attr) {
    const int frames = GetFrameByTime(secs);
    const bool isWaiting = initCastFrame > 0;
    // Time that passed since the skill became ready must not swallow the increase. With a cycle of
    // 90, cast at 0 and now at 500, CastFrame is first raised to 410; 30 more frames make it 440,
    // and 30 remain. From 0 it would have become 30, with nothing remaining.
    if (frames < 0)
        CastFrame = std::max(CastFrame, static_cast<float>(attr.Now()) - WaitFrame - ExecuteFrame);
    CastFrame -= static_cast<float>(frames);
    if (isWaiting) {
        // The first wait can be shortened but not lengthened. The change to CastFrame has no
        // effect then, since it is set anew when that wait ends.
        if (frames < 0) return;
        initCastFrame -= frames;
        if (initCastFrame <= 0) ResetCD(attr); // it is ready
    }
    if (PVPSkillBase* active = attr.ActiveSkill()) active->SetReduceCDFrames(frames);
}

// Scales from the configured frames, not from the current ones, so repeated calls do not add up.
// At attack speed 2, 30 and 60 frames become 15 and 30. Other than normal skills keep factor 1.
// The attack speed must not be 0.
void PVPSkillBase::RefreshAttackSpeed() {
    if (!SourceEntity) return;
    RenderFactor = IsNormalSkill() ? 1 / SourceEntity->AttackSpeed() : 1;
    ExecuteFrame = RenderFactor * static_cast<float>(ConfigExecuteFrame);
    WaitFrame = RenderFactor * static_cast<float>(ConfigWaitFrame);
}

int PVPSkillBase::GetTargetID(const PVPEntity& en) const {
    const bool isChanged =
        AtkCountTriggerType == eAttackCountTrigger::ChangeTargetConfigID && en.IsIgnoreAttackRange;
    return isChanged ? Config().targetChange : Config().target;
}

bool PVPSkillBase::IsCanGetTarget(PVPEntity& en, PVPDatas& datas) const {
    return !PVPTargetMgr::Instance().GetTargets(en, GetTargetID(en), datas, false).empty();
}

bool PVPSkillBase::IsIgnoreDodge() const {
    return Config().ignoreDodge != 0;
}

float PVPSkillBase::GetSkillDamageFactor() const {
    return Config().skillDamage.empty() ? 0 : Config().skillDamage.front();
}

AttributeBase* PVPSkillBase::GetSource() const {
    return SourceEntity.get();
}

eAttackDamageType PVPSkillBase::GetDamageType() const {
    // A role's own damage type goes before the skill's row.
    const auto* role = AsKind<PVPEntityRole>(SourceEntity);
    return role ? role->DamageType : static_cast<eAttackDamageType>(Config().damageType);
}

int PVPSkillBase::GetRealProbability() const {
    return SourceEntity ? ComPVPSkills::GetSkillProbability(*SourceEntity, *this) : Probability;
}

const BulletRenderConfig* PVPSkillBase::GetMainBulletRenderData() const {
    // Points into the render configuration and is kept by the bullet events, so the configuration
    // has to outlive them.
    return mRenderConfig ? &mRenderConfig->MainBullet : nullptr;
}

const std::vector<CamEventConfig>* PVPSkillBase::GetCamConfig() const {
    return mRenderConfig ? &mRenderConfig->ListCamConfig : nullptr;
}

// Looks in the render configuration first, then in the bullet's row, and falls back on the hit
// point.
int PVPSkillBase::GetMainBulletHangPoint() const {
    if (mRenderConfig) return mRenderConfig->MainBullet.Point;
    const auto* bullet = Config::ConfigMgr::GetBulletConfig().GetItem(Config().buttleId);
    return bullet ? bullet->point : eHangingPoint::Hit;
}

// Lists the working frames beside the configured ones, which shows the effect of attack speed, and
// the probability from the owner's skills beside the plain field.
std::string PVPSkillBase::LogSkill() const {
    const std::string type = ToText(static_cast<int>(SkillTriggerType));
    return " skill id:" + ToText(SkillConfigId) + " 技能类型:" + std::string(GetType().Name()) +
           " 概率:" + ToText(GetRealProbability()) + " 攻击范围: " + ToText(AttackRange) +
           " 触发类型:" + type + type + " SkillTriggerType:" + type + " Probability:" + ToText(Probability) +
           " ExecuteFrame:" + ToText(ExecuteFrame) + " WaitFrame:" + ToText(WaitFrame) +
           " ConfigWaitFrame:" + ToText(ConfigWaitFrame) +
           " ConfigExecuteFrame:" + ToText(ConfigExecuteFrame) + " CastEnergyCost:" + ToText(CastEnergyCost);
}

} // namespace Orvan
