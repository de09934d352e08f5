/*
 * Keeps a binary max-heap in a vector, where item i has its children at 2i+1 and 2i+2 and only the
 * first `heapLength` slots count.
 */
#pragma once

#include "core/util/Heap.h"

namespace Orvan {

// Hands out the greatest item first; of equal ones, the first pushed stays on top.
template <class T> class PriorityQueue {
public:
    // At least one slot, since doubling an empty buffer in `Push` would leave it empty.
    explicit PriorityQueue(int capacity) : mCapacity(std::max(capacity, 1)), buffer(Size(mCapacity)) {}
    int Count() const { return heapLength; }

    void Push(T item) {
        if (Size(heapLength) == buffer.size()) buffer.resize(buffer.size() * 2);
        int n = heapLength++;
        buffer[Size(n)] = std::move(item);
        // Rises past smaller parents only: 5 pushed onto 9, 4, 7 lands at 3, swaps with the 4 at 1
        // and stops below 9.
        while (n > 0 && Compare((n - 1) / 2, n) < 0) {
            Swap((n - 1) / 2, n);
            n = (n - 1) / 2;
        }
    }

    // Throws `OverflowError` when there is none, like `Pop`.
    const T& Top() const {
        if (heapLength == 0) throw OverflowError("优先队列为空时无法执行返回队首操作");
        return buffer[0];
    }

    void Pop() {
        if (heapLength == 0) throw OverflowError("优先队列为空时无法执行出队操作");
        // The old top stays behind the heap's end until a push overwrites it or `Clear` runs.
        Swap(0, --heapLength);
        int n = 0;
        for (int k = 1; k < heapLength; k = 2 * k + 1) {
            if (k + 1 < heapLength && Compare(k, k + 1) < 0) ++k;
            if (Compare(n, k) > 0) return;
            Swap(n, k);
            n = k;
        }
    }

    void Clear() {
        std::fill(buffer.begin(), buffer.end(), T());
        heapLength = 0;
    }

private:
    static std::size_t Size(int i) { return static_cast<std::size_t>(i); }
    int Compare(int a, int b) const { return CompareItems(buffer[Size(a)], buffer[Size(b)]); }
    void Swap(int a, int b) { std::swap(buffer[Size(a)], buffer[Size(b)]); }
    int mCapacity; // at the start
    std::vector<T> buffer;
    int heapLength = 0;
};

} // namespace Orvan
