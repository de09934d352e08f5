#pragma once

#include <concepts>
#include <string_view>

#include "base/Queue.h"
#include "base/Value.h"

namespace Orvan {

// Tolerant conversions of the values that JSON text and scripts hand over. For any thread.
class UtilObject {
public:
    // Reals are rounded, halves to even; an int64 keeps its low 32 bits; a text is read as a number; what
    // is no number gives 0. Throws `OverflowError` for a real beyond 32 bits.
    static int ToInt(const Value& value);
    template <std::same_as<int> T> static int ToInt(T value) { return value; }

    // None gives 0, a bool 0 or 1. Throws `FormatError` for a text that is no number, `InvalidCast` for
    // what has no number.
    static float ToFloat(const Value& value);
    // A bool, or the text "true" or "false" in any case (others throw `FormatError`); else false.
    static bool ToBool(const Value& value);
    static bool IsNullOrEmpty(std::string_view text) { return text.empty(); }

    template <class T> static void Add(Queue<T>& queue, std::type_identity_t<T> item) {
        queue.Enqueue(std::move(item));
    }
};

} // namespace Orvan
