#pragma once

#include <chrono>
#include <cstdint>
#include <functional>

namespace Orvan {

// Clocks of the engine. Tests replace the wall clock.
class EngineTime {
public:
    static int FrameCount();
    static float DeltaTime(); // seconds of game time in this frame
    static float UnscaledDeltaTime();
    static double Time(); // game time since start
    static double UnscaledTime(); // seconds since start, as the frames have counted them
    static float TimeScale();
    static void SetTimeScale(float scale);
    static double RealTime(); // seconds since process start, runs in mid-frame too

    using WallClock = std::function<std::chrono::system_clock::time_point()>;
    static std::chrono::system_clock::time_point Now();
    static std::int64_t LocalTicks();          // local time in 100 ns since the start of the year 1
    static void SetWallClock(WallClock clock); // empty: the system's

private:
    friend class EngineLoop;
    static void Advance(float seconds);
    static void Reset();
};

} // namespace Orvan
