#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// Kinds for the heroes of the PVP battle.

class BuffFearTime : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;
};

// The owner forgets where it was going.
class BuffCharmed : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;
};

// The owner takes a share of the damage of its side.
class BuffShareDamage : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;

    // Who does it, by side. Emptied with the battle.
    static inline std::array<Ref<AttributeBase>, 2> DictCurrent;
};

class BuffChangeSkillList : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;

private:
    std::function<void()> mRestore;
    int mTurn = 0; // the later, the higher
};

class BuffAddPVPActiveSkillEnergy : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;
};

class BuffAddPVPActiveSkillEnergyRate : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
    void RemoveCalc(AttributeBase& entity, IBattleData& datas) override;
};

} // namespace Orvan
