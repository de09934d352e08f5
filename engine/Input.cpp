/*
 * Collects key and pointer changes and publishes them in Advance, so that queries between two
 * calls agree. Press, Release and MovePointer write only the "next" values; the queries read only
 * the current ones.
 */
#include "engine/Input.h"

#include <array>
#include <utility>

namespace Orvan {
namespace {

struct KeyState {
    bool held = false, pressed = false, released = false;
    bool pressedNext = false, releasedNext = false, heldNext = false;
};

struct InputState {
    std::array<KeyState, 4> keys;
    Vec2 pointer, movement, pointerNext;
};

InputState sInput;

KeyState& At(Key key) {
    return sInput.keys[static_cast<std::size_t>(key)];
}

} // namespace

bool Input::IsHeld(Key key) {
    return At(key).held;
}

bool Input::WasPressed(Key key) {
    return At(key).pressed;
}

bool Input::WasReleased(Key key) {
    return At(key).released;
}

Vec2 Input::PointerPosition() {
    return sInput.pointer;
}

Vec2 Input::PointerAxes() {
    return sInput.movement * 0.1f;
}

void Input::Press(Key key) {
    KeyState& state = At(key);
    // The exchange gives the old value, so repeated presses of a key that is down count once.
    if (!std::exchange(state.heldNext, true)) state.pressedNext = true;
}

void Input::Release(Key key) {
    KeyState& state = At(key);
    if (std::exchange(state.heldNext, false)) state.releasedNext = true;
}

void Input::MovePointer(Vec2 position) {
    sInput.pointerNext = position;
}

// A press and a release between two calls both show: pressed and released are true while held is
// false.
void Input::Advance() {
    for (KeyState& key : sInput.keys) {
        key.held = key.heldNext;
        key.pressed = std::exchange(key.pressedNext, false);
        key.released = std::exchange(key.releasedNext, false);
    }
    // Needs the old pointer, so it comes before the assignment: from x 100 to 130 is 30, which
    // PointerAxes gives as 3.
    sInput.movement = sInput.pointerNext - sInput.pointer;
    sInput.pointer = sInput.pointerNext;
}

void Input::Reset() {
    sInput = {};
}

} // namespace Orvan
