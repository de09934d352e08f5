#pragma once

#include "battle/shared/buffs/BuffBase.h"
#include "battle/shared/triggers/ComTriggerEffect.h"

namespace Orvan {

// Adds another buff to its owner at every calculation.
class BuffAddBuff : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
};

// Adds buffs whenever the owner has lost another share of its HP.
class BuffAddBuffWithCheckHpPercent : public BuffBase {
public:
    using BuffBase::BuffBase;
    void Execute(AttributeBase& entity, IBattleData& datas) override;
    void AddCalc(AttributeBase&, bool, IBattleData&) override {}

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;

private:
    float _lastCheckPercent = 0;
};

// Answers debuffs with buffs of its own, by chance. They come at its next run, not inside the debuff's
// calculation.
class BuffAddBuffAtCalcDebuff : public BuffBase {
public:
    using BuffBase::BuffBase;
    void Execute(AttributeBase& entity, IBattleData& datas) override;
    void OnCalcDebuff(AttributeBase& entity, IBattleData& datas) override;

private:
    std::vector<int> _listBuffToAdd;
};

// Runs trigger effects at the moments of its owner, and ends with the first one that does something.
class BuffTriggerEffect : public BuffBase {
public:
    using BuffBase::BuffBase;
    void InitConfig(const Orvan::Config::ConfigItemCfgBuff& cfg) override;
    void Execute(AttributeBase& entity, IBattleData& datas) override;
    void OnTrigger(eTriggerTimeType type, IBattleData& datas) override;

private:
    std::unique_ptr<ComTriggerEffect> _comTriggerEffect;
    std::vector<int> _listTriggetEffeect;
};

} // namespace Orvan
