#pragma once

#include <array>
#include <string_view>

namespace Orvan {

namespace Detail {
// In the order of their numbers.
inline constexpr std::array<std::string_view, 15> kLayerNames = {
    "Default",  "Camera", "Attacker",   "General",       "UI",    "UI_MAIN", "UI_POPUP", "UI_HUD", "UI_GUIDE",
    "FxSecond", "Floor",  "FloorLight", "RenderTexture", "jiaos", "Water"};

// A name that is missing does not compile.
consteval int LayerOf(std::string_view name) {
    int index = 0;
    while (kLayerNames.at(static_cast<std::size_t>(index)) != name)
        ++index;
    return index;
}
} // namespace Detail

// The layers of scene objects that the game names, and the masks of the UI's cameras.
struct ConstLayer {
    static constexpr int Default = Detail::LayerOf("Default");
    static constexpr int Attacker = Detail::LayerOf("Attacker");
    static constexpr int General = Detail::LayerOf("General");
    static constexpr int UI = Detail::LayerOf("UI");
    static constexpr int UI_MAIN = Detail::LayerOf("UI_MAIN");
    static constexpr int UI_POPUP = Detail::LayerOf("UI_POPUP");
    static constexpr int UI_HUD = Detail::LayerOf("UI_HUD");
    static constexpr int UI_GUIDE = Detail::LayerOf("UI_GUIDE");
    static constexpr int Floor = Detail::LayerOf("Floor");
    static constexpr int FloorLight = Detail::LayerOf("FloorLight");
    static constexpr int RenderTexture = Detail::LayerOf("RenderTexture");
    static constexpr int FxLayer = Detail::LayerOf("FxSecond");
    static constexpr int WaterLayer = Detail::LayerOf("Water");

    static constexpr int GesturePickMask = 0x7FFFFFFF; // fingers can pick objects of every layer

    static constexpr int GetUIMask() { return GetMainMask() | 1 << UI_HUD; }
    static constexpr int GetMainMask() { return GetPopUpMask() | 1 << UI_MAIN; }
    static constexpr int GetHudMask() { return 1 << UI_HUD | 1 << UI | 1 << UI_GUIDE; }
    static constexpr int GetPopUpMask() { return 1 << UI_POPUP | 1 << UI | 1 << UI_GUIDE; }
};

} // namespace Orvan
