#pragma once

#include "base/Object.h"
#include "base/PooledVector.h"
#include "base/SlotMap.h"
#include "battle/pvp/skills/EventProcess.h"
#include "battle/shared/skills/SkillBase.h"
#include "battle/types/Bullet.h"

namespace Orvan {

class AttributeBase;
class Buff;
class ComBuff;
class ComPVPSkills;
class PVPComAttack;
class PVPDatas;
class PVPEntity;
class PVPEntityBullet;
class PVPSkillBase;
struct AttackCountKind;
struct BulletRenderConfig;
struct CamEventConfig;
struct ConfigSkillRenderItem;
using PVPHeroes = SlotMap<int, PVPEntity*>;
using PVPSkillRef = std::shared_ptr<PVPSkillBase>;

// How a cast is shown: the render configuration, with the row's values where that says nothing.
struct PVPSkillLook {
    std::string ConfigSkillName; // the clip
    float AnimTime = 0;          // seconds
    int CamShakeIdForCast = 0, CamShakeIdForHit = 0;
    float CamShakeDelayForCast = 0, CamShakeDelayForHit = 0;
    float DamageTipDelay = 0;
    int ActiveSkillBgIndex = 0;
    float PauseTime = 3; // length of the half pause
    float ScaleTimeToMax = 0, ScaleTimeToMin = 0, ScaleDuration = 0, ScaleFactor = 0;
    float CamFocusFOV = 0, CamFocusDuration = 0, CamFocusDurationExit = 0, CamFocusDurationStay = 0;
};

// A skill of a PVP entity. A cast fixes the targets and starts the timeline, which the entity's steps run to
// its end; then the skill waits until its execute time is over. All times are frames of the owner's clock.
class PVPSkillBase : public SkillBase, public PVPSkillLook {
    ORVAN_TYPE(PVPSkillBase, SkillBase)

public:
    enum class SkillState { Enter, Begin, Runing, End }; // Enter: idle

    explicit PVPSkillBase(int id);
    ~PVPSkillBase() override;
    virtual void CreateEvent(); // fills the timeline; once, after the constructor
    void LoadConfig() { Process.LoadConfig(*this); }

    // From the row.
    const float AttackRange;
    const eAttackCountTrigger AtkCountTriggerType;
    const int AtkCountTrigger; // every how many casts it works, or a value of its own; 0: never
    const eActiveSkillMaskType ActiveSkillMaskType;
    const eDamageFormula DamageFormula;
    const int SkillType;
    const bool IsStartSkillWithEffect;
    int CastEnergyCost;

    Ref<PVPEntity> SourceEntity;  // the owner
    PooledVector<int> TargetList; // ids
    int BulletCount = 0;          // of this cast, still to hit
    int CastCount = 0;
    int RoundIndex = 0;
    float RenderFactor = 1;                // shortens a normal attack to the attack speed
    int ExecuteToIdleFrames = 0;           // of the clip of this cast
    bool IsAddHp = true;                   // this cast has not healed yet
    std::int64_t IntervalDelHp = 0;        // HP that its owner has lost since the last bullet
    int recordSkillTriggerHp = 0;          // damage taken when it ran last
    int SameTargetCount = 0;               // hits in a row on one target
    int RepeatChance = 0;                  // percent, to run once more after this cast
    std::weak_ptr<PVPSkillBase> NextSkill; // runs after this cast
    PVPSkillRef SubSkill;                  // can take the place of this one, or follow it

    bool Init(PVPEntity& en); // true once: makes the trigger effects

    // The cast cycle.
    virtual bool IsCanCast(PVPEntity& en, bool isCheckState); // ready, idle and able to
    bool IsEntityCanCast(PVPEntity& en, bool isCheckState) const;
    bool IsCanCastByCheckState(PVPEntity& en) const;
    bool IsOwnerCanCastSkill() const;
    virtual void Cast(PVPEntity& en, PVPDatas& datas); // at `TargetList`
    virtual void Frame(PVPEntity& en, int now, PVPDatas& datas);
    virtual bool IsCasting(const PVPEntity& en) const;
    bool IsCasted() const { return mIsCasted; } // ever
    // Its caster, a hero, has died since: what is left of the cast doesn't happen. A timer, which may find
    // the hero alive again, gives the `DeathCount` at which it was set.
    bool IsBrokenOff(const PVPEntity& en) const;
    bool IsBrokenOff(const PVPEntity& en, int deathCount) const;
    virtual void Clear() {} // another skill is cast; what has begun runs on
    virtual void OnAttackTargets(const std::vector<int>& /*targetList*/) {} // its bullets have been fired
    void ForceSetState(SkillState state) { mState = state; }
    void ForceEnd();
    void EndTimeChange(); // its owner leaves the battle

    // Cool-down, in frames unless told otherwise.
    void InitCdData(float waitCD, float exeCD); // seconds
    void SetConfigCD(float exeFrame, float cd);
    float GetExeCD() const { return ExecuteFrame; }
    float GetCD() const { return WaitFrame; }
    int GetRemainCDFrame(const PVPEntity& en) const;
    float PercentCD(const PVPEntity& en) const; // may exceed 1
    float CurCDPercent() const;
    int CurCDSeconds() const; // left, rounded up
    float GetCastFrame() const { return CastFrame; }
    void SetNow(const PVPEntity& en);
    void ResetCD(const PVPEntity& en);
    void AddCastFrame(const PVPEntity& en, float AddFrame);
    void DecreaseCD(float secs, PVPEntity& attr);                      // a negative time makes it longer
    int ReduceCDFrames() { return std::exchange(_reduceCDFrames, 0); } // the last cut, told once
    void SetReduceCDFrames(int frames) { _reduceCDFrames = frames; }
    void RefreshAttackSpeed();

    int GetTargetID(const PVPEntity& en) const; // a target row
    bool IsCanGetTarget(PVPEntity& en, PVPDatas& datas) const;
    bool IsTriggerAtkCount() const { return AtkCountTrigger != 0 && CastCount % AtkCountTrigger == 0; }
    bool IsTriggered(eAttackCountTrigger type) const {
        return AtkCountTriggerType == type && IsTriggerAtkCount();
    }
    bool IsDieSkill() const { return SkillTriggerType == eSkillTriggerType::DieSkill; }
    bool IsIgnoreDodge() const;
    float GetSkillDamageFactor() const; // 0 without any
    bool IsShowNormalBuffTip() const override { return true; }
    AttributeBase* GetSource() const override;
    eAttackDamageType GetDamageType() const override; // a hero's own one first
    int GetRealProbability() const override;

    // Null where the render configuration has none.
    const ConfigSkillRenderItem* GetRenderConfig() const { return mRenderConfig; }
    const BulletRenderConfig* GetMainBulletRenderData() const;
    const std::vector<CamEventConfig>* GetCamConfig() const;
    int GetMainBulletHangPoint() const;
    virtual std::string GetSkillAnimName() const { return ConfigSkillName; }
    virtual std::string LogSkill() const; // for the battle log

    // What the skill does besides its damage. `bullet` is the one that hits.
    void MarkSameTarget(const PVPEntity& def, bool isDodge);
    void DoForAtkCountTriggerAtDodge(PVPEntityBullet& bullet);
    void CheckAddAllyBuffByHitTarget(PVPEntity& owner, PVPDatas& datas);
    int DoForAtkCountTriggerAtDamage(PVPEntity& atk, PVPEntity& def, PVPEntityBullet& bullet, int damage,
                                     PVPDatas& datas); // the new damage
    void DoForAtkCountTriggerAtDamageEnd(PVPEntity& atk, const PVPEntity& def);
    void DoAddBuff(PVPEntity& atk, PVPEntity& def, bool isDodge, PVPDatas& datas);
    void OnEntityDead(const PVPEntity& dead, PVPDatas& datas);
    void RunSubSkill() { _isCastSubSkill = true; } // in this cast, in place of what the skill does itself
    void CheckHitBuff(PVPEntity& atk, PVPEntity& def, PVPDatas& datas); // gives those of the row
    void AddHpToWeakestAllyByAtk(PVPEntity& atk, PVPDatas& datas);

    // A choice of buffs, which a hit that sets off the skill's reaction empties.
    void _initBuffCache(const PVPHeroes& targets); // adds their good ones
    // Adds the debuffs of the allies and takes one of the choice away; without any it heals the weakest ally.
    void CheckRemoveRandomDebuffOrCurve(PVPEntity& atk, PVPDatas& datas);

protected:
    void AddEvent(std::unique_ptr<PVPEvent> event) { Process.AddEvent(std::move(event)); }
    void CreateBulletEvent(); // of the row's type
    void CreateBulletEvent(ePVPBulletType bulletType);
    PVPEntityBullet* Shoot(PVPEntity& en, int targetId, ePVPBulletType bulletType, int point, PVPDatas& datas,
                           int delay = 0); // the row's bullet
    virtual void _checkShowSkillCastInfo(PVPEntity& en);

private:
    void LoadRenderConfig();
    PVPSkillBase& Acting() { return _isCastSubSkill && SubSkill ? *SubSkill : *this; }
    void SetSkillRenderParam(ComPVPSkills& comSkill);
    void CheckRenderEvents(PVPEntity& en);
    void CheckTimeChange();
    void Begin(PVPEntity& en, int now, PVPDatas& datas);
    void End(PVPEntity& en, int now, PVPDatas& datas);
    void CheckRepeatCast(PVPEntity& en, PVPDatas& datas);

    void _doForAtkCountTriggerAtCast(PVPEntity& en, PVPDatas& datas);
    void _doAtCastEnd(PVPEntity& en, PVPDatas& datas);
    void _addBuff(int id, PVPEntity& attacker, PVPEntity& defense, PVPDatas& datas);
    void CheckAddAllyBuff(PVPEntity& owner, PVPDatas& datas);
    void CheckAddEnemyBomb(PVPEntity& owner, PVPDatas& datas);
    void CheckAddBulletByActiveSkillConfig(PVPEntity& en, PVPDatas& datas);

    void CacheBuff(const std::shared_ptr<Buff>& buff, ComBuff& holder);

    std::vector<std::weak_ptr<Buff>> _cacheBuffSelect;
    std::vector<Ref<ComBuff>> _cacheComBuff; // who holds each
    const AttackCountKind& mCountKind;
    const ConfigSkillRenderItem* mRenderConfig;
    EventProcess Process;
    SkillState mState = SkillState::Enter;
    float CastFrame = 0;   // the cool-down counts from here
    int initCastFrame = 0; // that the owner must have been in battle; 0 after the first cast
    int _reduceCDFrames = 0;
    int TimeChangeFrame = 0; // left of a change of the time scale
    bool needCheckTimeChange = false;
    bool _isCastSubSkill = false, _isLastCustSubSkill = false;
    int _lastTargetID = -1;
    bool mIsInit = false, mIsCasted = false;
    bool mIsCastAlive = false; // its owner lived when this cast began
};

// The owning pointer to a skill; null for none.
inline PVPSkillRef KeepSkill(PVPSkillBase* skill) {
    return std::static_pointer_cast<PVPSkillBase>(Keep(skill));
}

} // namespace Orvan
