#pragma once

#include <algorithm>
#include <vector>

#include "base/Error.h"

namespace Orvan {

// How the heaps order their items: by `CompareTo` of the items or of what they point to.
template <class T> int CompareItems(const T& a, const T& b) {
    if constexpr (requires { a.CompareTo(b); }) {
        return a.CompareTo(b);
    } else if constexpr (requires { a->CompareTo(*b); }) {
        return a->CompareTo(*b);
    } else {
        return (b < a) - (a < b);
    }
}

// Finds the greatest of a few items. The order is rebuilt at every change; only the first place of the
// list tells something.
template <class T> class Heap {
public:
    int Count = 0;

    void Add(T item) {
        _list.push_back(std::move(item));
        ++Count;
        MakeMax();
    }

    // The first equal item, if there is one.
    void Remove(const T& item) {
        const auto found = std::find(_list.begin(), _list.end(), item);
        if (found != _list.end()) {
            _list.erase(found);
            --Count;
        }
        MakeMax();
    }

    // The greatest item, or an empty one.
    T Max() const { return Count > 0 ? _list.front() : T(); }
    decltype(auto) operator[](int i) { return At(_list, i); }
    decltype(auto) operator[](int i) const { return At(_list, i); }
    static int GetLeft(int i) { return 2 * i + 1; }
    static int GetRight(int i) { return 2 * i + 2; }

    void MakeMax() {
        for (int i = (static_cast<int>(_list.size()) + 1) / 2; i >= 0; --i)
            Maxify(i);
    }

    void Maxify(int i) {
        while (true) {
            int largest = i;
            for (const int child : {GetLeft(i), GetRight(i)}) {
                if (child < Count && CompareItems((*this)[child], (*this)[largest]) == 1) largest = child;
            }
            if (largest == i) return;
            std::swap((*this)[i], (*this)[largest]);
            i = largest;
        }
    }

    std::vector<T>& GetList() { return _list; }

private:
    std::vector<T> _list;
};

} // namespace Orvan
