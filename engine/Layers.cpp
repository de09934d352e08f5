/*
 * Finds a layer's number as its position in the list of names; with duplicates the first one
 * counts.
 */
#include "engine/Layers.h"

#include <algorithm>

namespace Orvan {
namespace {

constinit std::span<const std::string_view> sNames;

} // namespace

void Layers::SetNames(std::span<const std::string_view> names) {
    sNames = names;
}

int Layers::Find(std::string_view name) {
    const auto found = std::find(sNames.begin(), sNames.end(), name);
    return found == sNames.end() ? -1 : static_cast<int>(found - sNames.begin());
}

} // namespace Orvan
