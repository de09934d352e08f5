#pragma once

#include <memory>
#include <string>
#include <vector>

#include "base/Math.h"
#include "base/Object.h"

struct SDL_Window;
union SDL_Event;

namespace Orvan {

class FrameDrawer;
class InputField;

// Shows the game on the computer's display and gives it the mouse, touches and keys.
class Window {
public:
    static std::unique_ptr<Window> Open(const char* title); // null when there is no display
    ~Window();
    Window(const Window&) = delete;
    Window& operator=(const Window&) = delete;

    // Before a frame: takes what has happened since. Closing the window asks the application to quit, hiding
    // it pauses the game.
    void TakeEvents();
    void Take(const SDL_Event& event); // one of them
    void Draw();                       // after a frame

private:
    explicit Window(SDL_Window& window);
    void Fit();                     // gives the screen the window's size
    void ReadClipboard();           // what another program has put there
    Vec2 ToScreen(Vec2 part) const; // from a fraction of the window, seen from its upper left corner
    Vec2 FromMouse(int x, int y) const;
    int FingerOf(std::int64_t device);  // small numbers for the display's own ones
    void FollowField();                 // takes text only for the field that the player is at
    void PlaceInput(const Rect& caret); // tells input methods where to show what they do

    SDL_Window& mWindow;
    std::unique_ptr<FrameDrawer> mDrawer;
    std::string mClipboard;             // as the game and the computer have agreed on it
    std::vector<std::int64_t> mFingers; // the number is the place; -1: free
    Ref<InputField> mField;             // gets the text
    Rect mCaret;                        // as input methods know it
};

} // namespace Orvan
