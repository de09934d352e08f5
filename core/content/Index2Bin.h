#pragma once

#include <vector>

#include "base/Value.h"

namespace Orvan {

// A set of small numbers from 0 up, packed into the lower 31 bits of a list of ints.
class Index2Bin {
public:
    static constexpr int BASE = 31;

    Index2Bin() = default;
    explicit Index2Bin(std::vector<int> packed) : _arr(std::move(packed)) {}
    explicit Index2Bin(const ScriptTable& packed);

    // Adds a number; false when it is in the set already. Throws `IndexRange` for a negative one.
    bool Dif(int number);
    std::vector<int>& Get() { return _arr; }

private:
    std::vector<int> _arr;
};

} // namespace Orvan
