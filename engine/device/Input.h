#pragma once

#include <string>
#include <vector>

#include "base/Math.h"

namespace Orvan {

enum class Key { Escape, Space, MouseLeft, MouseRight };

// Keys that work on a text stand among what is typed.
struct TextKey {
    static constexpr char Backspace = '\b', Delete = 0x7F, Left = 0x02, Right = 0x06, Home = 0x01, End = 0x05,
                          SelectAll = 0x10, Cut = 0x18, Copy = 0x03, Paste = 0x16,
                          Select = 0x0E; // the next key selects on its way
};

// A finger on the screen, or the mouse while its left button is held.
struct Finger {
    enum Phase { Down, Moved, Still, Up };
    static constexpr int Mouse = -1;

    int id;
    Phase phase;
    Vec2 position; // pixels from the lower left corner
};

// Keys, pointer and fingers as the current frame sees them. The first two fingers also count as the buttons
// of the mouse, and the first one moves the pointer.
class Input {
public:
    static bool IsHeld(Key key);
    static bool WasPressed(Key key);  // went down in this frame
    static bool WasReleased(Key key); // went up in this frame

    static Vec2 PointerPosition(); // pixels from the lower left corner
    static Vec2 PointerAxes();     // movement in this frame; 10 pixels are 1
    static Vec2 Wheel();           // positive to the left and up
    // In this frame. It holds each `TextKey`, too, and "\n", which ends the input.
    static const std::string& TypedText();

    // Those on the screen, and those lifted in this frame.
    static const std::vector<Finger>& Fingers();

    // What the host or a test feeds in counts from the next frame on. A finger that comes and goes faster
    // than frames do is seen to come in one frame and to go in the next.
    static void Press(Key key);
    static void Release(Key key);
    static void MovePointer(Vec2 position);
    static void TurnWheel(Vec2 delta);
    static void Type(const std::string& text);
    static void Touch(int finger, Vec2 position); // puts it down or moves it; ids from 0
    static void Lift(int finger);

private:
    friend class EngineLoop;
    static void Advance();
    static void Reset();
};

} // namespace Orvan
