#pragma once

#include <span>
#include <string_view>

namespace Orvan {

// The layers by which cameras and touches choose scene objects. Their names are the game's.
class Layers {
public:
    static void SetNames(std::span<const std::string_view> names); // in their order; kept, not copied
    static int Find(std::string_view name);                        // -1 when there is none of that name

    // Whether a mask has the layer. Scripts can put an object on a layer that doesn't exist: no mask has it.
    static bool Has(int mask, int layer) { return layer >= 0 && layer < 32 && (mask >> layer & 1) != 0; }
};

} // namespace Orvan
