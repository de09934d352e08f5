#pragma once

#include "battle/pve/entities/AttributePlayer.h"

namespace Orvan {

class SacrificeStatus;
class ShapeShiftData;

ORVAN_ENUM(eMonsterType, Normal = 1, Elite = 2, Boss = 3, Npc = 4, UnCalcBattleEnd = 5)

// A monster: walks its path towards the wall and fights with its skills. The scripts set what it can do.
class AttributeEnemy : public AttributePlayer {
    ORVAN_TYPE(AttributeEnemy, AttributePlayer)

public:
    static constexpr auto Kind = EntityKind::Enemy;
    AttributeEnemy();
    ~AttributeEnemy() override;

    static constexpr float LIFE_LINK_BROKE_RATIO = 0.2f;
    static constexpr float LIFE_LINK_DAMAGE_RATIO = 0.5f;

    Vec3 gatePos; // where the gate it passes lets it out
    std::shared_ptr<BubbleData> listBubble;
    eMonsterType MonsterType = eMonsterType::Normal;
    Ref<AttributeEnemy> LifeLink; // they share damage and die together
    std::unique_ptr<ShapeShiftData> ShapeShift;
    std::unique_ptr<SacrificeStatus> SacrificeData;

    void InitAttri(int configId) override;
    void OnInit() override;
    void OnRenderInit() override;
    void OnUpdate(BattleDatas& datas) override;

    // What it is
    ORVAN_INT(AudioIDWithMonsterBorn, AudioIDWithMonsterBorn, 0)
    ORVAN_INT(MonsterHitEffectID, MonsterHitEffectID, 0)
    ORVAN_REAL_INT(InitBuffId, AttributeEnemyInitBuffId) // it gives itself when it appears
    ORVAN_REAL_INT(weight, weight)
    ORVAN_REAL_INT(DeadType, DeadType) // 0: the body stays a while
    ORVAN_REAL_INT(DeadAudioId, DeadAudioId)
    ORVAN_REAL_INT(HpBarType, HpBarType)
    ORVAN_REAL_INT(Energy, Energy)           // for the tower that kills it
    ORVAN_REAL_INT(ConsumeLife, ConsumeLife) // hit points that the wall loses when it gets there
    ORVAN_BOOL(UseSpecialHp, UseSpecialHp, false)
    ORVAN_BOOL(Knockable, Knockable, true)
    ORVAN_BOOL(IsLimit, IsLimit, true) // waits while the field is full
    void SetMonsterType(eMonsterType type) { MonsterType = type; }

    // What the end of the battle asks
    ORVAN_BOOL(IsStateDead, IsStateDead, false)
    ORVAN_BOOL(IsEventBrush, IsEventBrush, false)
    ORVAN_BOOL(NeedToKill, NeedToKill, true)
    virtual bool IsCheckBattleEnd() const { return MonsterType != eMonsterType::UnCalcBattleEnd; }

    // Losing hit points
    std::int64_t AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf) override;
    void SetDamageTypeFactor(float phyFator, float magFactor);
    float TakePhyDamageRatio() const override { return mTakePhyDamageRatio(); }
    float TakeMagDamageRatio() const override { return mTakeMagDamageRatio(); }
    ORVAN_REAL(mTakePhyDamageRatio, mTakePhyDamageRatio, 0)
    ORVAN_REAL(mTakeMagDamageRatio, mTakeMagDamageRatio, 0)
    ORVAN_BOOL(ImmuneControl, ImmuneControl, false)
    bool IsImmuneControl() const override { return ImmuneControl(); }

    // Skills that hits set off: once below a part of its hit points, or every so many hits.
    ORVAN_REAL_INT(HpTriggerSkill, HpTriggerSkill)
    ORVAN_REAL(HpTiggerSkillPercent, HpTiggerSkillPercent, 0)
    ORVAN_REAL_INT(AttackCountTriggerSkill, AttackCountTriggerSkill)
    ORVAN_REAL_INT(CurAttackedCount, CurAttackedCount)
    void CastSkill(int skillId); // at once
    // It gets faster once, below a part of its hit points.
    ORVAN_REAL(HpTriggerAddSpeedPercent, HpTriggerAddSpeedPercent, 0)
    ORVAN_REAL(HpAddSpeedPercent, HpAddSpeedPercent, 0)

    // Invisible for a while after so many hits: no tower sees it.
    ORVAN_BOOL(IsInvisible, IsInvisible, false)
    ORVAN_REAL_INT(InvisibleAttackCount, InvisibleAttackCount)
    ORVAN_REAL_INT(InvisibleFrames, InvisibleFrames)
    ORVAN_REAL_INT(mAttackTriggerCount, mAttackTriggerCount)
    ORVAN_REAL_INT(mInvisibleFrameCount, mInvisibleFrameCount)
    void SetInvisibleState(bool isInvisible, BattleDatas& datas);
    bool IsInStealthMode() const;
    bool IsHideModel() const;
    virtual bool IsMidSide() const { return false; } // target filters treat it like a stealthy one

    // Links both monsters' lives; null ends the link.
    void SetLifeLinkTarget(AttributeEnemy* target);
    void BreakLifeLink(); // on both sides

    // Rising from the dead
    ORVAN_BOOL(mResurrectable, mResurrectable, false)
    bool IsResurrectable() const override { return mResurrectable(); }
    void SetAsResurrectable(); // lies dead until somebody raises it
    void Resurrect();

    // Other shapes
    void SetShapeShift(int shiftId); // 0: nothing
    void SetShapShiftByBuff(int shiftId);
    bool IsInAlterShape() const override;
    int OrginalDefenseType() const override;
    void LoseAllHp(ISkillAdpator* sourceSkill = nullptr) override; // whoever its life is linked to lives on
    void InitSacrifice(AttributeEntity& target, float percent);    // nothing while it is on its way
    bool IsSacrificed() const;

    // Effects that tell which of its skills are ready
    ORVAN_REAL_INT(SkillReadyFxId, mSkillReadyFxId)
    void CheckSkillReadyFx(int skillId);
    void CancelSkillReadyFx(int skillId);

    // Walking
    bool IsWalker() const; // boxes, pieces, wanderers and those that stay in place have an AI without gates
    virtual Vec3 TargetPt() const;
    virtual Vec3 GetNextForwardPos() const;
    void SetAttackPathIndex(int index, float x, float z);
    ORVAN_REAL(FallingHeihgt, FallingHeihgt, 0)
    float GetFallingHeight() const override { return FallingHeihgt(); }

    // Standing still now and then
    ORVAN_REAL_INT(StandFrameCount, StandFrameCount)
    ORVAN_REAL_INT(StandCDFrameCount, StandCDFrameCount)
    ORVAN_REAL_INT(CurStandFrameCount, CurStandFrameCount)
    ORVAN_REAL_INT(CurStandCDFrameCount, CurStandCDFrameCount)
    ORVAN_REAL_INT(StayIdleFrames, StayIdleFrames)

    // Passing a gate: a stunned monster begins anew, a slow one takes longer.
    ORVAN_BOOL(IsTransfering, IsTransfering, false)
    ORVAN_REAL_INT(timestampTransfer, timestampTransfer)
    ORVAN_REAL_INT(tsTransferTotalFrame, tsTransferTotalFrame)
    ORVAN_REAL_INT(idEffectOnTransferCompleteFrom, idEffectOnTransferCompleteFrom)
    ORVAN_REAL_INT(idEffectOnTransferCompleteTo, idEffectOnTransferCompleteTo)
    ORVAN_REAL_INT(gateLineIndex, gateLineIndex)
    bool IsTransferOver();
    float GateCD() const; // 0..1
    float _moveRate() const;
    int _tranferTotalFrameCalc() const;

protected:
    virtual void InitMonster(); // adds the path mover

private:
    void CheckHpTriggerSkill(BattleDatas& datas);
    void CheckHpShapeShift();
    void HandleLifeLink();
    void CheckHpTriggerSpeedChange();
    void CheckInvisibleTrigger(BattleDatas& datas);
    void CheckAttackCountShapeShiftTrigger();
    void ClearTowerSkillTargetForThis(BattleDatas& datas);

    SlotMap<int, Ref<AttributeEntity>> _dictSkillReadyFx; // by skill
    int LifeLinkItem = 0;                                 // shows the link
    bool mIsCasting = false; // in `CastSkill`: a skill that hurts the monster itself sets off no other
};

} // namespace Orvan
