#include "Memory.h"

#include <cstdlib>
#include <fstream>
#include <new>

namespace Orvan {

double Megabytes(std::string_view figure) {
    std::ifstream status("/proc/self/status");
    std::string name;
    double kilobytes = 0;
    while (status >> name) {
        if (name == figure) status >> kilobytes;
    }
    return kilobytes / 1024;
}

} // namespace Orvan

// Never inlined: the compiler would find the pair of new and free wrong.
[[gnu::noinline]] void* operator new(std::size_t size) {
    ++Orvan::gAllocations;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}

[[gnu::noinline]] void operator delete(void* memory) noexcept {
    std::free(memory);
}

[[gnu::noinline]] void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
