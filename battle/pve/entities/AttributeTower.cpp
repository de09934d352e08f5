/*
 * Runs a tower's turning, temporary shapes, active skills and energy. Energy grows through
 * RecoverEnergy and AddEnergy, which announce a skill at the moment its cost is reached;
 * TryCastActiveSkill then sends a cast command or shows a tip. Turning goes by rendered frames,
 * while shape changes count down in OnUpdate. Several changes raise IsModify, and much of the
 * state lives in the attribute values of the base class rather than in fields here.
 */
#include "battle/pve/entities/AttributeTower.h"

#include "battle/behaviour/ai/AIKinds.h"
#include "battle/behaviour/skills/ComPVESkills.h"
#include "battle/pve/BattleController.h"
#include "battle/pve/BattleProxy.h"
#include "battle/pve/BattleSkills.h"
#include "battle/pve/Bubbles.h"
#include "battle/pve/components/ComShape.h"
#include "battle/pve/effects/UtilEffect.h"
#include "battle/pve/views/IBattleViews.h"
#include "battle/pve/views/RangeDisplayData.h"
#include "battle/shared/Const.h"
#include "battle/shared/UtilBattle.h"
#include "battle/shared/triggers/EntityTriggers.h"
#include "core/log/Logger.h"
#include "core/modules/EventKeys.h"
#include "core/modules/Facade.h"
#include "engine/EngineTime.h"

namespace Orvan {

ORVAN_DEFINE(AttributeTower)
ORVAN_DEFINE(RangeDisplayData)

static float Within360(float angle) {
    // Adds a single turn, so the input must not lie below -360; AimAngle stays within that. A tiny
    // negative such as -0.000001 becomes exactly 360 in float arithmetic, which the next line
    // turns into 0.
    const float positive = angle < 0 ? angle + 360 : angle;
    return positive < 360 ? positive : 0; // rounding may reach it
}

void AttributeTower::InitAttri(int configId) {
    AttributePlayer::InitAttri(configId);
    // Must follow the base call, which sets AIRole.
    SetAI<AITower>();
    Side = eBattleSide::Defense;
    Category = eEntityCategory::Tower;
    SetNeedShowTotalDamage(true);
    SetcolliderYOffset(-0.8f);
}

void AttributeTower::OnUpdate(BattleDatas& datas) {
    AttributePlayer::OnUpdate(datas);
    CheckChangeShape();
}

float AttributeTower::AttackSpeed() const {
    constexpr float kSlowest = 0.01f;
    // The floor keeps the speed positive, so code that divides by it gets a finite interval.
    return std::max(AttributePlayer::AttackSpeed(), kSlowest);
}

void AttributeTower::SetAttackSpeed(float value) {
    AttributePlayer::SetAttackSpeed(value);
    OnAttackSpeedChange();
}

void AttributeTower::SetidleToActFrame(float seconds) {
    mIdleToActFrame = UtilBattle::GetFrameByTime(seconds);
}

void AttributeTower::SetActAnimFrameLength(float seconds) {
    mActAnimFrameLength = UtilBattle::GetFrameByTime(seconds);
}

void AttributeTower::ForceFacePos(float x, float y, float z) {
    if (Is(EntityKind::SimpleTower) || !IBattleViews::Get().ContainKey(ID())) return;
    IBattleViews::Get().ForceLookAt(*this, {x, y, z});
    // The destination has to be set before AimAngle is called, because that reads PosDst. The
    // angle is then taken whole, without the gradual steps of Turn.
    SetPosDst({x, y, z});
    TurnAngle = AimAngle();
}

void AttributeTower::Turn() {
    const BattleProxy& battle = BattleProxy::Instance();
    if (ShowingUp || battle.IsPause()) {
        IsModify = true; // turns later, also when its view has nothing to show
        return;
    }
    const float end = AimAngle();
    TurnAngle = Is(EntityKind::Ally) ? end : TurnOn(TurnAngle, end); // an ally's whole model turns at once
    const float left = std::abs(TurnAngle - end);
    // The smaller of both ways round is stored: with 340 degrees left one way, the tower is 20
    // degrees off.
    if (!IsIgnoreAngle()) SetDstAngle(std::min(left, 360 - left));
    if (left > 0) IsModify = true; // it turns on until it faces its target
}

float AttributeTower::AimAngle() const {
    const Vec3 way = PosDst() - PosCurrent();
    // Equal positions have no direction and give 0. A target straight along -z gives 180 - 180 =
    // 0, since the model looks that way; one along +z gives 0 - 180, wrapped to 180.
    return way == Vec3::Zero ? 0 : Within360(Atan2(way.x, way.z) * RadToDeg - ForwardAngle);
}

float AttributeTower::TurnOn(float from, float to) {
    // One step for each unit of battle speed, so that at double speed the tower turns twice in a
    // rendered frame. The target is copied afresh in each pass because the wrap below may change
    // the copy.
    for (int i = 0; i < BattleModel::GetBattleSpeed(); ++i) {
        float end = to;
        const float distance = std::abs(from - end);
        // Lowers the larger angle by a full turn so that the interpolation crosses zero instead of
        // going the long way. From 350 to 10 it runs from -10 to 10, and Within360 brings a
        // negative result back into range.
        if (distance > 180) (from > 180 ? from : end) -= 360;
        const float part = Const::TowerRotateFactorX / distance + Const::TowerRotateFactorY;
        from = Within360(Lerp(from, end, part));
    }
    return from;
}

void AttributeTower::LinkTarget(AttributeEntity& target, int endFrame) {
    // The item of the previous call is handed back to the views, and the returned one is kept for
    // the next call.
    linkTargetItem = IBattleViews::Get().ShowTargetLink(*this, target, endFrame, linkTargetItem);
}

// Another shape

void AttributeTower::ChangeShape(int /*resId*/, float time, int skillId) {
    if (!Skills) return;
    // Saving comes before the new skill is added, so that CheckChangeShape can later bring back
    // the old normal attack.
    Skills->SaveNormalSkill();
    BattleSkills::AddNormalSkill(*this, skillId, 1, -1, -1);
    Skills->RandomNormalSkillCast();
    RestoreShapeFrame = UtilBattle::GetFrameByTime(time);
    SendTrigger<TriggerChangeShape>();
}

void AttributeTower::CheckChangeShape() {
    // Zero means that no shape is running out. With 3 frames left, two updates return at 2 and 1,
    // and the third reaches 0 and restores the skill, once.
    if (RestoreShapeFrame <= 0 || --RestoreShapeFrame > 0) return;
    if (Skills) Skills->RestorteNormalSkill();
    SendTrigger<TriggerShapeChangeBack>();
    UtilEffect::CreateEffectForAttr(Const::TowerChangeModelFxID, this);
}

void AttributeTower::SetFrozenClickCount(int value) {
    SetBuffData(eAttribute::Frozen, static_cast<float>(value));
    CalAttribute();
    IsModify = true; // the tip goes with the last tap
}

// Skills

PVESkill* AttributeTower::NormalSkill() const {
    return Skills ? Skills->FirstNormalSkill() : nullptr;
}

bool AttributeTower::IsCanReleaseSkill() const {
    const ComChangeShape* change = GetComp<ComChangeShape>();
    // No skill may start while the shape component still counts frames, whatever the base class
    // says.
    return (!change || change->changeFrames <= 0) && AttributePlayer::IsCanReleaseSkill();
}

bool AttributeTower::IsActiveSkillValidNow() {
    constexpr double kSecondsAfterTap = 1;
    // A time of 0 means that no tap was recorded, so it doesn't block casting just after the
    // start.
    if (mLastClickFrozeTime > 0 && EngineTime::RealTime() - mLastClickFrozeTime < kSecondsAfterTap) {
        return false;
    }
    const auto skill = CurActiveSkill();
    return skill && skill->IsVaildCast(*this, BattleProxy::Instance().Datas);
}

bool AttributeTower::IsCastingActiveSkill() const {
    const auto* list = Skills ? Skills->ActiveSkillList() : nullptr;
    return list && std::any_of(list->begin(), list->end(), [](const auto& skill) {
               return skill->IsCasting(BattleProxy::Instance().Datas);
           });
}

void AttributeTower::TryCastActiveSkill() {
    BattleDatas& datas = BattleProxy::Instance().Datas;
    const auto skill = CurActiveSkill();
    if (skill && skill->SelectTarget(*this, datas)) {
        // A successful selection must leave at least one target. If it doesn't, that is logged as
        // an error and the player gets no tip, unlike when selection fails or no target is in
        // range.
        if (skill->AttackTargets.empty()) {
            Logger::LogError(fmt::format("技能没有目标却返回成功{}", skill->SkillConfigId));
            return;
        }
        AttributeEntity* first = skill->AttackTarget();
        if (first && skill->HasAnyInRange(*first)) {
            BattleController::Instance().CommandAttr(ConstCtrl::BattleCastActiveSkillFromLua, ID());
            return;
        }
    }
    CheckNoTargetTip();
}

void AttributeTower::CheckNoTargetTip() {
    constexpr double kSecondsBetweenTips = 4;
    const double now = EngineTime::RealTime();
    // Repeated failed casts show the tip only when more than 4 seconds of real time have passed
    // since the last one.
    if (now - lastShowTipTime <= kSecondsBetweenTips) return;
    lastShowTipTime = now;
    Facade::Open("NoTargetTip", false, {ConfigId()});
}

void AttributeTower::UpdateComboFrame() {
    const int now = BattleModel::Instance().Now;
    // With a break of 60 frames and a last cast at frame 100, a cast at 159 raises the count,
    // while one at 160 starts again at 1.
    const bool isBroken = now - LastSkillComboFrame >= Const::SkllComboBreakFrames;
    SkillComboCount = isBroken ? 1 : SkillComboCount + 1;
    LastSkillComboFrame = now;
}

float AttributeTower::GetActiveSkillCDPercent() const {
    return CurActiveSkill() ? static_cast<float>(CurEnergy()) : -1;
}

void AttributeTower::SetExtraCastProbability(int value) {
    SetBuffData(eAttribute::CastProbability, static_cast<float>(value));
}

// Energy

void AttributeTower::SetCurEnergy(int value) {
    const int most = std::max(MaxEnergy(), 0); // debuffs may take more than there is
    SetBasicData(eAttribute::PVEEnergy, static_cast<float>(std::min(value, most)));
}

void AttributeTower::SetBuffData(int attributeType, float data) {
    AttributePlayer::SetBuffData(attributeType, data);
    // Looked at in the next tick: another buff may take the place of one that ends.
    if (attributeType == eAttribute::PVEMaxEnergy) mIsMaxEnergyNew = true;
}

void AttributeTower::AddEnergy(int count) {
    // A negative maximum must be turned away here, since std::clamp below needs its upper bound to
    // be no less than 0.
    if (IsDelete || IsEnergyFull() || MaxEnergy() < 0) return;
    const int before = CurEnergy();
    // The sum is made in 64 bits, so a huge count can't overflow before it is clamped.
    const auto after =
        static_cast<int>(std::clamp<std::int64_t>(std::int64_t{before} + count, 0, MaxEnergy()));
    for (const int index : {0, 1}) {
        const auto skill = GetActiveSkill(index);
        // Only a skill whose cost is crossed by this gain is announced. With a cost of 50, going
        // from 40 to 60 tells the player; going from 50 to 60 doesn't, nor does a loss.
        if (!skill || before >= skill->NeedEnergy || skill->NeedEnergy > after) continue;
        ShowSkillBubble(index);
        CreateEnergyFx();
    }
    SetCurEnergy(after);
    IsModify = true;
}

void AttributeTower::ShowSkillBubble(int index) {
    if (!listBubbleSkill || index >= static_cast<int>(listBubbleSkill->BubbleUnits.size())) return;
    SpeechBubbles::ClearBubbleByID(ID());
    SpeechBubbles::GenBubbleCSByData(At(listBubbleSkill->BubbleUnits, index), ID(), false);
}

void AttributeTower::CreateEnergyFx() {
    if (_energyEffectID <= 0 || !IBattleViews::Get().ContainKey(ID())) return;
    UtilEffect::CreateEffect(_energyEffectID, this, this, -1, HitPoint(), 1);
}

void AttributeTower::RecoverEnergy() {
    // The flag is cleared whether or not there is too much energy, so the check runs once after a
    // buff changes the maximum.
    if (std::exchange(mIsMaxEnergyNew, false) && CurEnergy() > MaxEnergy()) {
        SetBasicData(eAttribute::PVEEnergy, static_cast<float>(std::max(MaxEnergy(), 0)));
        IsModify = true;
    }
    if (IsEnergyFull()) {
        // A full tower drops its fraction, so recovery starts from nothing after energy is spent.
        EnergyTickCount = 0;
        return;
    }
    // Energy is whole, so fractions gather here. At 0.4 a tick, the third tick reaches 1.2, adds 1
    // and carries 0.2 over.
    EnergyTickCount += EnergyRecovorPerFrame();
    if (EnergyTickCount < 1) return;
    const int energy = FloorToInt(EnergyTickCount);
    AddEnergy(energy);
    IsModify = true;
    EnergyTickCount -= static_cast<float>(energy);
}

} // namespace Orvan
