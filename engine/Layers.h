#pragma once

#include <string_view>

namespace Orvan {

// The layers by which cameras and touches choose scene objects.
class Layers {
public:
    static int Find(std::string_view name); // -1 when there is none of that name
};

} // namespace Orvan
