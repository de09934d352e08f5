#pragma once

#include <functional>

namespace Orvan {

// Decides whether the UI takes touches and clicks at the moment.
class UtilClick {
public:
    static bool IsVaildTouch();
    // Refuses touches during this frame and the next four.
    static void SetFinishTouchFrame();

    static inline bool IsVaildClick = true; // false while clicks are locked
    static inline double last = 0;          // when the last click was, in unscaled seconds
    static inline int LastFrameCount = 0;   // frame of the last accepted click
    static inline float DelayTime = 200;    // milliseconds between two clicks, at least
    static inline int FinishTouchFrame = 0; // first frame that takes touches again
    static inline int LoadModel = 0;        // models that the player waits for

    // Told by the layers above; empty means no.
    static inline std::function<bool()> IsTaskRunning; // start-up tasks
    static inline std::function<bool()> IsConnected;   // to the game server
};

} // namespace Orvan
