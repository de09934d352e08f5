#pragma once

namespace Orvan {

// The layers of scene objects that the game names.
struct ConstLayer {
    static constexpr int GesturePickMask = 0x7FFFFFFF; // fingers can pick objects of every layer
};

} // namespace Orvan
