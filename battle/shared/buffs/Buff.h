#pragma once

#include <memory>
#include <string>
#include <vector>

#include "battle/shared/AttributeBase.h"
#include "battle/shared/ISkillAdpator.h"
#include "battle/types/Buff.h"

namespace Orvan {

namespace Config {
class ConfigItemCfgBuff;
}

// A timed effect on one entity, its owner, for as long as the owner's `ComBuff` holds it. Times are frames of
// the owner's clock. Held by `std::shared_ptr`.
class Buff : public std::enable_shared_from_this<Buff> {
public:
    enum class BuffState { Init, Enter, Exit }; // Exit: ended, or suppressed and able to enter again

    Buff(int duration, int lastFrame, int interval, int id);
    virtual ~Buff() = default;

    const int BuffConfigId;
    eBuffExecuteType ExecuteTypeBuff = eBuffExecuteType::ContinuedAttribute;
    int mBuffAttType = 0; // eAttribute
    int Duration;         // from `StartTime`
    int LastTime = -10000;
    int Interval; // between two executions
    int StartTime;
    float data = 0; // its value
    float Scale = 0;
    float ValueRate = 0; // increases the damage by its HP change
    int Damage = 0;      // one hit of the source skill

    bool IsShowUI = true; // its HP changes show their number

    bool IsDebuff = false;
    bool IsDebuffHP = false;
    bool IsControllBuff = false;
    bool IsDisplayIcon = true;
    bool IsCanAddToAll = false; // even to an entity that is being deleted

    int OverlayType = 0; // the stacking group, see `eOverlayType`
    eBuffRuleType OverlayRuleType = eBuffRuleType::Mutex;
    int Priority = 0;
    int Limit = 0;               // copies on one owner, 0 for any number
    std::vector<int> ListIgnore; // the stacking groups it suppresses

    ShaderDataPtr EffectColor; // or null
    int EnterFxId = 0, ExitFxId = 0;
    std::string buffTip;
    bool IsEffectTakeTurn = false; // its effect takes turns with those of the owner's other buffs
    int EffectId = 0;              // the effect entity it shows, 0 for none
    Ref<AttributeBase> _effect;    // the same, in PVE

    Ref<AttributeBase> SourceAttr; // who caused it
    Ref<AttributeBase> BuffOwnerAttr;
    std::shared_ptr<ISkillAdpator> SourceSkill;

    int AutoId() const { return _autoID; }
    BuffState State() const { return _state; }
    bool IsHeld() const { return mIsHeld; } // stands in its owner's `ComBuff`
    bool IsInForce() const { return mIsHeld && _state == BuffState::Enter; }
    bool IsPeriodic() const; // calculates anew at every execution
    int BuffAttriType() const { return mBuffAttType; }
    const std::string& Icon() const;
    int EffectConfigID() const;
    int GetLeftTime(int now) const { return Duration - (now - StartTime); }
    int CompareTo(const Buff& other) const; // by `Priority`
    // The row; one of defaults when the table has none.
    const Orvan::Config::ConfigItemCfgBuff& BuffConfig() const { return mConfig; }

    // Draws whether it gets onto its owner. A row without a probability draws nothing.
    bool GetAddSucessByProbability() const;

    void Enter(AttributeBase& entity, IBattleData& datas);
    void Exit(AttributeBase& entity, IBattleData& datas);
    virtual bool IsValidTime(AttributeBase& entity, int now) = 0;
    virtual bool IsVaildExecuteTime(AttributeBase& entity, int now) = 0; // and counts the execution
    virtual void Execute(AttributeBase& entity, IBattleData& datas) = 0;

    virtual void OnAccepted(AttributeBase&, IBattleData&) {} // before it enters for the first time

    // What only some kinds react to: a trigger moment of the owner, and another debuff's calculation.
    virtual void OnTrigger(eTriggerTimeType, IBattleData&) {}
    virtual void OnCalcDebuff(AttributeBase&, IBattleData&) {}

    void AddEffect(int effectid, AttributeBase& attacker, AttributeBase& defense);
    void DeleteEffect(AttributeBase& entity);
    void AddEffectForOwner(int fxId, AttributeBase& attr); // none for 0, nor on one that is dead or going
    void CheckEnterEffect(AttributeBase& attr) { AddEffectForOwner(EnterFxId, attr); }
    void CheckExitEffect(AttributeBase& attr) { AddEffectForOwner(ExitFxId, attr); }

protected:
    virtual void _checkAddEffect(AttributeBase& entity); // the row's effect
    virtual void OnEnter(AttributeBase& entity, IBattleData& datas) = 0;
    virtual void OnExit(AttributeBase& entity, IBattleData& datas); // takes the effect away

private:
    friend class ComBuff;
    static inline int AutoID = 0;

    const int _autoID = AutoID++;
    const Orvan::Config::ConfigItemCfgBuff& mConfig;
    BuffState _state = BuffState::Init;
    bool mIsHeld = false;
};

} // namespace Orvan
