#pragma once

#include "battle/shared/BattleEntity.h"
#include "core/Timer.h"

namespace Orvan {

ORVAN_ENUM(BattleType, PVP = 0, PVE = 1)

// A timer of the battle clock.
class BattleTimerInfo : public FrameInfo {
    ORVAN_TYPE(BattleTimerInfo, FrameInfo)

public:
    ScriptFunction luaFunc; // called after the handler, without arguments
    // Counts by this entity's own clock and ends with it. The clock stands still while the entity is away;
    // `isGoingOn` counts the battle's frames then.
    void SetSelfTimer(AttributeBase& entity, bool isGoingOn);

    void Do() override;
    void Execute(int now) override;

private:
    Ref<AttributeBase> SelfTimer;
    bool mIsSelfTimed = false, mIsGoingOn = false;
};

// The one clock of the running battle, PVE or PVP: counts logic frames, 30 a second, and runs the battle's
// timers once in each. What timers add or remove takes effect in the next frame.
class BattleModel {
public:
    static BattleModel& Instance() { return mInstance; }

    int LastEndTime = 0; // length of the last battle in frames
    BattleType Type = BattleType::PVP;
    int Now = 0;
    int UINow = 0;       // stands still during half pauses
    int BattleSpeed = 1; // logic frames per rendered frame
    static constexpr int FastestBattle = 100;
    int LastAutoCastTimeInGuaJiScene = 0;

    void SetBattleType(BattleType type);
    void AddTime() { ++Now; }
    void AddUITime() { ++UINow; }
    void Execute(); // the timers that are due, the last step of a frame
    void Clear();   // drops all timers; speed and type stay

    // Runs after `frame` frames; -1 as `count` repeats without end.
    BattleTimerInfo* AddFrame(int frame, TimeHandler handler, const ScriptFunction& func, int count,
                              Value callbackData = {});
    // These give the timer's id.
    int RunFrame(int frame, TimeHandler handler, Value data = {});
    int RunFrame(int frame, std::function<void()> action);
    int EveryFrame(int frame, TimeHandler handler, Value data = {});
    int RunFrameWithSelfTimer(int frame, TimeHandler handler, Value data, AttributeBase& selfTimer,
                              bool isGoingOn = false);
    // For what only the screen shows. These timers run after the others and never change their order.
    int RunScreenFrame(int frame, std::function<void()> action);
    void RemoveTimer(int id); // unknown ids are ignored

    static int GetBattleSpeed() { return mInstance.BattleSpeed; }

    // An effect that is shown while the entity is in the animation state.
    static void AddAnimEffect(AttributeBase& attr, int state, int effectId);
    static void ResumePlay(); // normal speed of the PVP playback
    static void SlowPlay();   // half speed, without HP bars

private:
    BattleTimerInfo* GetFrameInfo(int frame, TimeHandler handler, int count, Value data) const;

    static BattleModel mInstance;

    TimerInfos<BattleTimerInfo> mTimer, mScreenTimer;
};

} // namespace Orvan
