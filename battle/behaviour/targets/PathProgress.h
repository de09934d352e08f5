#pragma once

namespace Orvan {

class AttributeEntity;

// -1 when the first entity has come further along its path, 1 when the second one has, 0 when neither: equal
// ones and those that walk no path. Not fit for `std::sort`, since 0 doesn't mean that both are equal.
int ComparePathProgress(const AttributeEntity& a, const AttributeEntity& b);

} // namespace Orvan
