/*
 * Joins SDL to the game: opens the window with its renderer, passes events on to Input, EngineLoop
 * and Application, and shows each drawn frame. When Open fails it closes what it had opened and
 * returns null; after success the Window ends SDL together with itself. TakeEvents first matches
 * text input to the selected field and then empties the event queue. The clipboard goes both ways
 * through mClipboard, the last text that both sides knew, so Draw writes to the system only when
 * the game has changed it.
 */
#include "engine/render/Window.h"

#include <algorithm>
#include <cstdlib>

#include <SDL.h>
#include <SDL_opengl.h>

#include "base/Number.h"
#include "base/Text.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/device/Console.h"
#include "engine/device/Device.h"
#include "engine/device/Graphics.h"
#include "engine/device/Input.h"
#include "engine/device/Screen.h"
#include "engine/render/FrameDrawer.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/InputField.h"

namespace Orvan {
namespace {

constexpr std::int64_t kFree = -1;

struct KeyText {
    SDL_Keycode key;
    char text;
    bool isCommand = false; // only with Ctrl
};

constexpr KeyText kKeyTexts[] = {{SDLK_BACKSPACE, TextKey::Backspace},
                                 {SDLK_DELETE, TextKey::Delete},
                                 {SDLK_RETURN, '\n'},
                                 {SDLK_KP_ENTER, '\n'},
                                 {SDLK_LEFT, TextKey::Left},
                                 {SDLK_RIGHT, TextKey::Right},
                                 {SDLK_HOME, TextKey::Home},
                                 {SDLK_END, TextKey::End},
                                 {SDLK_a, TextKey::SelectAll, true},
                                 {SDLK_x, TextKey::Cut, true},
                                 {SDLK_c, TextKey::Copy, true},
                                 {SDLK_v, TextKey::Paste, true}};

bool IsCommand(const SDL_Keysym& key) {
    return (key.mod & KMOD_CTRL) && !(key.mod & KMOD_ALT); // both together can be AltGr, which types letters
}

// What a key does to a text. Letters come by other events.
void TypeKey(const SDL_Keysym& key) {
    // Held keys send SDL_KEYDOWN again and again, and repeats are let through here, so holding
    // Backspace goes on deleting.
    for (const KeyText& one : kKeyTexts) {
        if (one.key != key.sym || (one.isCommand && !IsCommand(key))) continue;
        // Select goes ahead of the key's own character: Shift with Left arrives as Select, then
        // Left.
        if (key.mod & KMOD_SHIFT) Input::Type({TextKey::Select});
        Input::Type({one.text});
    }
}

// The field that the player types in, or null.
InputField* TypedField() {
    const EventSystem* system = EventSystem::Current();
    const SceneObject* selected = system ? system->Selected() : nullptr;
    InputField* field = selected ? selected->GetComponent<InputField>() : nullptr;
    return field && field->IsTyped() ? field : nullptr;
}

void TakeKey(const SDL_KeyboardEvent& key) {
    if (key.type == SDL_KEYDOWN) TypeKey(key.keysym);
    const auto report = [&](Key known) {
        if (key.type == SDL_KEYDOWN) {
            Input::Press(known);
        } else {
            Input::Release(known);
        }
    };
    switch (key.keysym.sym) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
        // Without this a held key would press Escape again with each repeat.
        if (key.repeat) return;
        // Whoever types leaves the field by it, and not the game.
        return key.type == SDL_KEYDOWN && TypedField() ? Input::Type("\n") : report(Key::Escape);
    case SDLK_SPACE:
        return report(Key::Space);
    default:
        return;
    }
}

// Whether the processor does OpenGL's work, as Mesa's renderers of these names let it.
bool IsEmulated() {
    using GetText = const GLubyte*(APIENTRY*)(GLenum);
    // Looked up at run time, so that nothing here has to be linked with OpenGL itself.
    const auto getText = reinterpret_cast<GetText>(SDL_GL_GetProcAddress("glGetString"));
    // glGetString may only be called with a current context. A renderer that is not OpenGL's may
    // have none; no name is asked for then and the answer is false.
    const GLubyte* text = SDL_GL_GetCurrentContext() && getText ? getText(GL_RENDERER) : nullptr;
    const std::string name = text ? reinterpret_cast<const char*>(text) : "";
    return Contains(name, "llvmpipe") || Contains(name, "softpipe");
}

// OpenGL's, or without a graphics chip SDL's own, which needs less than half of the processor's time then.
SDL_Renderer* CreateRenderer(SDL_Window* window) {
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    if (!renderer || !IsEmulated()) return renderer;
    // A window can have only one renderer at a time, so the first must go before the software one
    // is made.
    SDL_DestroyRenderer(renderer);
    renderer = SDL_CreateRenderer(window, -1, SDL_RENDERER_SOFTWARE);
    return renderer ? renderer : SDL_CreateRenderer(window, -1, 0); // Wayland may take only OpenGL's pictures
}

void DescribeGraphics(SDL_Renderer& renderer) {
    SDL_RendererInfo info{};
    // SDL's name for its driver, such as "opengl" or "software", not that of the chip.
    if (SDL_GetRendererInfo(&renderer, &info) == 0) Graphics::deviceName = info.name;
    // SDL counts in megabytes: a computer with 8192 reports 4096 here.
    Graphics::memorySize = SDL_GetSystemRAM() / 2; // which the graphics share, as on a phone
}

} // namespace

std::unique_ptr<Window> Window::Open(const char* title) {
    // Without these the library would go on to take over a bare console.
    if (!std::getenv("DISPLAY") && !std::getenv("WAYLAND_DISPLAY")) return nullptr;
    // Hints come before SDL_Init and the window, because SDL reads some of them only while it
    // starts. With this one Ctrl+C in a terminal is not turned into SDL_QUIT.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    // Otherwise a touch would arrive twice, as a finger and as a mouse.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_RENDER_SCALE_QUALITY, "linear");
    SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, "0"); // what SDL has drawn itself needs no OpenGL
    SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");     // input methods show what is being composed
    SDL_Window* window = nullptr;
    if (SDL_Init(SDL_INIT_VIDEO) == 0)
        window = SDL_CreateWindow(title, SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, Screen::width,
                                  Screen::height, SDL_WINDOW_RESIZABLE);
    SDL_Renderer* renderer = window ? CreateRenderer(window) : nullptr;
    if (!renderer) {
        // Read before the cleanup, whose own calls could replace the error text.
        Console::Warning("no window: " + std::string(SDL_GetError()));
        if (window) SDL_DestroyWindow(window);
        SDL_Quit();
        return nullptr;
    }
    // From here on the destructor closes the window and SDL, so there is no cleanup by hand below.
    // The constructor is private, which is why make_unique cannot be used.
    std::unique_ptr<Window> opened(new Window(*window));
    opened->mDrawer = std::make_unique<FrameDrawer>(renderer);
    opened->Fit();
    opened->ReadClipboard();
    DescribeGraphics(*renderer);
    return opened;
}

Window::Window(SDL_Window& window) : mWindow(window) {}

Window::~Window() {
    // The drawer works with this window's renderer, so it goes first. Left to the member's own
    // destruction, it would outlive both the window and SDL.
    mDrawer.reset();
    SDL_DestroyWindow(&mWindow);
    SDL_Quit();
}

void Window::Fit() {
    int width = 0, height = 0;
    SDL_GetWindowSize(&mWindow, &width, &height);
    Screen::SetResolution(width, height, false);
}

void Window::ReadClipboard() {
    char* text = SDL_GetClipboardText();
    // Both copies become equal, so the next Draw does not send the same text straight back.
    Device::clipboard = mClipboard = text;
    SDL_free(text);
}

Vec2 Window::ToScreen(Vec2 part) const {
    // Fractions count down from the top, the screen's places up from the bottom: on 800 by 600,
    // the part (0.25, 0.25) becomes (200, 450).
    return {part.x * Screen::Size().x, (1 - part.y) * Screen::Size().y};
}

Vec2 Window::FromMouse(int x, int y) const {
    int width = 1, height = 1;
    SDL_GetWindowSize(&mWindow, &width, &height);
    return ToScreen({static_cast<float>(x) / static_cast<float>(width),
                     static_cast<float>(y) / static_cast<float>(height)});
}

// Finds the finger's number, else takes the lowest free one, else adds one. Fingers 70 and 71 get
// 0 and 1; when 70 has been lifted, 72 gets 0 and 71 keeps 1.
int Window::FingerOf(std::int64_t device) {
    auto place = std::find(mFingers.begin(), mFingers.end(), device);
    if (place == mFingers.end()) place = std::find(mFingers.begin(), mFingers.end(), kFree);
    if (place == mFingers.end()) place = mFingers.insert(place, kFree);
    *place = device;
    return static_cast<int>(place - mFingers.begin());
}

void Window::FollowField() {
    InputField* field = TypedField();
    // Input methods take the game's keys while this is on, and keep what they have begun for another field.
    if (SDL_IsTextInputActive() && (!field || mField != field)) SDL_StopTextInput();
    mField = field;
    if (!field) return;
    // Placed before text input starts, so that an input method can open at the caret at once.
    if (const std::optional<Rect> caret = field->CaretOnScreen()) PlaceInput(*caret);
    if (!SDL_IsTextInputActive()) SDL_StartTextInput();
}

void Window::PlaceInput(const Rect& caret) {
    // Stores the new caret and compares the old one, so a caret at rest costs no call to SDL in
    // each frame.
    if (std::exchange(mCaret, caret) == caret) return;
    int width = 1, height = 1;
    SDL_GetWindowSize(&mWindow, &width, &height);
    const Vec2 screen = Screen::Size();
    const float across = static_cast<float>(width) / screen.x, down = static_cast<float>(height) / screen.y;
    // SDL wants window units from the top left. With a screen of 800 by 600 in a window of 400 by
    // 300, a caret at (200, 100) that is 20 high goes to (100, 240) and is 10 high.
    const SDL_Rect place{TruncToInt(caret.x * across), TruncToInt((screen.y - caret.YMax()) * down),
                         TruncToInt(caret.width * across), TruncToInt(caret.height * down)};
    SDL_SetTextInputRect(&place);
}

void Window::TakeEvents() {
    FollowField();
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Take(event);
}

void Window::Take(const SDL_Event& event) {
    switch (event.type) {
    case SDL_QUIT:
        return Application::RequestQuit();
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) Fit();
        if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) EngineLoop::Pause(true);
        if (event.window.event == SDL_WINDOWEVENT_RESTORED) EngineLoop::Pause(false);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) EngineLoop::Focus(false);
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
            ReadClipboard(); // not every system tells of what has been copied elsewhere
            EngineLoop::Focus(true);
        }
        return;
    case SDL_CLIPBOARDUPDATE:
        return ReadClipboard();
    case SDL_KEYDOWN:
    case SDL_KEYUP:
        return TakeKey(event.key);
    case SDL_TEXTINPUT:
        return Input::Type(event.text.text);
    case SDL_MOUSEMOTION:
        return Input::MovePointer(FromMouse(event.motion.x, event.motion.y));
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP: {
        if (event.button.button != SDL_BUTTON_LEFT && event.button.button != SDL_BUTTON_RIGHT) return;
        const Key button = event.button.button == SDL_BUTTON_LEFT ? Key::MouseLeft : Key::MouseRight;
        // The pointer moves first, so that the press or release counts at the place of the click.
        Input::MovePointer(FromMouse(event.button.x, event.button.y));
        return event.type == SDL_MOUSEBUTTONDOWN ? Input::Press(button) : Input::Release(button);
    }
    case SDL_MOUSEWHEEL:
        return Input::TurnWheel({-event.wheel.preciseX, event.wheel.preciseY});
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
        return Input::Touch(FingerOf(event.tfinger.fingerId), ToScreen({event.tfinger.x, event.tfinger.y}));
    case SDL_FINGERUP: {
        const int finger = FingerOf(event.tfinger.fingerId);
        // Only marked as free, not erased: erasing would shift the numbers of the fingers that are
        // still down.
        mFingers[static_cast<std::size_t>(finger)] = kFree;
        return Input::Lift(finger);
    }
    default:
        return;
    }
}

void Window::Draw() {
    // A minimized window is not drawn, but the clipboard below is still passed on.
    if (!(SDL_GetWindowFlags(&mWindow) & SDL_WINDOW_MINIMIZED)) {
        mDrawer->Draw();
        SDL_RenderPresent(&mDrawer->GetRenderer());
    }
    if (Device::clipboard == mClipboard) return;
    mClipboard = Device::clipboard;
    SDL_SetClipboardText(mClipboard.c_str());
}

} // namespace Orvan
