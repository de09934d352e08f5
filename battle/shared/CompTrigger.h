#pragma once

#include <vector>

#include "battle/shared/BattleEntity.h"

namespace Orvan {

// Reacts to something that happens to an entity. There is one object of each kind for all entities; its
// address stands for the kind.
class IBattleTrigger {
public:
    virtual ~IBattleTrigger() = default;
    // `argument` is what the event names besides the entity, or null.
    virtual void Run(AttributeBase& en, IBattleData& datas, AttributeBase* argument) = 0;

    template <class T> static IBattleTrigger& Of() {
        static T trigger;
        return trigger;
    }
};

// The triggers an entity listens to.
class CompTrigger : public ICom {
    ORVAN_TYPE(CompTrigger, ICom)

public:
    template <class T> void AddListener() { AddListener(IBattleTrigger::Of<T>()); }
    void AddListener(IBattleTrigger& trigger);
    template <class T> void RemoveListener() { std::erase(mListeners, &IBattleTrigger::Of<T>()); }

    // Nothing happens when the entity doesn't listen to it.
    void Run(AttributeBase& en, IBattleData& datas, IBattleTrigger& type, AttributeBase* argument = nullptr);

private:
    bool Has(const IBattleTrigger& trigger) const;

    std::vector<IBattleTrigger*> mListeners;
};

} // namespace Orvan
