#pragma once

#include <atomic>
#include <cstdint>

// Every allocation of the program so far.
inline std::atomic<std::int64_t> gAllocations = 0;
