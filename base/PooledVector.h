#pragma once

#include <utility>
#include <vector>

namespace Orvan {

// A vector whose memory serves the next one of its kind when it has gone, so that the short-lived objects of
// a battle allocate nothing once warm. For the main thread.
template <class T> class PooledVector : public std::vector<T> {
public:
    PooledVector() {
        if (Spare().empty()) return;
        this->swap(Spare().back());
        Spare().pop_back();
    }

    ~PooledVector() {
        this->clear();
        if (this->capacity() > 0) Spare().push_back(std::move(*this));
    }

    PooledVector(const PooledVector&) = delete;
    PooledVector& operator=(const PooledVector&) = delete;

private:
    static std::vector<std::vector<T>>& Spare() {
        static auto* spare = new std::vector<std::vector<T>>; // outlives all objects
        return *spare;
    }
};

} // namespace Orvan
