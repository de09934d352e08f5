#pragma once

#include <algorithm>
#include <vector>

namespace Orvan {

// Lists without repetitions.
class UtilList {
public:
    // Appends an item that is neither null nor in the list.
    template <class T>
    static void Add4NotContains(std::vector<T>& list, const std::type_identity_t<T>& item) {
        if constexpr (requires { item == nullptr; }) {
            if (item == nullptr) return;
        }
        if (std::find(list.begin(), list.end(), item) == list.end()) list.push_back(item);
    }
};

// Lists in another order.
class UtilAlgorithm {
public:
    // Appends the source's items to the target, the last first.
    template <class T> static void Reverse(const std::vector<T>& source, std::vector<T>& target) {
        for (std::size_t i = source.size(); i-- > 0;)
            target.push_back(source[i]);
    }
};

} // namespace Orvan
