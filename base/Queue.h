#pragma once

#include <cstddef>
#include <utility>
#include <vector>

#include "base/Error.h"

namespace Orvan {

// First in, first out, in one block of memory that is kept: a warm queue allocates nothing.
template <class T> class Queue {
public:
    std::size_t size() const { return mCount; }
    bool empty() const { return mCount == 0; }

    // From the oldest, 0.
    T& operator[](std::size_t index) { return mRing[(mHead + index) % mRing.size()]; }
    const T& operator[](std::size_t index) const { return mRing[(mHead + index) % mRing.size()]; }

    void Enqueue(T item) {
        if (mCount == mRing.size()) Grow();
        (*this)[mCount++] = std::move(item);
    }

    // The oldest item; throws `IndexRange` when there is none.
    T Dequeue() {
        if (empty()) throw IndexRange("the queue is empty");
        T item = std::exchange(mRing[mHead], T());
        mHead = (mHead + 1) % mRing.size();
        --mCount;
        return item;
    }

    // Takes out the first such item, if any.
    bool Remove(const T& item) {
        for (std::size_t i = 0; i < mCount; ++i) {
            if ((*this)[i] != item) continue;
            for (; i + 1 < mCount; ++i)
                (*this)[i] = std::move((*this)[i + 1]);
            (*this)[--mCount] = T();
            return true;
        }
        return false;
    }

    void Clear() {
        while (!empty())
            Dequeue();
    }

private:
    void Grow() {
        std::vector<T> ring(mRing.empty() ? 8 : mRing.size() * 2);
        for (std::size_t i = 0; i < mCount; ++i)
            ring[i] = std::move((*this)[i]);
        mRing = std::move(ring);
        mHead = 0;
    }

    std::vector<T> mRing;
    std::size_t mHead = 0;
    std::size_t mCount = 0;
};

} // namespace Orvan
