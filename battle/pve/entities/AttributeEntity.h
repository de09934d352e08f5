#pragma once

#include "base/PooledVector.h"
#include "battle/behaviour/ai/AI.h"
#include "battle/shared/AttributeBase.h"
#include "battle/shared/BattleFactory.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgDamage;
}

class BattleDatas;
class BubbleData;
class ComAttack;
class ComBeAttack;
class ComCurve;
class ComDamage;
class ComForward;
class ComKnock;
class ComPVESkills;
class ComSummonMonster;
class ComTarget;
class IAttribues;
class PVEBuffRotater;
class PVESkill;

// One line declares a value that lies in the entity's stores under a key of `eAttribute`: `Name()` reads it,
// `SetName` writes it. REAL_INT is a whole number in the store of real numbers.
#define ORVAN_INT(Name, key, fallback)                                                                       \
    int Name() const {                                                                                       \
        return GetIntData(eAttribute::key, fallback);                                                        \
    }                                                                                                        \
    void Set##Name(int value) {                                                                              \
        SetIntData(eAttribute::key, value);                                                                  \
    }
#define ORVAN_BOOL(Name, key, fallback)                                                                      \
    bool Name() const {                                                                                      \
        return GetBoolData(eAttribute::key, fallback);                                                       \
    }                                                                                                        \
    void Set##Name(bool value) {                                                                             \
        SetBoolData(eAttribute::key, value);                                                                 \
    }
#define ORVAN_REAL(Name, key, fallback)                                                                      \
    float Name() const {                                                                                     \
        return GetBasicData(eAttribute::key, fallback);                                                      \
    }                                                                                                        \
    void Set##Name(float value) {                                                                            \
        SetBasicData(eAttribute::key, value);                                                                \
    }
#define ORVAN_REAL_INT(Name, key)                                                                            \
    int Name() const {                                                                                       \
        return TruncToInt(GetExactData(eAttribute::key));                                                    \
    }                                                                                                        \
    void Set##Name(int value) {                                                                              \
        SetExactData(eAttribute::key, value);                                                                \
    }

// Base of all that takes part in the PVE battle: towers, monsters, bullets, effects, gates, walls. Its AI
// runs it once every logic tick. Each kind is made by `BattleFactory`, set up by `InitAttri` and enters the
// field through a spawn queue.
class AttributeEntity : public AttributeBase {
    ORVAN_TYPE(AttributeEntity, AttributeBase)

public:
    static constexpr auto Kind = EntityKind::Entity;

    Ref<AttributeEntity> linkTarget; // of a repeating skill; the view draws a link to it
    Ref<AttributeEntity> Source;     // at the root of a chain of created entities
    Ref<AttributeEntity> Creator;
    eBattleSide Side = eBattleSide::Attack;
    eEntityCategory Category = eEntityCategory::Enemy;
    Ref<AI> ComAI; // the one that runs; an entity may carry others
    eAnimationState CurAnimationState = eAnimationState::Idle;
    PooledString ViewAssetPath;
    std::string OtherAnimationName;      // the clip of the state `Other`
    std::string Name;                    // over the health bar
    bool IsAddEnergy = false;            // the death has been rewarded
    std::array<IAttribues*, 2> Joined{}; // the containers it stands in
    bool IsSpared = false;               // the battle may end while it lives
    bool IsCached = false;               // it waits to go back to the factory
    int NeededUntil = 0;                 // frame: until then it stays, for hits that come later

    // Components that rules read every tick; each kind of entity adds those it has by `AddKept`.
    Ref<ComCurve> Curve; // of a flight
    Ref<ComForward> Forward;
    Ref<ComKnock> Knock;
    Ref<ComAttack> Attack;
    Ref<ComBeAttack> BeAttack;
    Ref<ComDamage> Damage;
    Ref<ComPVESkills> Skills;
    Ref<ComTarget> Target;

    // Adds an AI that runs the entity from now on.
    template <class T> T* SetAI() {
        T* ai = BattleFactory::CreatePVEAI<T>(*this);
        ComAI = ai;
        return ai;
    }

    // Life
    virtual void InitAttri(int configId);
    virtual void LoadConfig() {} // reads the configuration row
    virtual void SetAutoId();
    virtual bool IsValid(BattleDatas&) { return true; } // asked when its time has come; false drops it
    virtual void Init(BattleDatas&) {}                  // before it enters the field; not for monsters
    virtual void OnInit() {}                            // it stands in its container
    virtual void OnRenderInit() {}                      // its view exists
    virtual void OnUpdate(BattleDatas& datas);          // every logic tick
    virtual void OnAddDelete() {}                       // it has been queued for deletion
    virtual void Clear(IBattleData& datas);             // ends its buffs

    // Places
    virtual const Vec3& PosCurrent() const { return mPosCurrent; }
    virtual void SetPosCurrent(const Vec3& position);
    const Vec3& PosDst() const { return mPosDst; }
    virtual void SetPosDst(const Vec3& position); // where it moves or faces
    void SetPosition(float x, float y, float z);
    void SetPosition(const Vec3& position) { SetPosition(position.x, position.y, position.z); }
    Vec3 TopPoint() const;
    Vec3 HitPoint() const;
    virtual float GetFallingHeight() const { return 0; }
    virtual AttributeEntity* GetFaceTarget() const { return nullptr; }
    void SafeUpdateRotation(); // a fighter's view turns at once

    // Facing: the view tells how far it still has to turn.
    ORVAN_REAL(DstAngle, mDstAngle, 90)
    ORVAN_BOOL(IsIgnoreAngle, IsIgnoreAngle, false) // the view doesn't tell
    ORVAN_BOOL(NoRotation, NoRotation, false)
    virtual bool IsAngleOkNow() const { return DstAngle() < 40; }
    void ClearAngle();

    // Animation
    eAnimationState AnimationState() const override { return CurAnimationState; }
    virtual void SetAnimation(eAnimationState state);
    void ForceChangeAnimation(eAnimationState state) { SetAnimation(state); }
    ORVAN_BOOL(IsClearAnimation, IsClearAnimation, false) // the view begins the clip anew
    ORVAN_REAL(AnimationSpeed, mAnimationSpeed, 1)

    // Disappearing: `time` is the frame at which the countdown begins, -1 for never.
    virtual void SetDisappearTime(int time, int intervalFrame);
    bool IsToDisappear() const;
    int FramesToDisappear() const;
    void AddDisappearTime(int frame) { SetDisappearFrame(DisappearFrame() + frame); }
    void ClearDisappearTime(); // it goes at the next check
    void SetAsNotDisapear() { SetLastDisappearFrame(-1); }
    ORVAN_INT(LastDisappearFrame, mLastDisappearFrame, -1)
    ORVAN_INT(DisappearFrame, mDisappearFrame, 10)
    ORVAN_INT(DelayFrame, mDelayFrame, 0) // from its creation to its appearance

    // Who it is
    ORVAN_INT(ConfigId, mConfigId, 0)
    ORVAN_INT(AttackDamageType, AttackDamageType, 1)
    ORVAN_INT(astro, astro, 0)
    ORVAN_INT(MaskSkillId, MaskSkillId, 0) // whose targets are highlighted
    ORVAN_REAL(HitRadius, HitRadius, 0)
    ORVAN_BOOL(IsInSheepState, IsInSheepState, false)
    ORVAN_BOOL(NeedShowTotalDamage, NeedShowTotalDamage, false)
    ORVAN_BOOL(NeedSetViewAsFxLayer, NeedSetViewAsFxLayer, false)
    ORVAN_BOOL(UseDamageTypeFactor, UseDamageTypeFactor, false)
    ORVAN_BOOL(IsHandleDead, IsHandleDead, false) // its death has been dealt with
    int GetCategoryType() const { return static_cast<int>(Category); }
    virtual bool IsResurrectable() const { return false; }
    virtual bool IsTarget(const AttributeEntity&) const {
        return false;
    } // an obstacle that stands in its way

    // Chasing
    ORVAN_BOOL(IsChase, IsChase, false)
    int ChaseTargetId() const { return GetIntData(eAttribute::ChaseTarget, 0); }
    void SetChaseTarget(const AttributeEntity* target); // null: none

    // Values: the own part and the part of buffs together. Setters write the own part.
    void CalAttribute() override;
    float Scale() const { return Sum(eAttribute::Scale); }
    void SetScale(float value);
    float Height() const;
    void SetHeight(float value);
    float DamagePer() const { return Sum(eAttribute::DamagePer); }
    void SetDamagePer(float value) { SetBasicData(eAttribute::DamagePer, value); }
    float Critic() const { return Sum(eAttribute::Critic); }
    void SetCritic(float value) { SetBasicData(eAttribute::Critic, value); }
    float CritChangeRatio() const { return Sum(eAttribute::CritChangeRatio); }
    void SetCritChangeRatio(float value) { SetBasicData(eAttribute::CritChangeRatio, value); }
    int HitRate() const { return IntSumOf(eAttribute::HitRate); }
    void SetHitRate(int value) { SetBasicData(eAttribute::HitRate, static_cast<float>(value)); }
    int Dodge() const { return IntSumOf(eAttribute::Dodge); }
    void SetDodge(int value) { SetBasicData(eAttribute::Dodge, static_cast<float>(value)); }
    int AttackType() const { return IntSumOf(eAttribute::AttackStateAttribute); }
    void SetAttackType(int value);
    virtual int DefenseType() const; // that of a buff, or its own
    virtual void SetDefenseType(int value);
    virtual int OrginalDefenseType() const;
    float BaseSpeed() const; // a frame, without buffs
    bool IsSlowDown() const { return MoveSpeed() < BaseSpeed(); }
    virtual void SetMoveSpeed(float ms); // a second
    float HpRatio() { return GetHpRatio(); }
    void InitHp(int hp); // sets the greatest, too
    virtual void LoseAllHp(ISkillAdpator* sourceSkill = nullptr);
    float CheckDamageWithHpPercent() const { return GetBuffValue(eAttribute::CheckDamageWithHpPercent); }

    // Damage rules that kinds answer
    virtual float GetCritGrowRatio() const { return 0; }
    virtual float TakePhyDamageRatio() const { return 0; }
    virtual float TakeMagDamageRatio() const { return 0; }
    virtual int ModifyTargetDamageAsAttacker(int damage, AttributeEntity&,
                                             const Config::ConfigItemCfgDamage*);

    // Skills; null when it has none
    std::shared_ptr<PVESkill> CurActiveSkill() const; // the second one once it is ready
    std::shared_ptr<PVESkill> GetActiveSkill(int index) const;
    std::shared_ptr<PVESkill> FirstActiveSkill() const { return GetActiveSkill(0); }
    std::shared_ptr<PVESkill> SecondActiveSkill() const { return GetActiveSkill(1); }
    bool IsHasActiveSkill() const { return CurActiveSkill() != nullptr; }
    virtual bool IsCanReleaseSkill() const;
    bool IsCanCastActiveSkill() const { return GetBuffValue(eAttribute::IsCastActiveSkill) <= 0; }
    void EnterAttackSpeedBuff(float value);
    void ExitAttackSpeedBuff(float value);

    // Buffs
    void AddBuffEffect(int effectId, AttributeEntity* attacker, AttributeEntity* defense);
    void RemoveBuffEffect(int effectId);
    virtual void ForceClearBuffEffect();
    void AddBuffTip(const BuffTipData& tipData, IBattleData& datas) override;
    std::vector<BuffTextData>& GetBuffTipList() { return mBuffListTip; }
    void ClearBuffTipList() { mBuffListTip.clear(); }
    int MagicShield() const { return TruncToInt(GetBuffValue(eAttribute::MagicShield)); }
    void AddMagicShield(int value);
    ComSummonMonster* SummonData() const;

    // View
    virtual std::string FormatViewAssetPath() const { return ViewAssetPath; }
    std::string ObjectPoolPath() const; // the view's pool
    void HideView();
    void SetVisible(bool visible) { SetBoolData(eAttribute::mVisible, visible); }
    bool GetVisible() const { return GetBoolData(eAttribute::mVisible, true) && !IsHide(); }
    bool IsHide() const { return GetBuffValue(eAttribute::EndPointShowAndHide) > 0; }
    void SetTimeBubbles(const BubbleData* listBubble); // each one after its delay

    // Runs the entity's listener of that type.
    template <class T> void SendTrigger() { AttributeBase::SendTrigger<T>(Battle()); }

protected:
    AttributeEntity();
    ~AttributeEntity() override;
    static IBattleData& Battle();
    int IntSumOf(int type) const; // each part truncated first

    Vec3 mPosCurrent, mPosDst;

private:
    std::vector<BuffTextData> mBuffListTip;
    std::unique_ptr<PVEBuffRotater> mBuffRotater; // since the first buff effect
};

} // namespace Orvan
