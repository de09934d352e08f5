/*
 * Gives PVP entities their common components, their own clock, and attributes read together with
 * buffs. A frame runs from UpdateLogic through the virtual RealLogicUpdate, which steps the clock
 * and then notifies the components. Hits queue triggers instead of running reactions on the spot,
 * and a new position counts only after Sync. Tips and render events are dropped when nothing is
 * rendered, so no rule may depend on them.
 */
#include "battle/pvp/entities/PVPEntity.h"

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/PVPSettings.h"
#include "battle/pvp/ai/PVPAI.h"
#include "battle/pvp/damage/PVPDamageUtil.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/shared/components/ComRender.h"
#include "core/log/Logger.h"

namespace Orvan {

ORVAN_DEFINE(PVPBase)
ORVAN_DEFINE(PVPEntity)

void PVPEntity::Init() {
    AddKept(mTriggers);
    AddKept(mKnockData);
    AddKept(mAttackData);
    AddComp<ComRenderEvent>();
}

void PVPEntity::InitCaster() {
    // The skills need their owner before anything is cast. Source is the caster itself, so
    // StepClock lets it go on during its own half pause.
    AddKept(mSkillData).Owner = this;
    AddKept(mPVPComBaseData);
    AddKept(mComBasicData);
    AddKept(mTargetData);
    SetBasicData(eAttribute::PVPAttackSpeed, 1); // as heroes have it
    Source = this;
}

PVPComSheep* PVPEntity::SheepData() const {
    return GetComp<PVPComSheep>();
}

// Attributes read as whole numbers lose their fraction: 12.9 counts as 12.
int PVPEntity::HitRate() const {
    return TruncToInt(GetBasicAddBuffData(eAttribute::HitRate));
}

int PVPEntity::Dodge() const {
    return TruncToInt(GetBasicAddBuffData(eAttribute::Dodge));
}

int PVPEntity::Critic() const {
    return TruncToInt(GetBasicAddBuffData(eAttribute::Critic));
}

int PVPEntity::AntiCritic() const {
    return TruncToInt(GetBasicAddBuffData(eAttribute::AntiCritic));
}

// The only critical value here that joins a basic part, 0 when unset, with the buffs;
// BuffCriticRatio reads buffs alone.
float PVPEntity::CriticFactor() const {
    return GetBasicData(eAttribute::AddCritFactor, 0) + GetBuffValue(eAttribute::AddCritFactor);
}

float PVPEntity::BuffCriticRatio() const {
    return GetBuffValue(eAttribute::PVPCritRatio);
}

float PVPEntity::Rebound() const {
    return static_cast<float>(GetBasicAddBuffData(eAttribute::Rebound));
}

float PVPEntity::AntiAttackRate() const {
    return GetBuffValue(eAttribute::AntiAttackRate);
}

float PVPEntity::AntiAttackProbability() const {
    return GetBuffValue(eAttribute::AntiAttackProbability);
}

float PVPEntity::SuckBloodRate() const {
    return GetBuffValue(eAttribute::SuckBloodRate);
}

float PVPEntity::SuckBloodRateCrit() const {
    return GetBuffValue(eAttribute::SuckBloodRateCrit);
}

float PVPEntity::ShareDamageRate() const {
    return GetBuffValue(eAttribute::ShareDamageRate);
}

float PVPEntity::Vulnerability() const {
    return GetBuffValue(eAttribute::Vulnerability);
}

int PVPEntity::TalentSkillProbability() const {
    return TruncToInt(GetBasicAddBuffData(eAttribute::CastProbability));
}

// Clamps on reading, not on writing: a stored speed beyond the limits stays stored, and a slowing
// buff is taken from that full value. The settings must keep the minimum no higher than the
// maximum.
float PVPEntity::AttackSpeed() const {
    const PVPSettings& settings = PVPSettings::Get();
    return std::clamp(static_cast<float>(GetBasicAddBuffData(eAttribute::PVPAttackSpeed)),
                      settings.AtkSpeedMin, settings.AtkSpeedMax);
}

// Records the change as well, which a plain SetBasicData call here would leave out.
void PVPEntity::SetAttackSpeed(float value) {
    SetBasicData(eAttribute::PVPAttackSpeed, value);
    AttributeState().RecordChangedState(eAttribute::PVPAttackSpeed);
}

PVPSkillBase* PVPEntity::ActiveSkill() const {
    return SkillData() ? SkillData()->ActiveSkill() : nullptr;
}

void PVPEntity::RefreshSkillAttackSpeed() {
    if (mSkillData) mSkillData->RefreshAttackSpeed();
}

float PVPEntity::Scale() const {
    return Sum(eAttribute::Scale);
}

int PVPEntity::HurtFrame() const {
    return GetIntData(eAttribute::HurtFrame, 0);
}

int PVPEntity::HurtFrameFromActiveSkill() const {
    return GetIntData(eAttribute::HurtFrameFromActiveSkill, 0);
}

// The own range comes on top of the skill's: the default 8 with a skill range of 5 searches 13.
float PVPEntity::SearchTargetRange() const {
    return searchTargetRange + SkillRange();
}

bool PVPEntity::IsNotSelectable() const {
    return GetBuffValue(eAttribute::NotSelectable) > 0;
}

bool PVPEntity::IsStopAnimation() const {
    return GetBuffValue(eAttribute::StopAnimation) > 0;
}

bool PVPEntity::IsDead() const {
    return PVPBase::IsDead() && IsHurtable();
}

void PVPEntity::SetDodge(int value) {
    SetBasicData(eAttribute::Dodge, static_cast<float>(value));
}

void PVPEntity::SetTalentSkillProbability(int value) {
    SetBasicData(eAttribute::CastProbability, static_cast<float>(value));
}

void PVPEntity::SetScale(float value) {
    SetBasicData(eAttribute::Scale, value);
}

// Recalculates after the write, unlike SetDodge, SetScale and SetTalentSkillProbability, which
// only store their value.
void PVPEntity::SetBaseData(float data, int type) {
    SetBasicData(type, data);
    CalAttribute();
}

// Tells which behaviour the AI ran last, not whether the position has changed; before the first
// run the name is -1 and the answer is no.
bool PVPEntity::IsMoving() const {
    const auto ai = GetComp<PVPComAI>();
    if (!ai) return false;
    const auto name = static_cast<eConstAI>(ai->CurrentName);
    return name == eConstAI::Move || name == eConstAI::MoveForward;
}

bool PVPEntity::IsEntrancing() const {
    return EntranceNow < PVPController::EntranceFrame;
}

bool PVPEntity::IsCanDisplayBuffIcon() const {
    return mNow >= PVPSettings::Get().BuffIconDelay;
}

// The category is part of the key, so entities of different categories don't share pooled views of
// the same prefab. A category without a name goes in by its number.
std::string PVPEntity::ObjectPoolPath() const {
    const std::string_view name = EnumName(Category);
    return BaseData().Path + "_" +
           (name.empty() ? Orvan::ToText(static_cast<int>(Category)) : std::string(name));
}

// Changes just the next position; Position returns the old one until Sync, so the order in which
// entities move within a frame doesn't show.
void PVPEntity::SetPos(const Vec3& pos, PVPDatas&) {
    IsModify = true;
    BaseData().SetPos(pos);
}

// Has no effect on GetRenderPos until IsUsedRenderPos is set, which this doesn't do.
void PVPEntity::SetRenderPos(const Vec3& pos) {
    IsModify = true;
    BaseData().RenderPos = pos;
}

int PVPEntity::GetFrame(float distance) const {
    const float speed = MoveSpeed();
    // Keeps a near-zero speed out of the division, which would give a huge number of frames.
    if (speed < 0.1f) {
        Logger::LogError("move speed error " + ToText() + " " + Orvan::ToText(ConfigId));
        return 1;
    }
    return GetTotalFrame(distance, speed);
}

// Rounds down but never below one frame: a way of 10 at speed 3 takes 3 frames, and 0.5 at speed 2
// takes 1.
int PVPEntity::GetTotalFrame(float dis, float speed) {
    return std::max(TruncToInt(dis / speed), 1);
}

// An id of 0 or less means no target, and a target that can't be found counts the same; both give
// the side's default. Height is left out so that the facing stays level.
Vec3 PVPEntity::GetFacceDir(const PVPDatas& datas) const {
    const int id = GetFaceTargetId();
    const PVPEntity* target = id > 0 ? datas.Get(id) : nullptr;
    if (!target) return DefaultFace();
    const Vec3 way = target->Position() - Position();
    return {way.x, 0, way.z};
}

Vec3 PVPEntity::DefaultFace() const {
    return Side() == eBattleSide::Attack ? ConstPVP::AttackRotation : ConstPVP::DefenseRotation;
}

// The offset turns with the facing, so the same offset lands elsewhere once the target moves.
Vec3 PVPEntity::GetRelativePos(const Vec3& relativePos, const PVPDatas& datas) const {
    return Position() + Quaternion::LookRotation(GetFacceDir(datas)) * relativePos;
}

void PVPEntity::SetAnimationState(eAnimationState state) {
    // Clears the state last seen, so an attack that follows another attack still differs from it.
    if (state == eAnimationState::Attack) BaseData().PrevState = eAnimationState::Null;
    BaseData().AnimationState = state;
    IsModify = true;
}

void PVPEntity::UpdateLogic(PVPDatas& datas) {
    // With IsRun off, the clock and the components both stand still.
    if (IsRun) RealLogicUpdate(datas);
}

// The clock goes on when nobody holds the field, or when the holder is this entity's source. While
// hero A holds it, A's bullets move on and B's stay. Clocks drift apart this way, so a frame
// stored from one entity must be compared with that same entity's clock.
void PVPEntity::StepClock() {
    IsNowChanged =
        !PVPHalfPauseMgr::IsAnyHalfPausingNow() || PVPHalfPauseMgr::IsEntityHalfPausing(Source.get());
    if (IsNowChanged) ++mNow;
}

void PVPEntity::RealLogicUpdate(PVPDatas& datas) {
    StepClock();
    // Runs on held frames too, with an unchanged mNow, so a component that counts calls instead of
    // reading the clock would go on through a half pause.
    NotifyUpdate(*this, mNow, datas);
}

void PVPEntity::SetReBornWithHp(int hpValue, ISkillAdpator* sourceSkill) {
    PVPBase::SetReBornWithHp(hpValue, sourceSkill);
    IsDieSkillCast = false;
    // The exchange empties the stored attack, so it is restored once and a later rebirth can't
    // overwrite a newer value with it.
    if (const auto attack = std::exchange(AttackBeforeExplosion, {})) {
        SetBasicData(eAttribute::PhysicalAttack, *attack);
    }
    // Calls off a departure already set, or the revived entity would still be due to leave at that
    // frame.
    BaseData().SetAsNotDisapear();
}

void PVPEntity::OnGotBulletHit(PVPEntity& attacker, int addHp, PVPSkillBase* sourceSkill) {
    QueueTrigger<TriggerGotHit>();
    PVPDamageUtil::Instance().Note(&attacker, this, addHp, sourceSkill, false);
}

// Only the latest hit is kept. It is stored before the trigger is queued, and an entity without
// skills skips both.
void PVPEntity::CheckHitTargetLogic(PVPEntity& defense, const PVPSkillRef& pvpSkill) {
    if (!mSkillData) return;
    mSkillData->LastHitEntity = &defense;
    mSkillData->LastHitTargetSkill = pvpSkill;
    QueueTrigger<PassiveHitTargetTrigger>();
}

void PVPEntity::OnIgniteMark(PVPSkillBase* sourceSkill) {
    constexpr int kEffect = 999997;
    PVPEffects::CreateEffectOnEntityById(*this, kEffect, sourceSkill);
}

// Without rendering nobody shows the tips, so they aren't queued.
void PVPEntity::QueueTip(TipQueueInfo tip) {
    if (PVPController::IsRender) PVPBase::QueueTip(std::move(tip));
}

void PVPEntity::HandleRenderEvent(int key, const Value& o) {
    if (!PVPController::IsRender) return;
    if (const auto events = GetComp<ComRenderEvent>()) events->Handle(key, o);
}

} // namespace Orvan
