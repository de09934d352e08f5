#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// Kinds for the heroes of the PVP battle.

class BuffFearTime : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnChange(AttributeBase& entity) override;
};

// The owner forgets where it was going.
class BuffCharmed : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnChange(AttributeBase& entity) override;
};

// The owner takes a share of the damage of its side.
class BuffShareDamage : public BuffBase {
public:
    using BuffBase::BuffBase;

    static AttributeBase* Current(eBattleSide side); // the latest one that still does; null when nobody does

protected:
    void OnChange(AttributeBase& entity) override;

private:
    static inline std::array<std::vector<Ref<AttributeBase>>, 2> DictCurrent; // by side, the latest last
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
};

class BuffAddPVPActiveSkillEnergyRate : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;

protected:
    void OnChange(AttributeBase& entity) override;

private:
    float mFactor = 1;  // of all its runs
    float mApplied = 1; // what the side's rate has of it now
};

} // namespace Orvan
