#pragma once

#include "battle/shared/buffs/BuffBase.h"

namespace Orvan {

// An HP change by the attack that its source had when it cast.
class BuffCalHpByAttack : public BuffBase {
public:
    using BuffBase::BuffBase;
    void InitAttacker(AttributeBase& attacker) override { CalData = attacker.PhysicalAttack(); }
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
    int CalData = 0;
};

// A plain amount of HP.
class BuffAddHP : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
};

// An HP change by the owner's own damage coefficient.
class BuffAddHpByMaxHpAndDamagecoefficient : public BuffBase {
public:
    using BuffBase::BuffBase;
    void AddCalc(AttributeBase& entity, bool isShowUI, IBattleData& datas) override;
};

// Settles the owner's periodic buffs of one key at once.
class BuffDot : public BuffBase {
public:
    using Buffs = std::vector<std::shared_ptr<Buff>>;

    using BuffBase::BuffBase;
    void AddCalc(AttributeBase&, bool, IBattleData&) override {}

    // Runs what the periodic buffs of the key still have to do, removes them and gives them back.
    static Buffs CalcBuffDot(AttributeBase& entity, int attrType, IBattleData& datas,
                             ISkillAdpator* sourceSkill);

protected:
    void OnEnter(AttributeBase& entity, IBattleData& datas) override;

private:
    bool mIsSettled = false;
};

// Brings its owner back to life when it ends.
class RebornOnBuff : public BuffBase {
public:
    using BuffBase::BuffBase;

protected:
    void OnExit(AttributeBase& entity, IBattleData& datas) override;
};

} // namespace Orvan
