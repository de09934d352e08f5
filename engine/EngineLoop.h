#pragma once

#include "engine/EngineTime.h"

namespace Orvan {

// Turns the frames. One frame: count and time go on; start calls; updates; delayed calls; routines;
// tweens; late updates; layout of the UI; GUI pass; routines that wait for the frame's end; pictures of the
// screen; destruction.
class EngineLoop {
public:
    static void Step(float seconds);
    // Tell every behaviour; nothing is destroyed.
    static void Pause(bool paused);
    static void Focus(bool focused); // whether the window gets the player's input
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
