#include "core/util/ConstLayer.h"

#include <array>

#include "engine/Layers.h"

namespace Orvan {
namespace {

constexpr std::array<std::string_view, 15> kNames = {
    "Default",  "Camera", "Attacker",   "General",       "UI",    "UI_MAIN", "UI_POPUP", "UI_HUD", "UI_GUIDE",
    "FxSecond", "Floor",  "FloorLight", "RenderTexture", "jiaos", "Water"};

// Before the static variables of all files, some of which ask for layers.
[[gnu::constructor(101)]] void NameLayers() {
    Layers::SetNames(kNames);
}

} // namespace
} // namespace Orvan
