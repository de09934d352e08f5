#include "engine/Layers.h"

#include <algorithm>
#include <array>

namespace Orvan {
namespace {

constexpr std::array<std::string_view, 15> kNames = {
    "Default",  "Camera", "Attacker",   "General",       "UI",    "UI_MAIN", "UI_POPUP", "UI_HUD", "UI_GUIDE",
    "FxSecond", "Floor",  "FloorLight", "RenderTexture", "jiaos", "Water"};

} // namespace

int Layers::Find(std::string_view name) {
    const auto* found = std::find(kNames.begin(), kNames.end(), name);
    return found == kNames.end() ? -1 : static_cast<int>(found - kNames.begin());
}

} // namespace Orvan
