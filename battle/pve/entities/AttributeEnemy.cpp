/*
 * Runs a monster in the PVE battle, from its setup through the hits it takes to its sacrifice or
 * its return from the dead. `InitAttri` gives it an AI and components, buffs follow when it enters
 * its container and when its view exists, and `OnUpdate` counts down its invisibility. `AddHp` is
 * the hub: the base class changes the hit points first, then a row of checks reads the new ratio
 * and the hit counters to start skills, shapes, speed and invisibility and to even out a life
 * link.
 */
#include "battle/pve/entities/AttributeEnemy.h"

#include "base/Finally.h"
#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/behaviour/skills/SkillMgr.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/components/ComForward.h"
#include "battle/pve/components/ComSummon.h"
#include "battle/pve/components/ShapeShiftData.h"
#include "battle/pve/components/TriggerHpChange.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/entities/AttributeEffect.h"
#include "battle/pve/entities/AttributeTower.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/shared/buffs/BuffMgr.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComMotion.h"
#include "battle/shared/components/ComRenderAnimEffect.h"
#include "core/modules/ConstApp.h"

namespace Orvan {

ORVAN_DEFINE(AttributeEnemy)

AttributeEnemy::AttributeEnemy() {
    AddKind(Kind);
}

// It stands here because the header only declares `ShapeShiftData` and `SacrificeStatus`, and
// `unique_ptr` needs the whole type to delete them.
AttributeEnemy::~AttributeEnemy() = default;

// The base class goes first, so the side, AI and category set here replace whatever it chose.
// `InitMonster` is virtual: a subclass can add another mover than `Forward`.
void AttributeEnemy::InitAttri(int configId) {
    AttributePlayer::InitAttri(configId);
    Side = eBattleSide::Attack;
    SetAI<AIEnemy>();
    Category = eEntityCategory::Enemy;
    AddKept(Knock);
    InitMonster();
    AddComp<ComSummon>();
    AddComp<ComRenderAnimEffect>();
}

void AttributeEnemy::InitMonster() {
    AddKept(Forward);
}

void AttributeEnemy::OnInit() {
    if (InitBuffId() != 0) BuffMgr::AddBuff(InitBuffId(), *this, *this, nullptr, Battle());
    if (ShapeShift) ShapeShift->Init();
}

void AttributeEnemy::OnRenderInit() {
    for (const int id : BattleProxy::Instance().ListBuffForEnemy)
        BuffMgr::AddBuff(id, *this, *this, nullptr, Battle());
    const int audio = AudioIDWithMonsterBorn();
    if (audio != 0 && !BattleProxy::Instance().IsGuaji()) IBattleViews::Get().PlayAudio(audio);
}

void AttributeEnemy::OnUpdate(BattleDatas& datas) {
    AttributePlayer::OnUpdate(datas);
    // With `InvisibleFrames` 3, three updates read 3, 2 and 1, and the one that reads 1 ends the
    // state.
    const int left = mInvisibleFrameCount();
    if (left <= 0) return;
    SetmInvisibleFrameCount(left - 1);
    if (left == 1) SetInvisibleState(false, datas);
}

std::int64_t AttributeEnemy::AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool) {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    const int count = CurAttackedCount() + 1;
    SetCurAttackedCount(count);
    // A linked monster takes half: -100 becomes -50 here, and `HandleLifeLink` then brings the
    // partner to the same ratio. The halving comes before the base call, so the result is that of
    // the smaller change.
    if (LifeLink) addHp = TruncToLong(static_cast<double>(addHp) * LIFE_LINK_DAMAGE_RATIO);
    const std::int64_t result = AttributePlayer::AddHp(addHp, sourceSkill, false);
    CheckHpTriggerSkill(datas);
    CheckHpShapeShift();
    HandleLifeLink();
    CheckHpTriggerSpeedChange();
    CheckInvisibleTrigger(datas);
    CheckAttackCountShapeShiftTrigger();
    // Below 1 the trigger is off, which also keeps the modulo from dividing by zero; with 3 it
    // casts at counts 3, 6 and 9. It shares its skill with `CheckHpTriggerSkill`, so once that has
    // set the id to 0 nothing is cast here either.
    const int every = AttackCountTriggerSkill();
    if (every >= 1 && HpTriggerSkill() != 0 && count % every == 0) CastSkill(HpTriggerSkill());
    SendTrigger<TriggerHpChange>();
    return result;
}

// With a percent of 0.5 this fires at the first check that finds the ratio at 0.5 or lower. A
// percent of 0 or less turns it off and leaves the skill to the hit counter in `AddHp`.
void AttributeEnemy::CheckHpTriggerSkill(BattleDatas& datas) {
    const int skillId = HpTriggerSkill();
    const float percent = HpTiggerSkillPercent();
    if (skillId == 0 || percent <= 0 || HpRatio() > percent) return;
    SetHpTriggerSkill(0); // first: the skill may hurt the monster itself
    const auto skill = SkillMgr::Instance().GetSkill(skillId);
    if (!skill) return;
    skill->SelectTarget(*this, datas);
    skill->CastInTurn(*this, datas);
}

// Only notes the frame at which the forced shift starts. A negative `ForceShiftStart` means that
// none is noted yet, so later hits below the threshold don't move the start.
void AttributeEnemy::CheckHpShapeShift() {
    if (!ShapeShift || ShapeShift->ShiftTriggerType != eShapeShiftTrigger::HpRatio) return;
    if (ShapeShift->ForceShiftStart < 0 && ShapeShift->TriggerValue >= HpRatio()) {
        ShapeShift->ForceShiftStart = BattleModel::Instance().Now;
    }
}

void AttributeEnemy::HandleLifeLink() {
    if (!LifeLink) return;
    LifeLink->SetHpByPercent(HpRatio());
    // Tested after the partner has been evened out, so both leave the link with the same ratio, at
    // 0.2 or less.
    if (HpRatio() <= LIFE_LINK_BROKE_RATIO) BreakLifeLink();
}

void AttributeEnemy::CheckHpTriggerSpeedChange() {
    const float percent = HpTriggerAddSpeedPercent();
    if (percent <= 0 || percent <= HpRatio()) return;
    // `BaseSpeed` is per frame but `SetMoveSpeed` wants a value per second, hence the factor
    // `BattleFrame`. An own speed of 2 with `HpAddSpeedPercent` 0.5 becomes 3. Clearing the
    // threshold afterwards makes it happen once; otherwise each further hit would multiply the
    // raised speed again.
    SetMoveSpeed(BaseSpeed() * static_cast<float>(ConstApp::BattleFrame) * (1 + HpAddSpeedPercent()));
    SetHpTriggerAddSpeedPercent(0);
}

// With `InvisibleAttackCount` 5 the fifth hit hides the monster and the count begins anew at 0.
void AttributeEnemy::CheckInvisibleTrigger(BattleDatas& datas) {
    if (InvisibleAttackCount() <= 0) return;
    SetmAttackTriggerCount(mAttackTriggerCount() + 1);
    if (mAttackTriggerCount() < InvisibleAttackCount()) return;
    SetmAttackTriggerCount(0);
    SetInvisibleState(true, datas);
}

// With a `TriggerValue` of 4 the fourth hit starts the shift. Hits during the shift or on its way
// aren't counted, so the next shift needs the full number again.
void AttributeEnemy::CheckAttackCountShapeShiftTrigger() {
    if (!ShapeShift || ShapeShift->ShiftTriggerType != eShapeShiftTrigger::AttackedCount) return;
    if (ShapeShift->IsInShiftShape() || ShapeShift->ForceShiftStart > 0) return; // or on its way there
    SetmAttackTriggerCount(mAttackTriggerCount() + 1);
    if (ShapeShift->TriggerValue > static_cast<float>(mAttackTriggerCount())) return;
    SetmAttackTriggerCount(0);
    ShapeShift->ForceShiftStart = BattleModel::Instance().Now;
}

// Unlike `CheckHpTriggerSkill`, this also executes the skill at once. Its effects may hurt the
// caster and lead back through `AddHp` to here; `mIsCasting` then yields a null skill and ends the
// recursion.
void AttributeEnemy::CastSkill(int skillId) {
    const auto skill = mIsCasting ? nullptr : SkillMgr::Instance().GetSkill(skillId);
    if (!skill) return;
    mIsCasting = true;
    // Takes the flag back however the function is left, or the monster could never cast this way
    // again.
    const Finally cast{[this] { mIsCasting = false; }};
    BattleDatas& datas = BattleProxy::Instance().Datas;
    skill->SelectTarget(*this, datas);
    skill->CastInTurn(*this, datas);
    if (Skills) {
        // The one that it interrupts would never end.
        if (const auto current = std::exchange(Skills->SkillCurrent, skill)) current->Clear(*this, datas);
    }
    skill->Execute(*this, datas);
}

void AttributeEnemy::SetDamageTypeFactor(float phyFator, float magFactor) {
    SetmTakeMagDamageRatio(magFactor);
    SetmTakePhyDamageRatio(phyFator);
    SetUseDamageTypeFactor(true);
}

// Turning it off only clears the flag. Turning it on starts the countdown, removes debuffs and
// makes the towers let go of the monster, as their skills may already hold it as a target.
void AttributeEnemy::SetInvisibleState(bool isInvisible, BattleDatas& datas) {
    SetIsInvisible(isInvisible);
    if (!isInvisible) return;
    SetmInvisibleFrameCount(InvisibleFrames());
    if (ComBuff* buff = GetBuff()) buff->ClearDeBuff(*this, datas);
    if (datas.FireId == ID()) {
        BattleController::Instance().ClearSetFire();
        BattleController::Instance().NeedClearBattleEffect = true;
    }
    ClearTowerSkillTargetForThis(datas);
}

// Goes through each tower's skill lists and, since it may be in none of them, the current skill.
// `forget` follows the `OtherSkill` chain from each one; a null skill simply ends the loop.
void AttributeEnemy::ClearTowerSkillTargetForThis(BattleDatas& datas) {
    const auto forget = [this](const std::shared_ptr<PVESkill>& first) {
        for (PVESkill* skill = first.get(); skill; skill = skill->OtherSkill.get())
            std::erase(skill->AttackTargets, ID());
    };
    for (int i = 0; i < datas.Towers.Count(); ++i) {
        ComPVESkills* skills = datas.Towers.GetIndex(i)->Skills.get();
        if (!skills) continue;
        for (const auto* list :
             {skills->NormalSkillList(), skills->GetSkills(eSkillTriggerType::ProbabilitySkill),
              skills->ActiveSkillList(), skills->SingleUseSkillList()})
            if (list) std::for_each(list->begin(), list->end(), forget);
        forget(skills->SkillCurrent);
    }
}

bool AttributeEnemy::IsInStealthMode() const {
    return IsInAlterShape() && ShapeShift->InStealth;
}

bool AttributeEnemy::IsHideModel() const {
    return IsInAlterShape() && ShapeShift->IsHideModel;
}

void AttributeEnemy::SetLifeLinkTarget(AttributeEnemy* target) {
    if (target && LifeLink != target) { // a third one must not stay linked to either
        BreakLifeLink();
        target->BreakLifeLink();
    }
    LifeLink = target;
    if (target) {
        target->LifeLink = this;
        // The common ratio is the average of both: with 0.8 and 0.4, `lost` is 0.2 + 0.6 = 0.8 and
        // each gets 1 - 0.4 = 0.6.
        const float lost = (1 - HpRatio()) + (1 - target->HpRatio());
        const float percent = 1 - lost * LIFE_LINK_DAMAGE_RATIO; // each bears half
        SetHpByPercent(percent);
        target->SetHpByPercent(percent);
        // The side that was asked to link holds the item; the partner's `LifeLinkItem` stays 0, so
        // the link is shown once.
        if (LifeLinkItem == 0) LifeLinkItem = IBattleViews::Get().ShowLifeLink(*this);
    } else if (LifeLinkItem != 0) {
        IBattleViews::Get().CloseItem(std::exchange(LifeLinkItem, 0));
    }
}

// The partner is told first, while the pointer to it is still there. Passing null doesn't come
// back here, so the two can't call each other endlessly, and whichever side holds the item closes
// it.
void AttributeEnemy::BreakLifeLink() {
    if (LifeLink) LifeLink->SetLifeLinkTarget(nullptr);
    SetLifeLinkTarget(nullptr);
}

void AttributeEnemy::LoseAllHp(ISkillAdpator* sourceSkill) {
    BreakLifeLink(); // it would take half of the loss
    AttributePlayer::LoseAllHp(sourceSkill);
}

void AttributeEnemy::SetAsResurrectable() {
    SetAsDead();
    SetmResurrectable(true);
}

// Does nothing unless `SetAsResurrectable` marked the monster, so a second call can't lower
// `DontNeedKillCount` twice for one death.
void AttributeEnemy::Resurrect() {
    if (!IsResurrectable()) return;
    SetUndead();
    SetmResurrectable(false);
    IsAddEnergy = false;                 // nobody has killed it yet
    if (BeAttack) BeAttack->KnockId = 0; // of the shot that killed it before
    --BattleProxy::Instance().DontNeedKillCount;
}

void AttributeEnemy::SetShapeShift(int shiftId) {
    if (shiftId == 0) return;
    if (ShapeShift) ShapeShift->SetIsInShiftShape(false); // takes its speed and defence back
    ShapeShift = std::make_unique<ShapeShiftData>(shiftId, *this);
    ShapeShift->Init(); // it may be on the field already
}

// The fields are written after `SetShapeShift`, which puts a new object in place. The type `Cd`
// also makes both hit checks return early, so neither hit points nor hits start this shape.
void AttributeEnemy::SetShapShiftByBuff(int shiftId) {
    SetShapeShift(shiftId);
    if (!ShapeShift) return;
    ShapeShift->ShiftTriggerType = eShapeShiftTrigger::Cd;
    ShapeShift->LastShiftFrame = GetMyTimeNow();
    ShapeShift->ShiftTriggerCd = -1;
    ShapeShift->ShiftDuration = 1000000;
}

bool AttributeEnemy::IsInAlterShape() const {
    return ShapeShift && ShapeShift->IsInShiftShape();
}

// `AttributeEntity::DefenseType` asks this when no buff gives a type, so the order is buff, shape,
// own value. An `AlterDefendType` of 0 keeps the own one.
int AttributeEnemy::OrginalDefenseType() const {
    if (IsInAlterShape() && ShapeShift->AlterDefendType > 0) return ShapeShift->AlterDefendType;
    return AttributePlayer::OrginalDefenseType();
}

void AttributeEnemy::InitSacrifice(AttributeEntity& target, float percent) {
    constexpr int kFloatEffect = 540901;
    if (IsDead() || IsDeleteFun() || IsSacrificed() || !IsWalker()) return; // the others would never fly
    if (!SacrificeData) SacrificeData = std::make_unique<SacrificeStatus>();
    SacrificeData->Init(target, *this);
    if (AttributeEffect* effect = UtilEffect::CreateEffectForAttr(kFloatEffect, this)) {
        // The effect would otherwise run out by itself; its id is kept so that it can be found
        // again.
        effect->SetAsNotDisapear();
        SacrificeData->FloatFxId = effect->ID();
    }
    SacrificeData->hpPercernt = percent;
    SetIsHurtable(false);
}

bool AttributeEnemy::IsWalker() const {
    return As<AIEnemy>(ComAI.get()) != nullptr;
}

bool AttributeEnemy::IsSacrificed() const {
    return SacrificeData && SacrificeData->targetId > 0;
}

// Holds one effect for each skill, so repeated calls while it is ready add nothing. If no effect
// could be created, nothing is stored and the next call tries again.
void AttributeEnemy::CheckSkillReadyFx(int skillId) {
    if (SkillReadyFxId() == 0 || _dictSkillReadyFx.Contains(skillId)) return;
    if (AttributeEffect* effect = UtilEffect::CreateEffectForAttr(SkillReadyFxId(), this)) {
        _dictSkillReadyFx.Set(skillId, effect);
    }
}

void AttributeEnemy::CancelSkillReadyFx(int skillId) {
    const Ref<AttributeEntity> effect = _dictSkillReadyFx.GetOr(skillId, nullptr);
    // Sets the countdown to frame 0, so the effect goes at its next check. The entry is removed in
    // any case, which lets `CheckSkillReadyFx` show a new one.
    if (effect) effect->ClearDisappearTime();
    _dictSkillReadyFx.Remove(skillId);
}

// Needs `Forward`, which `InitMonster` adds; `GetNextForwardPos` also works without it.
Vec3 AttributeEnemy::TargetPt() const {
    return Forward->NextPos();
}

Vec3 AttributeEnemy::GetNextForwardPos() const {
    return Forward ? Forward->NextPos() : PosDst();
}

void AttributeEnemy::SetAttackPathIndex(int index, float x, float z) {
    Forward->NextAttackPathIndex = index;
    SetPosCurrent({x, 0, z});
    SetPosDst(Forward->NextPos());
    Forward->SetNextPos(PosDst());
}

// Each stunned tick moves the start to now, so the whole passage has to be waited out after the
// stun.
bool AttributeEnemy::IsTransferOver() {
    const int now = BattleModel::Instance().Now;
    if (IsStunning()) {
        SettimestampTransfer(now);
        return false;
    }
    return timestampTransfer() + _tranferTotalFrameCalc() < now;
}

// Above 1 for a slowed monster, below 1 for a hastened one. At half speed a passage of 60 frames
// takes 120. A speed of 0 gives 1, which avoids the division.
float AttributeEnemy::_moveRate() const {
    return MoveSpeed() > 0 ? BaseSpeed() / MoveSpeed() : 1;
}

int AttributeEnemy::_tranferTotalFrameCalc() const {
    return TruncToInt(_moveRate() * static_cast<float>(tsTransferTotalFrame()));
}

// Started at frame 100 with a total of 120, it reaches 1 at frame 220, and `IsTransferOver` turns
// true at 221. A total of 0 counts as complete.
float AttributeEnemy::GateCD() const {
    const int total = _tranferTotalFrameCalc();
    if (total <= 0) return 1;
    return static_cast<float>(BattleModel::Instance().Now - timestampTransfer()) / static_cast<float>(total);
}

} // namespace Orvan
