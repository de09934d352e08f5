#pragma once

#include <cstddef>
#include <functional>

namespace Orvan {

// Calls `work` with each number below `count`, on all processors at once, and returns when all is done. Once
// one has thrown no further ones begin; of several failures, that of the lowest number is thrown.
void RunParallel(std::size_t count, const std::function<void(std::size_t)>& work);

} // namespace Orvan
