/*
 * Sends made-up SDL events through one real window on SDL's dummy video driver and reads the
 * results back from Input, Screen, Device and Application. Each frame goes the same way: events
 * enter SDL's queue, the window takes them, the engine steps, the window draws. The whole test
 * shares one window and one engine state, so its sections depend on their order: what one presses
 * or selects has to be let go before the next begins. Screen and the environment variables outlive
 * the window.
 */
#include "engine/render/Window.h"

#include <SDL.h>
#include <gtest/gtest.h>

#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/SceneObject.h"
#include "engine/device/Device.h"
#include "engine/device/Graphics.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"

// A library of the display's own keeps some memory to the end.
extern "C" const char* __lsan_default_suppressions();

// LeakSanitizer looks this function up by name and reads the returned text as suppressions. A leak
// with libdbus in its call stack is then not reported, while the engine's own leaks still fail the
// run.
extern "C" const char* __lsan_default_suppressions() {
    return "leak:libdbus";
}

namespace Orvan {
namespace {

class Listener : public Behaviour {
    ORVAN_LOCAL_TYPE(Listener, Behaviour, "Test.Listener")

public:
    // One entry for each call, in order, so that a lost or merged focus change shows as a wrong
    // length.
    std::vector<bool> told;

private:
    void OnApplicationFocus(bool focused) override { told.push_back(focused); }
};

// On a display that nobody sees.
TEST(Window, GivesTheGameItsSizeMouseFingersAndKeys) {
    EngineLoop::Reset();
    setenv("DISPLAY", "none", true);
    // SDL reads the driver's name when its video part starts, so this has to be set before
    // Window::Open.
    setenv("SDL_VIDEODRIVER", "dummy", true);
    // The positions expected below are worked out from these 400 by 300 pixels.
    Screen::SetResolution(400, 300, true);
    std::unique_ptr<Window> window = Window::Open("test");
    ASSERT_TRUE(window);
    // Runs one frame. TakeEvents comes before Step so that scripts see the input in the same
    // frame. An empty list still runs a frame, which lets releases and changes of selection take
    // effect.
    const auto step = [&](std::initializer_list<SDL_Event> events) {
        for (SDL_Event event : events)
            SDL_PushEvent(&event);
        window->TakeEvents();
        EngineLoop::Step(0.1f);
        window->Draw();
    };
    SDL_Event press{}, key{}, text{}, wheel{}, finger{}, copy{}, quit{};
    press.button = {.type = SDL_MOUSEBUTTONDOWN, .button = SDL_BUTTON_LEFT, .x = 100, .y = 60};
    key.key = {.type = SDL_KEYDOWN, .keysym = {.sym = SDLK_ESCAPE}};
    text.text = {.type = SDL_TEXTINPUT, .text = "é"};
    window->Take(text); // not by SDL's queue, where some versions crash on a text that isn't their own
    step({press, key});
    EXPECT_TRUE(Input::WasPressed(Key::MouseLeft));
    // SDL counts y from the top and Input from the bottom: 300 - 60 = 240.
    EXPECT_EQ(Input::PointerPosition(), (Vec2{100, 240}));
    EXPECT_TRUE(Input::WasPressed(Key::Escape));
    EXPECT_EQ(Input::TypedText(), "é");

    // Plain v types nothing here, because characters come with SDL_TEXTINPUT and not with the key.
    // Ctrl with right Alt must not paste: some keyboards report AltGr that way, and it is used for
    // typing characters.
    const struct {
        SDL_Keycode key;
        int modifiers;
        std::string typed;
    } kRows[] = {{SDLK_BACKSPACE, 0, {TextKey::Backspace}},
                 {SDLK_LEFT, KMOD_LSHIFT, {TextKey::Select, TextKey::Left}},
                 {SDLK_v, KMOD_RCTRL, {TextKey::Paste}},
                 {SDLK_v, 0, ""},
                 {SDLK_v, KMOD_LCTRL | KMOD_RALT, ""}};
    for (const auto& [code, modifiers, typed] : kRows) {
        key.key.keysym = {.sym = code, .mod = static_cast<Uint16>(modifiers)};
        step({key});
        EXPECT_EQ(Input::TypedText(), typed);
    }
    auto* system = SceneObject::Create("events")->AddComponent<EventSystem>();
    SceneObject* field = SceneObject::Create("field");
    field->AddComponent<InputField>();
    EXPECT_FALSE(SDL_IsTextInputActive()) << "input methods would take the game's keys";
    system->Select(field);
    key.key.keysym = {.sym = SDLK_ESCAPE};
    // The window still has text input on while it takes this key, so Escape becomes "\n" for the
    // field. The field gives up the selection in the same frame, and the empty frame after it
    // turns text input off.
    step({key});
    EXPECT_TRUE(SDL_IsTextInputActive());
    EXPECT_EQ(Input::TypedText(), "\n") << "it leaves only the field";
    EXPECT_FALSE(system->Selected());
    step({});
    EXPECT_FALSE(SDL_IsTextInputActive());

    // To the right and up.
    wheel.wheel = {.type = SDL_MOUSEWHEEL, .x = 1, .y = 2, .preciseX = 1, .preciseY = 2};
    step({wheel});
    // The sign of x is turned round and that of y is kept: 1 to the right becomes -1, 2 up stays
    // 2.
    EXPECT_EQ(Input::Wheel(), (Vec2{-1, 2}));
    // The left button has been down since the first step. It goes up here, before a finger is
    // tried.
    press.type = SDL_MOUSEBUTTONUP;
    step({press});
    step({});

    // SDL gives a finger's place as a share of the window, from the top: 0.25 * 400 = 100 and (1 -
    // 0.75) * 300 = 75. The long SDL id has to come out as the small id 0.
    finger.tfinger = {.type = SDL_FINGERDOWN, .fingerId = 123456789012, .x = 0.25f, .y = 0.75f};
    step({finger});
    ASSERT_EQ(Input::Fingers().size(), 1u);
    EXPECT_EQ(Input::Fingers()[0].id, 0);
    EXPECT_EQ(Input::Fingers()[0].position, (Vec2{100, 75}));
    finger.type = SDL_FINGERUP;
    step({finger});
    step({});
    EXPECT_TRUE(Input::Fingers().empty());

    SDL_Window* shown = nullptr;
    for (Uint32 id = 1; !shown && id < 10; ++id) // some versions have used up the first one
        shown = SDL_GetWindowFromID(id);
    SDL_SetWindowSize(shown, 500, 200);
    step({});
    EXPECT_EQ(Screen::width, 500);
    EXPECT_EQ(Screen::height, 200);

    SDL_Event lost{}, gained{};
    lost.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_LOST};
    gained.window = {.type = SDL_WINDOWEVENT, .event = SDL_WINDOWEVENT_FOCUS_GAINED};
    const auto* listener = SceneObject::Create("listener")->AddComponent<Listener>();
    // Both changes lie in one frame. Taking just the final state would hide the loss from the
    // game.
    step({lost, gained});
    EXPECT_EQ(listener->told, (std::vector{false, true}));

    EXPECT_FALSE(Graphics::deviceName.empty());
    EXPECT_GT(Graphics::memorySize, 0);
    Device::clipboard = "ABC-123";
    step({});
    // SDL hands over a copy that the caller has to free with SDL_free.
    char* copied = SDL_GetClipboardText();
    EXPECT_STREQ(copied, "ABC-123");
    SDL_free(copied);
    SDL_SetClipboardText("from elsewhere");
    copy.type = SDL_CLIPBOARDUPDATE;
    step({copy});
    EXPECT_EQ(Device::clipboard, "from elsewhere");
    // No update event is pushed this time, so the focus coming back has to be enough to read the
    // clipboard anew.
    SDL_SetClipboardText("copied untold");
    step({gained});
    EXPECT_EQ(Device::clipboard, "copied untold");

    quit.type = SDL_QUIT;
    step({quit});
    EXPECT_TRUE(Application::IsQuitRequested());

    // The window goes before the engine is reset, and the size is set again so that 500 by 200
    // doesn't reach later tests.
    window.reset();
    Screen::SetResolution(1136, 640, true);
    EngineLoop::Reset();
}

} // namespace
} // namespace Orvan
