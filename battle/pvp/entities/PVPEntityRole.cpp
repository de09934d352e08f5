/*
 * Runs a hero's life in the PVP battle: set-up, movement, HP changes, revival, death and removal,
 * together with its clones and buff effects. SetData registers the components, and Init then ties
 * movement to the map. HP changes enter through AddHp, which filters them, while RealAddHp does
 * the counting, tips and passive triggers. PVPComClone serves both sides of cloning: a maker keeps
 * its cloneList there, a clone its parent and lifetime.
 */
#include "battle/pvp/entities/PVPEntityRole.h"

#include <algorithm>

#include "battle/pvp/PVPController.h"
#include "battle/pvp/PVPEffects.h"
#include "battle/pvp/entities/PVPComBulletCollection.h"
#include "battle/pvp/grid/PVPComMove.h"
#include "battle/pvp/passive/PassiveTriggers.h"
#include "battle/pvp/skills/ComPVPSkills.h"
#include "battle/pvp/skills/PVPHalfPauseMgr.h"
#include "battle/pvp/skills/PVPSkillMgr.h"
#include "battle/shared/PVPRndUtil.h"
#include "battle/shared/buffs/Buff.h"
#include "battle/shared/buffs/ComBuff.h"
#include "battle/shared/components/ComRenderAnimEffect.h"
#include "data/ConfigMgr.h"
#include "data/Tables.h"

namespace Orvan {

ORVAN_DEFINE(PVPEntityRole)
ORVAN_DEFINE(PVPEntityBoss)
ORVAN_DEFINE(PVPEntityReserve)
ORVAN_DEFINE(PVPEntityClone)

void PVPEntityRole::SetData() {
    Category = eEntityCategory::Generals;
    AddKept(mPVPComBaseData);
    AddKept(mComBasicData).SetData(eAttribute::Scale, 1.0f);
    AddKept(mTargetData);
    AddKept(mFearData);
    AddKept(mSkillData).Owner = this;
    // The callback holds a bare pointer to this hero, so the buff component must not call it once
    // the hero is gone.
    AddKept(_comBuff).OnUpdate = [this](IBattleData&) { UpdateBuffEffect(); };
    AddKept(mMoveData);
    InitRenderComp();
}

void PVPEntityRole::InitRenderComp() {
    PVPEntity::InitRenderComp();
    AddComp<ComRenderAnimEffect>();
}

void PVPEntityRole::Init(PVPDatas& datas) {
    mMoveData->Init(ID(), &datas.mMap);
    AddTrigger<TriggerCastHpChangeSkill>();
    AddKept(mInts);
}

void PVPEntityRole::SetInitPos(const Vec3& pos) {
    InitPos(pos);
    // Updates the grid at once instead of waiting for the next UpdateLogic. This way doesn't pass
    // through the clamp in SetPos.
    mMoveData->UpdatePos(pos.x, pos.z);
}

void PVPEntityRole::UpdateLogic(PVPDatas& datas) {
    PVPEntity::UpdateLogic(datas);
    // The dead are left out, or this would undo the Clear that AddHp does when HP runs out.
    if (IsRun && !IsDead()) mMoveData->UpdatePos(Position().x, Position().z);
    PVPSkillMgr::CastBattleStart(*this, datas);
}

void PVPEntityRole::SetPos(const Vec3& pos, PVPDatas& datas) {
    const PVPMap& map = datas.mMap;
    Vec3 inside = pos;
    // Up to EntranceFrame a hero may stand outside the map. After that it is held at the border:
    // with a horizontal range of -10 to 10, x = 12.5 becomes 10. In both ranges x is the minimum
    // and y the maximum, even for the z axis.
    if (Now() > PVPController::EntranceFrame && !map.IsWorldPosInMap(pos.x, pos.z)) {
        inside.x = std::clamp(pos.x, map.HorizontalMinMax.x, map.HorizontalMinMax.y);
        inside.z = std::clamp(pos.z, map.VerticalMinMax.x, map.VerticalMinMax.y);
    }
    // Comes before the new position is stored, so the hero still has its old one at this point.
    PVPRenderCtrl::Instance().UpdateRotation(*this, datas);
    PVPEntity::SetPos(inside, datas);
}

std::int64_t PVPEntityRole::AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) {
    if (IsDeleteFun()) return 0;
    // Damage to a hero that can't be selected changes nothing, yet the full amount is returned as
    // if it had landed. Healing still goes through.
    if (addHp < 0 && IsNotSelectable()) return addHp;
    const std::int64_t added = PVPEntity::AddHp(addHp, sourceSkill, isFromSelf);
    if (Hp() <= 0) mMoveData->Clear();
    return added;
}

void PVPEntityRole::RealAddHp(std::int64_t t, ISkillAdpator* sourceSkill) {
    if (IsDestory) return;
    PVPEntity::RealAddHp(t, sourceSkill);
    if (t > 0) {
        constexpr int kHealEffect = 1000019;
        AddDamageTip(ID(), static_cast<int>(t), eDamageTextType::PVPAddHpText, sourceSkill, eTipType::Damage);
        PVPEffects::CreateEffectOnEntityById(*this, kHealEffect, As<PVPSkillBase>(sourceSkill));
        QueueTrigger<PassiveAddHpTrigger>();
        return;
    }
    // From here on t is zero or negative, so a change of 0 also counts as an attack.
    ++BeAttackedCounter;
    const float sum = std::trunc(GetBasicData(eAttribute::SumGotDamageValue, 0));
    // Subtracting a negative t adds to the total: 500 with t = -120 becomes 620. IntervalDelHp
    // below grows in the same way.
    SetBasicData(eAttribute::SumGotDamageValue, sum - static_cast<float>(t));
    QueueTrigger<TriggerCastHpChangeSkill>();
    PVPSkillBase* skill = mSkillData->NormalSkill();
    if (skill && skill->AtkCountTriggerType == eAttackCountTrigger::SkillIntervalDelHpToAtk) {
        skill->IntervalDelHp -= t;
    }
}

void PVPEntityRole::OnGotBulletHit(PVPEntity& attacker, int addHp, PVPSkillBase* sourceSkill) {
    PVPEntity::OnGotBulletHit(attacker, addHp, sourceSkill);
    // Bullets from the hero's own side, such as heals, leave no hurt mark.
    if (attacker.Side() == Side()) return;
    const int end = Now() + ConstPVP::PVP_HURT_FRAME_COUNT;
    SetIntData(eAttribute::HurtFrame, end);
    // The second mark is set just while a half pause is running that this hero is not part of.
    if (PVPHalfPauseMgr::IsAnyHalfPausingNow() && !PVPHalfPauseMgr::IsEntityHalfPausing(this)) {
        SetIntData(eAttribute::HurtFrameFromActiveSkill, end);
    }
}

void PVPEntityRole::AddHpTriiger(float hpPercent, int skillId, eHpSkillTrigger type) {
    HpSkillTriggerList.push_back({hpPercent, skillId, type});
}

bool PVPEntityRole::TryRevive() {
    const auto revive = GetComp<PVPComDeadRevive>();
    // Returns before the draw, so a hero without a chance to revive uses up no random number.
    if (!revive || revive->ReviveProbablity <= 0) return false;
    if (revive->ReviveProbablity < PVPRndUtil::GetNumber()) return false;
    // Using up the chance limits the revival to one, unless it is granted again. HP is cut to a
    // whole number: 1001 at a ratio of 0.3 gives 300.
    revive->ReviveProbablity = 0;
    SetHp(TruncToInt(revive->ReviveHpRatio * static_cast<float>(MaxHp())));
    SetUndead();
    // Takes back a disappearance that may already be scheduled; otherwise the revived hero could
    // still be removed.
    BaseData().SetAsNotDisapear();
    constexpr int kEffect = 999998;
    PVPEffects::CreateEffectOnEntityById(*this, kEffect, revive->SourceSkill.get());
    return true;
}

void PVPEntityRole::OnDie() {
    constexpr int kEffect = 230001002;
    PVPEffects::CreateBattleEffectByCfgID(kEffect, this, this, Position());
    ClearClones();
}

void PVPEntityRole::ClearClones() {
    const auto clones = GetComp<PVPComClone>();
    if (!clones) return;
    for (const Ref<PVPEntity>& clone : clones->cloneList) {
        if (!clone) continue;
        clone->SetAsDead();
        // Uses the clone's own clock, not that of its maker.
        clone->BaseData().SetDisappear(clone->Now());
    }
}

void PVPEntityRole::AddCloneEntity(PVPEntity& clone) {
    if (const auto clones = GetComp<PVPComClone>()) clones->cloneList.push_back(&clone);
}

PVPBuffRotater& PVPEntityRole::GetBuffRotator(int fxId) {
    const auto* effect = Config::ConfigMgr::GetEffectConfig().GetItem(fxId);
    // Effects with the same point in the table share a rotater, and ids without a row share that
    // of point 0. Adding and removing both look it up here, so they reach the same one.
    return DictBuffRotater[effect ? effect->point : 0];
}

void PVPEntityRole::AddBuffEffect(int effectId, PVPEntity& attacker, PVPEntity& defense,
                                  PVPSkillBase* sourceSkill) {
    if (effectId != 0) GetBuffRotator(effectId).AddBuffEffect(effectId, attacker, defense, sourceSkill);
}

void PVPEntityRole::RemoveBuffEffect(int effectId) {
    if (effectId != 0) GetBuffRotator(effectId).MinusEffectCount(effectId);
}

void PVPEntityRole::UpdateBuffEffect() {
    if (!PVPController::IsRender) return;
    for (auto& [point, rotater] : DictBuffRotater)
        rotater.UpdateBuffEffect();
}

void PVPEntityRole::ForceClearBuffEffect() {
    for (auto& [point, rotater] : DictBuffRotater)
        rotater.ForceClearBuffEffect();
}

int PVPEntityRole::GetExecutingBuffCount() const {
    return static_cast<int>(_comBuff->ExcutingBuffList.size());
}

int PVPEntityRole::GetExecutingBuffLeftTime(int index, int now) const {
    const auto& buffs = _comBuff->ExcutingBuffList;
    return index >= 0 && index < GetExecutingBuffCount() ? At(buffs, index)->GetLeftTime(now) : 0;
}

int PVPEntityRole::GetExecutingBuffId(int index) const {
    const auto& buffs = _comBuff->ExcutingBuffList;
    return index >= 0 && index < GetExecutingBuffCount() ? At(buffs, index)->BuffConfigId : 0;
}

void PVPEntityRole::AddBuffTip(const BuffTipData& tipData, IBattleData& datas) {
    if (!PVPController::IsRender) return;
    // The place is fixed when the tip is queued, so it doesn't follow a hero that moves on. The
    // cast requires that datas really is a PVPDatas.
    const Vec3 pos = PVPRenderCtrl::Instance().GetTipTextPoint(ID(), static_cast<PVPDatas&>(datas));
    _queueBuffTip.Enqueue({tipData, pos, Side()});
}

void PVPEntityRole::ShowHangingEffects(bool isShown) {
    for (const Ref<PVPEntity>& effect : HangingEffects)
        if (effect) effect->SetVisible(isShown);
}

void PVPEntityRole::OnEntityCreate(PVPDatas&) {
    Sync();      // to where it was put while it was away
    SetHp(Hp()); // a clone may have been given more than it can hold
    ShowHangingEffects(true);
    const auto clone = GetComp<PVPComClone>();
    if (!clone) return;
    clone->LifeStartFrame = Now();
    if (!clone->CloneParent) return;
    // The callback keeps its own Ref to the clone instead of a bare pointer, because it runs
    // later. A clone without a parent gets no timer here.
    const auto end = [self = Ref<PVPEntity>(this)](const Value&) {
        self->BaseData().SetDisappear(self->Now());
    };
    BattleModel::Instance().RunFrameWithSelfTimer(clone->CloneLifeTime, end, {}, *this);
}

void PVPEntityRole::OnGotDelete() {
    ShowHangingEffects(false);
    const auto clone = GetComp<PVPComClone>();
    if (clone && clone->DeleteFx != 0) {
        PVPEffects::CreateFxAtPosById(nullptr, Position(), clone->DeleteFx, nullptr);
        // Resetting the id keeps a second call from playing the effect again.
        clone->DeleteFx = 0;
    }
    mSkillData->EndTimeChange();
    mMoveData->Clear();
}

void PVPEntityRole::Clear(PVPDatas& datas) {
    _comBuff->Clear(*this, datas);
    mMoveData->Clear();
    ForceClearBuffEffect();
    if (const auto bullets = GetComp<PVPComBulletCollection>()) bullets->Clear();
}

void PVPEntityClone::Init() {
    PVPEntityRole::Init();
    // A clone needs this component before its parent and lifetime can be filled in; without it
    // OnEntityCreate starts no timer.
    AddComp<PVPComClone>();
}

bool PVPEntityClone::IsShouldAddHalfPause() const {
    const auto clone = GetComp<PVPComClone>();
    // The clone joins a half pause just when its parent is in it. Without a parent the answer is
    // false.
    return clone && clone->CloneParent && PVPHalfPauseMgr::IsAnyHalfPausingNow() &&
           PVPHalfPauseMgr::IsEntityHalfPausing(clone->CloneParent.get());
}

} // namespace Orvan
