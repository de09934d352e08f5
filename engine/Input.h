#pragma once

#include "base/Math.h"

namespace Orvan {

enum class Key { Escape, Space, MouseLeft, MouseRight };

// Keys and pointer as the current frame sees them.
class Input {
public:
    static bool IsHeld(Key key);
    static bool WasPressed(Key key);  // went down in this frame
    static bool WasReleased(Key key); // went up in this frame

    static Vec2 PointerPosition(); // pixels from the lower left corner
    static Vec2 PointerAxes();     // movement in this frame; 10 pixels are 1

    // What the host or a test feeds in counts from the next frame on.
    static void Press(Key key);
    static void Release(Key key);
    static void MovePointer(Vec2 position);

private:
    friend class EngineLoop;
    static void Advance();
    static void Reset();
};

} // namespace Orvan
