#pragma once

#include <optional>

#include "base/Number.h"
#include "base/Queue.h"
#include "battle/shared/ComBasicData.h"
#include "battle/shared/CompTrigger.h"
#include "battle/shared/ShaderData.h"
#include "battle/shared/Tips.h"

namespace Orvan {

class ComBuff;

// An entity with HP and fighting values, of either battle. A value has two parts: the entity's own, and the
// sum of what its buffs add; each getter says how they combine.
class AttributeBase : public BattleEntity {
    ORVAN_TYPE(AttributeBase, BattleEntity)

public:
    Queue<TipQueueInfo> TipQueue; // the oldest ones go when nobody shows them
    std::string BuffAnimName;     // a clip that a buff wants to be played
    bool IsModify = true;         // the view has something to show
    int AppearFrame = 0;          // when the entity enters the field
    bool IsFinishRender = false;  // the view is complete
    bool IsDelete = false;        // the entity is about to be removed
    bool IsAway = false;          // off the field, from where it may come back; its clock stands still
    ShaderDataPtr ColorData;      // the running colour flash
    eAttackDamageType DamageType = eAttackDamageType::PhysicalAttack;
    int IsOnlyCanCastNormalAndDieSkill = 0; // counts the buffs that want it

    int ID() const { return mId; }
    void SetGeneralId(int id) { mId = id; }
    std::string ToText() const; // for logs
    virtual eBattleSide GetSide() const { return eBattleSide::Attack; }
    virtual int GetPosIndex() const { return 0; } // a PVP hero's place in its line-up, from 1
    int GetCamp() const { return std::max(TruncToInt(Own(eAttribute::Camp)), 1); }
    virtual int GetMyTimeNow() const; // the entity's own clock
    void SetStandTime(float seconds); // makes the entity stand still

    virtual bool IsDead() const { return mIsDead; }
    void SetAsDead() { mIsDead = true; }
    void SetUndead() { mIsDead = false; }
    bool IsDeleteFun() const { return IsDelete || IsDestory; }
    virtual void TrySetUnModify() { IsModify = false; } // after each update of the view

    // The own values. A key's default is read when it is absent, and always while the entity goes.
    ComBasicData* GetBasicData() const { return mComBasicData.get(); }
    float GetBasicData(int attributeType, float defaultValue) const;
    void SetBasicData(int type, float data);
    double GetExactData(int type) const; // in double precision, as ids need it; 0 by default
    void SetExactData(int type, double data);
    int GetIntData(int type, int defaultValue) const;
    bool GetBoolData(int type, bool defaultValue) const;
    void SetIntData(int type, int v); // ignored while the entity goes
    void SetBoolData(int type, bool v);

    // The buffs' part; 0 without a buff holder.
    ComBuff* GetBuff() const { return _comBuff.get(); } // or null
    float GetBuffValue(int attriType) const;
    virtual void SetBuffData(int attributeType, float data);
    double GetBasicAddBuffData(int attributeType) const; // both parts, added in single precision

    // HP and shields
    virtual std::int64_t Hp(); // an HP above `MaxHp` sinks to it
    virtual std::int64_t MaxHp() const;
    float GetHpRatio();
    virtual void SetHp(std::int64_t t); // at least 0; without death
    virtual void SetHpByPercent(float t);
    // Heals or hurts, as the entity's values allow. Gives the change that was made; 0 for the dead.
    virtual std::int64_t AddHp(std::int64_t addHp, ISkillAdpator* sourceSkill, bool isFromSelf);
    virtual void RealAddHp(std::int64_t t, ISkillAdpator* sourceSkill); // dies at 0
    virtual std::int64_t GetFixedHP(std::int64_t hp) { return hp; }     // last word on the new HP
    virtual void SetReBornWithHp(int hpValue, ISkillAdpator* sourceSkill);
    void AddDamageShield(float addValue); // as hits do: never below 0
    void SetDamageShield(double value);   // as buffs do; one that weakens it may leave less than nothing
    int DamageShield() const { return TruncToInt(Own(eAttribute::DamageShield)); }
    int MaxDamageShield() const { return mMaxDamageShield; }
    float OverloadShield() const { return GetBasicData(eAttribute::OverloadShield, 0); }
    void SetOverloadShield(float value) { SetBasicData(eAttribute::OverloadShield, value); }
    float OverloadShieldCount() const { return GetBasicData(eAttribute::OverloadShieldCount, 0); }
    void SetOverloadShieldCount(float value) { SetBasicData(eAttribute::OverloadShieldCount, value); }

    // Fighting values; the setters write the own part unless said otherwise.
    virtual void CalAttribute();                           // works out stun and speed anew
    virtual float MoveSpeed() const { return mMoveSpeed; } // units a frame
    virtual bool IsStunning() const { return mIsStuning; }
    virtual bool IsImmuneControl() const { return false; }
    virtual bool IsCanCalcCrit() const { return true; }
    virtual bool IsCanCalcDodge() const { return true; }
    virtual int PhysicalAttack() const;
    virtual void SetPhysicalAttack(int value) { SetOwn(eAttribute::PhysicalAttack, value); }
    virtual int PhysicalDefense() const { return Defense(eAttribute::PhysicalDefense); }
    virtual void SetPhysicalDefense(int value) { SetOwn(eAttribute::PhysicalDefense, value); }
    virtual int MagicDefense() const { return Defense(eAttribute::MagicDefense); }
    virtual void SetMagicDefense(int value) { SetOwn(eAttribute::MagicDefense, value); }
    virtual int GetMaxDefenseValue() const { return 100; }
    virtual float AttackSpeed() const; // the buffs' part is a ratio
    virtual void SetAttackSpeed(float value) { SetBasicData(eAttribute::AttackSpeed, value); }
    virtual float ExtraAttackRange() const { return Sum(eAttribute::AttackRange); }
    virtual void SetExtraAttackRange(float value); // the buffs' part
    virtual float Penetration() const { return Sum(eAttribute::Penetration); }
    virtual void SetPenetration(float value) { SetBasicData(eAttribute::Penetration, value); }
    virtual float UnHurt() const { return Sum(eAttribute::UnHurt); }
    virtual void SetUnHurt(float value) { SetBasicData(eAttribute::UnHurt, value); }
    virtual float AddDamageMark() const { return 0; }
    virtual void SetAddDamageMark(float /*value*/) {}
    virtual int AddDamageMarkLevel() const { return 0; }
    virtual void SetAddDamageMarkLevel(int /*value*/) {}
    virtual int FearRadius() const { return TruncToInt(GetBuffValue(eAttribute::FearTime)); }
    virtual void SetFearRadius(int value) { SetBuffData(eAttribute::FearTime, static_cast<float>(value)); }
    int HealByAttacked() const { return TruncToInt(GetBuffValue(eAttribute::HealByBeAttacked)); }
    int AntiHeal() const { return TruncToInt(GetBuffValue(eAttribute::AntiHeal)); } // percent
    int HealChangeToDamageRate() const { return TruncToInt(GetBuffValue(eAttribute::HealChangeToDamage)); }
    float AntiHealOther() const { return GetBuffValue(eAttribute::AntiHealOther); }
    float SkillEnergy() const { return GetBuffValue(eAttribute::SkillEnergy); }
    virtual float SkillRange() const { return GetBuffValue(eAttribute::SkillRange); }
    bool ImmumeControl() const { return IsCanTrriger(eAttribute::ControlImmune); }
    virtual bool IsCharmed() const { return IsCanTrriger(eAttribute::Charmed); }
    bool IsIgnoreDodge() const { return IsCanTrriger(eAttribute::IgnoreDodge); }
    float DotIncreaseRate() const { return GetBuffValue(eAttribute::DotIncreaseRate); }
    bool IsCanNotAttacked() const { return IsCanTrriger(eAttribute::IsCanNoAttacked); }
    bool IsCanFireEntity() const { return GetBuffValue(eAttribute::PVEIsCanFireEntity) >= 0; }
    bool IsInterruptAttack() const { return IsStunning() || FearRadius() > 0; }
    bool IsHurtable() const;
    void SetIsHurtable(bool value) { SetBasicData(eAttribute::Invincible, value ? 0.0f : 1.0f); }
    bool IsCanShowHPBar() const { return GetBuffValue(eAttribute::HideHPBar) == 0; }
    bool HasBuffAnim() const { return IsCanTrriger(eAttribute::PlayAnim); }
    bool IsCanTrriger(int attributeType) const { return GetBuffValue(attributeType) > 0; }
    eCareer Career() const { return static_cast<eCareer>(TruncToInt(GetBasicData(eAttribute::Career, 0))); }
    float CareerFireDamageRate() const { return GetBuffValue(eAttribute::CareerFireDamageRate); }
    float CareerEarthDamageRate() const { return GetBuffValue(eAttribute::CareerEarthDamageRate); }
    float CareerWindDamageRate() const { return GetBuffValue(eAttribute::CareerWindDamageRate); }
    float CareerWaterDamageRate() const { return GetBuffValue(eAttribute::CareerWaterDamageRate); }
    float DebuffDamageRate() const { return GetBuffValue(eAttribute::DebuffDamageRate); }
    float AddBuffAtCalcDebuff() const { return GetBuffValue(eAttribute::AddBuffAtCalcDebuff); }
    float DebuffDamageRateWithCheckCount() const {
        return GetBuffValue(eAttribute::DebuffDamageRateWithCheckCount);
    }

    // Whether the value has changed since the last question.
    bool IsModifyHp() const { return mState && mState->IsChanged(eAttribute::HP); }
    bool IsAttackSpeedChanged() const { return mState && mState->IsChanged(eAttribute::AttackSpeed); }
    ComAttributeState& AttributeState(); // added when it is missing
    virtual void OnAttackSpeedChange() {}
    virtual void RefreshSkillAttackSpeed() {} // of a PVP entity's skills

    // What the view reads
    virtual eAnimationState AnimationState() const; // throws unless the class has one
    virtual void SetSpeedFactor(float /*factor*/, int /*now*/) {}
    virtual bool IsInAlterShape() const { return false; }
    virtual void InitRenderComp() {}
    void SetAnimNameWithState(eAnimationState state, std::string value);
    std::string GetAnimNameWithState() const;  // of the present state; may be empty
    std::string GetStateName(int state) const; // the entity's own clip, or empty
    std::vector<ShaderDataPtr>& ColorForce();  // forced colours; the last one applies

    void AddDamageTip(int id, int damage, eDamageTextType type, ISkillAdpator* sourceSkill, eTipType tipType);
    virtual void AddBuffTip(const BuffTipData& tipData, IBattleData& datas);
    void AddTip(eTipType type) { QueueTip({type, {}}); }

    // Triggers; nothing happens when the entity has no `CompTrigger`.
    template <class T> void AddTrigger() {
        if (CompTrigger* triggers = mTriggers.get()) triggers->AddListener<T>();
    }

    template <class T> void RemoveTrigger() {
        if (CompTrigger* triggers = mTriggers.get()) triggers->RemoveListener<T>();
    }

    // Runs at once.
    template <class T> void SendTrigger(IBattleData& battleDatas, AttributeBase* argument = nullptr) {
        if (CompTrigger* triggers = mTriggers.get()) {
            triggers->Run(*this, battleDatas, IBattleTrigger::Of<T>(), argument);
        }
    }

protected:
    void OnDispose() override;
    virtual void QueueTip(TipQueueInfo tip);

    // Both parts, added in single precision.
    float Sum(int key) const { return Own(key) + GetBuffValue(key); }

    // Each kind of entity adds those it has by `AddKept`.
    Ref<ComBasicData> mComBasicData;
    Ref<ComBuff> _comBuff;
    Ref<ComIntData> mInts;
    Ref<ComBoolData> mBools;
    Ref<CompTrigger> mTriggers;

private:
    float Own(int key) const;
    void SetOwn(int key, int value) { SetBasicData(key, static_cast<float>(value)); }
    int Defense(int key) const;

    int mId = 0;
    bool mIsDead = false;
    bool mIsStuning = false;
    int mMaxDamageShield = 1;
    float mMoveSpeed = 0;
    Ref<ComAttributeState> mState;
    SlotMap<int, std::string> _dictState2Name;
    std::optional<std::vector<ShaderDataPtr>> colorForce;
};

} // namespace Orvan
