#include "core/util/LoadLock.h"

#include "core/SEntity.h"
#include "core/Timer.h"
#include "engine/EngineTime.h"

namespace Orvan {

LoadLock::LoadLock(std::function<void(bool isLocked)> set) : mSet(std::move(set)) {
    constexpr double kPatience = 5; // seconds
    if (const auto timers = Gamer::Get<CompTimer>()) {
        // The time of timers stands still while the game is paused, but the player doesn't.
        mTimer = timers->EveryFrame(1, [this, end = EngineTime::UnscaledTime() + kPatience](const Value&) {
            if (EngineTime::UnscaledTime() >= end) End();
        });
    }
    mSet(true);
}

void LoadLock::End() {
    const auto set = std::exchange(mSet, nullptr);
    if (!set) return;
    if (const auto timers = Gamer::Get<CompTimer>()) timers->RemoveFrame(mTimer);
    set(false);
}

} // namespace Orvan
