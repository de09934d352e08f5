#pragma once

#include <string>
#include <vector>

#include "base/Object.h"
#include "base/SlotMap.h"

namespace Orvan {

class AttributeEntity;

// The effects of an entity's buffs. They live as long as a buff uses them and show in turns, a second each.
class PVEBuffRotater {
public:
    void AddBuffEffect(int effectId, AttributeEntity* attacker, AttributeEntity* defense);
    void RemoveBuffEffect(int effectId); // one use less; the last one ends the effect a little later
    void UpdateBuffEffect();             // every logic tick
    void ForceClearBuffEffect();         // ends all at once
    bool IsCalEffect() const;            // time for the next one
    std::string BuffEffectStr() const;

private:
    AttributeEntity* GetEffect(int effectId) const; // null when it was deleted or never made
    void EndOldEffect();

    SlotMap<int, Ref<AttributeEntity>> mBuffEffect;
    SlotMap<int, int> mBuffDelEffect; // the frame at which the last use ended
    SlotMap<int, int> mEffectRetainCount;
    std::vector<int> mBuffFxList; // in the order of their turns
    int mCurrentEffectId = 0;
    int mLastFxFrame = 0; // of the last change
};

} // namespace Orvan
