#pragma once

#include <chrono>
#include <cstdint>
#include <functional>

namespace Orvan {

// Clocks of the engine. Tests replace the sources.
class EngineTime {
public:
    static int FrameCount();
    static float DeltaTime(); // seconds of game time in this frame
    static float UnscaledDeltaTime();
    static double Time(); // game time since start
    static float TimeScale();
    static void SetTimeScale(float scale);
    static double RealTime(); // seconds since process start, runs in mid-frame too

    using WallClock = std::function<std::chrono::system_clock::time_point()>;
    using RealClock = std::function<double()>;
    static std::chrono::system_clock::time_point Now();
    static std::int64_t LocalTicks(); // local time in 100 ns since the start of the year 1
    static void SetWallClock(WallClock clock); // empty: the system's
    static void SetRealClock(RealClock clock);
};

// Turns the frames. One frame: count and time go on; start calls; updates; delayed calls; routines;
// late updates; GUI pass; routines that wait for the frame's end; destruction.
class EngineLoop {
public:
    static void Step(float seconds);
    // Tells every behaviour; nothing is destroyed.
    static void Pause(bool paused);
    // Tells every behaviour that the application quits; `Step` does nothing more until `Reset`.
    static void Quit();
    static bool HasQuit();
    // Destroys the whole scene with its callbacks, and all assets; forgets every routine, call and load;
    // clocks restart.
    static void Reset();

private:
    class Passes;
};

} // namespace Orvan
