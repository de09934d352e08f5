#pragma once

#include <string>
#include <utility>
#include <vector>

namespace Orvan {

// A vector or text whose memory serves the next one of its kind when it has gone, so that the short-lived
// objects of a battle allocate nothing once warm. For the main thread.
template <class List> class Pooled : public List {
public:
    Pooled() {
        if (Spare().empty()) return;
        this->swap(Spare().back());
        Spare().pop_back();
    }

    ~Pooled() {
        this->clear();
        if (this->capacity() > List().capacity()) Spare().push_back(std::move(*this));
    }

    Pooled(const Pooled&) = delete;
    Pooled& operator=(const Pooled&) = delete;
    using List::operator=;

private:
    static std::vector<List>& Spare() {
        static auto* spare = new std::vector<List>; // outlives all objects
        return *spare;
    }
};

template <class T> using PooledVector = Pooled<std::vector<T>>;
using PooledString = Pooled<std::string>;

} // namespace Orvan
