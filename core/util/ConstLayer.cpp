#include "core/util/ConstLayer.h"

#include <array>

#include "engine/Layers.h"

namespace Orvan {
namespace {

constexpr std::array<std::string_view, 15> kNames = {
    "Default",  "Camera", "Attacker",   "General",       "UI",    "UI_MAIN", "UI_POPUP", "UI_HUD", "UI_GUIDE",
    "FxSecond", "Floor",  "FloorLight", "RenderTexture", "jiaos", "Water"};

const bool kNamed = (Layers::SetNames(kNames), true);

} // namespace
} // namespace Orvan
