/*
 * Keeps the engine's clocks. Advance moves the frame count, game time and unscaled time once a
 * frame, so these stand still between frames. RealTime and the wall clock are read at the moment
 * of the call instead.
 */
#include "engine/EngineTime.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <ctime>
#include <mutex>

#include "base/Number.h"
#include "engine/device/Console.h"

namespace Orvan {
namespace {

struct Clock {
    float delta = 0, unscaledDelta = 0, scale = 1;
    double time = 0, unscaledTime = 0;
};

Clock sClock;

// Other threads stamp their log lines with these.
std::atomic<int> sFrame = 0;
std::mutex sWallLock;
EngineTime::WallClock sWall;

} // namespace

int EngineTime::FrameCount() {
    return sFrame.load(std::memory_order_relaxed);
}

float EngineTime::DeltaTime() {
    return sClock.delta;
}

float EngineTime::UnscaledDeltaTime() {
    return sClock.unscaledDelta;
}

double EngineTime::Time() {
    return sClock.time;
}

double EngineTime::UnscaledTime() {
    return sClock.unscaledTime;
}

float EngineTime::TimeScale() {
    return sClock.scale;
}

// Infinity and NaN are logged and leave the old scale; negative values become 0, which stops game
// time. A new scale counts from the next Advance.
void EngineTime::SetTimeScale(float scale) {
    if (!std::isfinite(scale)) // the clock would never go on
        return Console::Error("the time scale can't be " + ToText(scale));
    sClock.scale = std::max(scale, 0.0f);
}

double EngineTime::RealTime() {
    // Counts from the first call, on a clock that changes of the system time don't move.
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

std::chrono::system_clock::time_point EngineTime::Now() {
    // The lock is held while a replaced clock runs, so that function must not call Now or
    // SetWallClock itself.
    std::lock_guard guard(sWallLock);
    return sWall ? sWall() : std::chrono::system_clock::now();
}

std::int64_t EngineTime::LocalTicks() {
    using Ticks = std::chrono::duration<std::int64_t, std::ratio<1, 10'000'000>>;
    constexpr std::int64_t ticksBefore1970 = 621'355'968'000'000'000;
    const auto now = Now();
    const std::time_t seconds = std::chrono::system_clock::to_time_t(now);
    std::tm local{};
    // Only the offset from UTC is taken from here; fractions of a second come from `now`. At two
    // hours east, tm_gmtoff is 7200 and adds 72,000,000,000 ticks.
    localtime_r(&seconds, &local);
    return ticksBefore1970 + std::chrono::duration_cast<Ticks>(now.time_since_epoch()).count() +
           Ticks(std::chrono::seconds(local.tm_gmtoff)).count();
}

void EngineTime::SetWallClock(WallClock clock) {
    std::lock_guard guard(sWallLock);
    sWall = std::move(clock);
}

void EngineTime::Advance(float seconds) {
    ++sFrame;
    sClock.unscaledDelta = seconds;
    // A frame of 0.02 seconds at scale 0.5 adds 0.01 to game time and 0.02 to unscaled time.
    sClock.delta = seconds * sClock.scale;
    sClock.time += static_cast<double>(sClock.delta);
    sClock.unscaledTime += static_cast<double>(seconds);
}

void EngineTime::Reset() {
    // This sets the time scale back to 1 as well.
    sClock = {};
    sFrame = 0;
    SetWallClock({});
}

} // namespace Orvan
