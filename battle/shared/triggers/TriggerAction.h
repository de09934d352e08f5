#pragma once

#include <memory>
#include <vector>

#include "battle/types/Skill.h"

namespace Orvan {

class AttributeBase;
class IBattleCondition;
class IBattleData;
class SkillBase;

namespace Config {
class ConfigItemCfgTriggerEffect;
}

// What a skill or buff does at one of its trigger moments. Made either from numbers in the skill's row
// (`Values`) or from a row of its own (`Config`).
class TriggerAction {
public:
    using Factory = std::unique_ptr<TriggerAction> (*)(int skillID);

    TriggerAction();
    virtual ~TriggerAction();

    // Throws `NotImplemented` for an unknown type.
    static std::unique_ptr<TriggerAction> GetTriggerAction(int triggerType, int skillID,
                                                           std::vector<float> values, SkillBase* sourceSkill);
    // Lets the entity's own events bring the moment about.
    static void AddTriggerTimeType(eTriggerTimeType type, AttributeBase& en);

    SkillBase* SourceSkill = nullptr;
    std::vector<float> Values;
    const Orvan::Config::ConfigItemCfgTriggerEffect* Config = nullptr;
    int CountLimit = 0; // hits of a cast for which it runs; 0 for all

    virtual std::size_t GetValueCount() const { return 0; } // how many `Values` it reads
    virtual bool IsRowNeeded() const { return false; }      // it reads `Config`
    virtual void Init(const Orvan::Config::ConfigItemCfgTriggerEffect& cfg);
    // For the entity to which something happens; `target` is whom it is about, if anybody. True when it did
    // something.
    virtual bool Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) = 0;

    // For types of one battle alone, which stand above this layer: a static variable of this type.
    struct Entry {
        Entry(eTriggerType type, Factory factory);
    };

protected:
    bool IsCondValid(AttributeBase& en);
    // By a PVP target row, as seen from the entity or from the skill's owner.
    std::vector<AttributeBase*> SelectTargets(AttributeBase& en, int targetId, bool isWithAttacker) const;

private:
    std::unique_ptr<IBattleCondition> _comCond;
};

// Acts when the row's conditions hold for the entity. The source is whoever strikes it.
class TriggerActionWithConditionBase : public TriggerAction {
public:
    bool IsRowNeeded() const override { return true; }
    bool Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;

protected:
    virtual bool RunAction(AttributeBase* source, AttributeBase& target, IBattleData& battleData) = 0;
};

// Acts on each of the selected targets for which the row's conditions hold.
class TriggerActionWithSelectTargetBase : public TriggerAction {
public:
    bool IsRowNeeded() const override { return true; }
    void Init(const Orvan::Config::ConfigItemCfgTriggerEffect& cfg) override;
    bool Run(AttributeBase& en, IBattleData& battleDatas, AttributeBase* target) override;

protected:
    virtual bool RunAction(AttributeBase& source, AttributeBase& target, IBattleData& battleData) = 0;

    int TargetID = 0;
    bool IsSelectWithAttacker = false; // the skill's owner selects, not the entity
};

} // namespace Orvan
