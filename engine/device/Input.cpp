/*
 * Turns what the host reports between frames into the state that a frame sees. Press, Touch, Type
 * and the others fill waiting fields and reports, and Advance makes them current. The left mouse
 * button travels as a finger of its own, and fingers in turn set the mouse buttons, so mouse and
 * touch answer the same questions.
 */
#include "engine/device/Input.h"

#include <algorithm>
#include <array>
#include <utility>

namespace Orvan {
namespace {

// The first three are what the frame sees, the Next ones gather until Advance. heldNext lasts from
// frame to frame, the other two are taken once.
struct KeyState {
    bool held = false, pressed = false, released = false;
    bool pressedNext = false, releasedNext = false, heldNext = false;
};

// What the host tells of a finger: where it is, or that it has gone.
struct Report {
    int finger;
    bool isLifted;
    Vec2 position;
};

struct InputState {
    std::array<KeyState, 4> keys;
    Vec2 pointer, movement, pointerNext;
    bool isMouseDown = false;
    Vec2 wheel, wheelNext;
    std::string typed, typedNext;
    std::vector<Finger> fingers;
    std::vector<Report> reports;
};

InputState sInput;

KeyState& At(Key key) {
    return Orvan::At(sInput.keys, static_cast<std::ptrdiff_t>(key)); // scripts ask for any number
}

Finger* FindFinger(int id) {
    const auto found = std::find_if(sInput.fingers.begin(), sInput.fingers.end(),
                                    [&](const Finger& one) { return one.id == id; });
    return found == sInput.fingers.end() ? nullptr : &*found;
}

// False when the finger has come or gone in this frame already: the report waits for the next one. So a press
// counts where it was made, however fast the finger goes on.
bool Take(const Report& report) {
    Finger* finger = FindFinger(report.finger);
    if (!finger) {
        // A lift of an unknown finger counts as taken and is dropped.
        if (!report.isLifted) sInput.fingers.push_back({report.finger, Finger::Down, report.position});
        return true;
    }
    // With a touch and a lift in one frame, the touch adds the finger as Down, and the lift is
    // refused here and taken in the next frame, when the finger is Still.
    if (finger->phase == Finger::Up || finger->phase == Finger::Down) return false;
    if (report.isLifted) {
        finger->phase = Finger::Up;
    } else {
        if (finger->position != report.position) finger->phase = Finger::Moved;
        finger->position = report.position;
    }
    return true;
}

void AdvanceFingers() {
    // Lifted fingers have been seen for one frame by now.
    std::erase_if(sInput.fingers, [](const Finger& finger) { return finger.phase == Finger::Up; });
    for (Finger& finger : sInput.fingers)
        finger.phase = Finger::Still;
    std::vector<int> waiting; // later reports of the same finger wait, too
    std::erase_if(sInput.reports, [&](const Report& report) {
        const bool isTaken =
            std::find(waiting.begin(), waiting.end(), report.finger) == waiting.end() && Take(report);
        if (!isTaken) waiting.push_back(report.finger);
        return isTaken;
    });
    for (const Finger& finger : sInput.fingers) {
        if (finger.id > 1) continue;
        // The mouse (-1) and finger 0 work the left button, finger 1 the right. The flags are
        // added to what the keys gave, as a real right button shares the state.
        KeyState& button = At(finger.id == 1 ? Key::MouseRight : Key::MouseLeft);
        button.held |= finger.phase != Finger::Up;
        button.pressed |= finger.phase == Finger::Down;
        button.released |= finger.phase == Finger::Up;
        if (finger.id == 0) sInput.pointerNext = finger.position;
    }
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

Vec2 Input::Wheel() {
    return sInput.wheel;
}

const std::string& Input::TypedText() {
    return sInput.typed;
}

const std::vector<Finger>& Input::Fingers() {
    return sInput.fingers;
}

void Input::Press(Key key) {
    if (key == Key::MouseLeft) { // acts as one more finger
        // A repeated press while the button is down adds no second touch.
        if (!std::exchange(sInput.isMouseDown, true)) Touch(Finger::Mouse, sInput.pointerNext);
        return;
    }
    KeyState& state = At(key);
    if (!std::exchange(state.heldNext, true)) state.pressedNext = true;
}

void Input::Release(Key key) {
    if (key == Key::MouseLeft) {
        if (std::exchange(sInput.isMouseDown, false)) Lift(Finger::Mouse);
        return;
    }
    KeyState& state = At(key);
    if (std::exchange(state.heldNext, false)) state.releasedNext = true;
}

void Input::MovePointer(Vec2 position) {
    sInput.pointerNext = position;
    if (sInput.isMouseDown) Touch(Finger::Mouse, position);
}

void Input::TurnWheel(Vec2 delta) {
    sInput.wheelNext += delta;
}

void Input::Type(const std::string& text) {
    sInput.typedNext += text;
}

void Input::Touch(int finger, Vec2 position) {
    sInput.reports.push_back({finger, false, position});
}

void Input::Lift(int finger) {
    sInput.reports.push_back({finger, true, {}});
}

void Input::Advance() {
    for (KeyState& key : sInput.keys) {
        key.held = key.heldNext;
        // A key that went down and up between two frames shows both pressed and released, with
        // held false.
        key.pressed = std::exchange(key.pressedNext, false);
        key.released = std::exchange(key.releasedNext, false);
    }
    // Comes after the keys, whose loop would overwrite the buttons set here, and before the
    // pointer, which finger 0 may move.
    AdvanceFingers();
    const Finger* mouse = FindFinger(Finger::Mouse);
    const Finger* first = FindFinger(0);
    // The mouse finger's position may lag behind pointerNext while its reports wait.
    const Vec2 pointer = mouse ? mouse->position : sInput.pointerNext;
    if (!mouse && first && first->phase == Finger::Down) sInput.pointer = pointer; // it comes from nowhere
    // The exchange gives the old pointer: from x 100 to 130 the movement is 30, and PointerAxes
    // gives 3.
    sInput.movement = pointer - std::exchange(sInput.pointer, pointer);
    sInput.wheel = std::exchange(sInput.wheelNext, {0, 0});
    sInput.typed = std::exchange(sInput.typedNext, {});
}

void Input::Reset() {
    sInput = {};
}

} // namespace Orvan
