#pragma once

#include <atomic>
#include <cstdint>
#include <string_view>

// Every allocation of the program so far.
inline std::atomic<std::int64_t> gAllocations = 0;

// A figure of the process, in megabytes: "VmRSS:" is the memory in use, "VmHWM:" its peak.
double Megabytes(std::string_view figure);
