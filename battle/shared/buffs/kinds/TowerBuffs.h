#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// Kinds for the entities of the PVE battle.

class BuffAttackSpeed : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;

protected:
    void OnChange(AttributeBase& entity) override;
};

// Other chances need other rounds of the probability skills.
class BuffCastProbability : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnChange(AttributeBase& entity) override;
};

// Breaks off a cast once the owner has lost enough HP.
class BuffInterruptSkillByHp : public BuffBase {
public:
    using BuffBase::BuffBase;
    void Execute(AttributeBase& entity, IBattleData& datas) override;
    void AddCalc(AttributeBase&, bool, IBattleData&) override {}

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;

private:
    std::int64_t RecordHp = 0;
};

// The total counts the buffs in force.
class BuffIsAttacked : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
};

// Changes the base value, for good.
class BuffIgnoreBuffData : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
};

class BuffShapeShift : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;
    void OnExit(AttributeBase& entity, IBattleData& datas) override;
};

class BuffEndPointProtect : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
};

} // namespace Orvan
