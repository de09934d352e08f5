#pragma once

#include <vector>

#include "base/Object.h"
#include "base/SlotMap.h"

namespace Orvan {

class PVPEntity;
class PVPEntityEffect;
class PVPSkillBase;

// Shows the effects of several buffs at one hanging point of a hero in turn.
class PVPBuffRotater {
public:
    void AddBuffEffect(int effectId, PVPEntity& attacker, PVPEntity& defense, PVPSkillBase* sourceSkill);
    void MinusEffectCount(int effectId); // an effect that nobody uses goes soon after
    void UpdateBuffEffect();             // once a frame
    void ForceClearBuffEffect();

private:
    struct Turn {
        Ref<PVPEntityEffect> effect;
        int count = 0;    // users
        int endFrame = 0; // of its last use, on its own clock
        bool isEnding = false;
    };

    SlotMap<int, Turn> mBuffEffect; // by effect id
    std::vector<int> mBuffFxList;   // in the order of their turns
    int mCurrentEffectId = 0;       // 0: to be chosen
    int mLastFxFrame = 0;
};

} // namespace Orvan
