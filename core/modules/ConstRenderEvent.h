#pragma once

#include <cstdint>

namespace Orvan {

// What a battle entity asks of its own view; keys of the entity's render-event table.
struct ConstRenderEvent {
    static constexpr std::int32_t RestoreLayer = 1;
    static constexpr std::int32_t OnChangeShape = 2;
    static constexpr std::int32_t RecoverShape = 3;
    static constexpr std::int32_t ForceFace = 4;
    static constexpr std::int32_t SetLayer = 5;
};

} // namespace Orvan
