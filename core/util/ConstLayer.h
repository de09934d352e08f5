#pragma once

#include "engine/Layers.h"

namespace Orvan {

// The layers of scene objects that the game names, and the masks of the UI's cameras.
struct ConstLayer {
    static inline const int Default = Layers::Find("Default");
    static inline const int UI = Layers::Find("UI");
    static inline const int UI_MAIN = Layers::Find("UI_MAIN");
    static inline const int UI_POPUP = Layers::Find("UI_POPUP");
    static inline const int UI_HUD = Layers::Find("UI_HUD");
    static inline const int UI_GUIDE = Layers::Find("UI_GUIDE");
    static inline const int FxLayer = Layers::Find("FxSecond");

    static constexpr int GesturePickMask = 0x7FFFFFFF; // fingers can pick objects of every layer

    static int GetUIMask() { return 1 << UI_MAIN | 1 << UI_HUD | 1 << UI_POPUP | 1 << UI | 1 << UI_GUIDE; }
    static int GetMainMask() { return 1 << UI_MAIN | 1 << UI | 1 << UI_POPUP | 1 << UI_GUIDE; }
    static int GetHudMask() { return 1 << UI_HUD | 1 << UI | 1 << UI_GUIDE; }
    static int GetPopUpMask() { return 1 << UI_POPUP | 1 << UI | 1 << UI_GUIDE; }
};

} // namespace Orvan
