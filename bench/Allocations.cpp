#include "Allocations.h"

#include <cstdlib>
#include <new>

// In a file of their own: inlined into other code, the compiler would find the pair of new and free wrong.
void* operator new(std::size_t size) {
    ++gAllocations;
    if (void* memory = std::malloc(size ? size : 1)) return memory;
    throw std::bad_alloc();
}

void operator delete(void* memory) noexcept {
    std::free(memory);
}

void operator delete(void* memory, std::size_t) noexcept {
    std::free(memory);
}
