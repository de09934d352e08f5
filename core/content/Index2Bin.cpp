/*
 * Packs a set of numbers into a list of ints that grows as needed.
 */
#include "core/content/Index2Bin.h"

#include "core/util/UtilObject.h"

namespace Orvan {

Index2Bin::Index2Bin(const ScriptTable& packed) {
    for (int key = 1; key <= packed.Length(); ++key)
        _arr.push_back(UtilObject::ToInt(packed.Get(key)));
}

bool Index2Bin::Dif(int number) {
    if (number < 0) throw IndexRange("a negative number cannot be in the set");
    // For 40 the word is 40 / 31 = 1 and the bit is 1 << 9 = 512.
    const auto word = static_cast<std::size_t>(number / BASE);
    const int bit = 1 << number % BASE;
    if (word >= _arr.size()) _arr.resize(word + 1);
    if (_arr[word] & bit) return false;
    _arr[word] |= bit;
    return true;
}

} // namespace Orvan
