#include "core/util/ConstLayer.h"

#include "engine/Layers.h"

namespace Orvan {
namespace {

// Before the static variables of all files, some of which ask for layers.
[[gnu::constructor(101)]] void NameLayers() {
    Layers::SetNames(Detail::kLayerNames);
}

} // namespace
} // namespace Orvan
