/*
 * Converts between script values and packed binary text, as a format of one-letter items
 * describes. Pack and Unpack each step through a Format, telling Next the current byte position
 * because padding depends on it, and handle the Item it fills in. Byte order and alignment marks
 * are used up inside Next and hold for the items after them. Numbers pass through AppendBits and
 * ReadBits as plain bits, and OpenStruct hands both functions to scripts in a new table.
 */
#include <bit>
#include <fmt/format.h>

#include "script/runtime/NativeModules.h"
#include "script/runtime/ScriptState.h"

namespace Orvan::Script {
namespace {

// One item of a format.
struct Item {
    char kind;
    int size;    // in bytes; 0 for "s" and "c0"
    int padding; // bytes before it
};

// Reads a format item by item.
class Format {
public:
    explicit Format(std::string_view text) : mText(text) {}

    bool isLittle = std::endian::native == std::endian::little;

    // The next item for data at `position`; false at the end.
    bool Next(std::size_t position, Item& item) {
        while (mAt < mText.size()) {
            const char kind = mText[mAt++];
            switch (kind) {
            case ' ':
                break;
            case '<':
                isLittle = true;
                break;
            case '>':
                isLittle = false;
                break;
            case '=':
                isLittle = std::endian::native == std::endian::little;
                break;
            case '!':
                mAlignment = Number(8);
                // A lone '!' means 8. Only powers of two pass, so "!3" and "!0" fail.
                if (!std::has_single_bit(static_cast<unsigned>(mAlignment))) Fail("an alignment");
                break;
            default:
                item = {kind, SizeOf(kind), 0};
                item.padding = Padding(item, position);
                return true;
            }
        }
        return false;
    }

private:
    [[noreturn]] void Fail(const char* what) const {
        throw FormatError(fmt::format("bad format '{}': {} is not possible at {}", mText, what, mAt));
    }

    int Number(int standard) {
        if (mAt == mText.size() || !std::isdigit(static_cast<unsigned char>(mText[mAt]))) return standard;
        std::int64_t number = 0;
        for (; mAt < mText.size() && std::isdigit(static_cast<unsigned char>(mText[mAt])); ++mAt) {
            number = number * 10 + (mText[mAt] - '0');
            // Checked after each digit, so the 64-bit number cannot overflow before the limit is
            // noticed.
            if (number > INT32_MAX) Fail("such a size");
        }
        return static_cast<int>(number);
    }

    int SizeOf(char kind) {
        switch (kind) {
        case 'b':
        case 'B':
        case 'x':
            return 1;
        case 'h':
        case 'H':
            return 2;
        case 'l':
        case 'L':
        case 'T':
        case 'd':
            return 8;
        case 'f':
            return 4;
        case 's':
            return 0;
        case 'c':
            return Number(1);
        case 'i':
        case 'I': {
            const int size = Number(4);
            if (size < 1 || size > 8) Fail("an integer of that size");
            return size;
        }
        default:
            Fail("this item");
        }
    }

    int Padding(const Item& item, std::size_t position) const {
        if (item.kind == 'c' || item.kind == 's' || item.size == 0) return 0;
        // An item aligns to its own size, but to no more than the limit from '!'; without '!' the
        // limit is 1 and nothing is padded. With "!8" an i3 gives 3, which is no power of two, and
        // gets no padding.
        const int alignment = std::min(item.size, mAlignment);
        if (!std::has_single_bit(static_cast<unsigned>(alignment))) return 0;
        // At position 5 with alignment 4, the low two bits of -5 are 3, and three bytes lead to
        // position 8.
        return static_cast<int>(-position & static_cast<std::size_t>(alignment - 1));
    }

    std::string_view mText;
    std::size_t mAt = 0;
    int mAlignment = 1;
};

bool IsInteger(char kind) {
    return std::string_view("bBhHlLTiI").find(kind) != std::string_view::npos;
}

// Takes the lowest `size` bytes and drops the rest, so 300 packed as 'B' becomes 44. In little
// order 0x0102 gives 02 01, in big order 01 02.
void AppendBits(std::string& bytes, std::uint64_t bits, int size, bool isLittle) {
    for (int i = 0; i < size; ++i)
        bytes.push_back(static_cast<char>(bits >> 8 * (isLittle ? i : size - 1 - i)));
}

// Begins with the most significant byte, which is the last one in little order.
std::uint64_t ReadBits(std::string_view bytes, bool isLittle) {
    std::uint64_t bits = 0;
    for (std::size_t i = 0; i < bytes.size(); ++i)
        bits = bits << 8 | static_cast<std::uint8_t>(bytes[isLittle ? bytes.size() - 1 - i : i]);
    return bits;
}

int Pack(lua_State* L) {
    Format format(Slot<std::string_view>::Get(L, 1));
    std::string bytes;
    Item item;
    for (int argument = 2; format.Next(bytes.size(), item);) {
        bytes.append(static_cast<std::size_t>(item.padding), '\0');
        if (item.kind == 'x') {
            bytes.push_back('\0');
        } else if (item.kind == 'f') {
            const auto bits = std::bit_cast<std::uint32_t>(Slot<float>::Get(L, argument++));
            AppendBits(bytes, bits, 4, format.isLittle);
        } else if (item.kind == 'd') {
            const auto bits = std::bit_cast<std::uint64_t>(Slot<double>::Get(L, argument++));
            AppendBits(bytes, bits, 8, format.isLittle);
        } else if (IsInteger(item.kind)) {
            const auto bits = static_cast<std::uint64_t>(Slot<std::int64_t>::Get(L, argument++));
            AppendBits(bytes, bits, item.size, format.isLittle);
        } else {
            std::string_view text = Slot<std::string_view>::Get(L, argument);
            const auto size = static_cast<std::size_t>(item.size);
            // Longer texts are cut to the size, shorter ones are refused; size 0 takes the whole
            // text.
            if (text.size() < size) BadValue(L, argument, fmt::format("text of {} bytes", size));
            bytes += size > 0 ? text.substr(0, size) : text;
            if (item.kind == 's') bytes.push_back('\0');
            ++argument;
        }
    }
    Push(L, bytes);
    return 1;
}

int Unpack(lua_State* L) {
    Format format(Slot<std::string_view>::Get(L, 1));
    const std::string_view data = Slot<std::string_view>::Get(L, 2);
    const std::int64_t start = lua_isnoneornil(L, 3) ? 1 : Slot<std::int64_t>::Get(L, 3);
    // One past the end is allowed and leaves nothing to read. Testing for below 1 first keeps the
    // cast from turning a negative start into a huge one.
    if (start < 1 || static_cast<std::size_t>(start) > data.size() + 1)
        throw IndexRange("start outside the data");
    auto at = static_cast<std::size_t>(start - 1);
    const int first = lua_gettop(L) + 1;

    Item item;
    while (format.Next(at, item)) {
        Reserve(L, 3);
        at += static_cast<std::size_t>(item.padding);
        auto size = static_cast<std::size_t>(item.size);
        if (item.kind == 'c' && size == 0) { // the number before it is the size
            if (lua_gettop(L) < first) throw FormatError("'c0' needs a number before it");
            // For "Bc0" on the bytes 3, a, b, c the 3 is pushed as a result, taken back here and
            // used as the size, so that only "abc" stays.
            const auto said = Slot<std::int64_t>::Get(L, lua_gettop(L));
            if (said < 0) throw FormatError("a negative text size");
            size = static_cast<std::size_t>(said);
            lua_pop(L, 1);
        } else if (item.kind == 's') {
            // Padding may have led past the end, where substr would throw std::out_of_range;
            // clamping gives an empty rest and so the FormatError.
            size = data.substr(std::min(at, data.size())).find('\0');
            if (size == std::string_view::npos) throw FormatError("a text without its end");
        }
        // The first test keeps the subtraction from wrapping below zero, and subtracting avoids an
        // overflow of at + size when 'c0' was given a huge size.
        if (at > data.size() || size > data.size() - at) throw IndexRange("the data is too short");
        const std::string_view bytes = data.substr(at, size);
        at += size + (item.kind == 's');

        if (item.kind == 'x') continue;
        if (item.kind == 's' || item.kind == 'c') {
            Push(L, bytes);
            continue;
        }
        const std::uint64_t bits = ReadBits(bytes, format.isLittle);
        const bool isSigned = std::islower(static_cast<unsigned char>(item.kind));
        if (item.kind == 'f') {
            Push(L, std::bit_cast<float>(static_cast<std::uint32_t>(bits)));
        } else if (item.kind == 'd') {
            Push(L, std::bit_cast<double>(bits));
        } else if (item.size == 8) {
            // Pushed as longs, since doubles hold every integer exactly only up to 2^53.
            isSigned ? Push(L, static_cast<std::int64_t>(bits)) : Push(L, bits);
        } else {
            // Moves the item's top bit to bit 63 and back, which copies the sign: the byte 0xFE is
            // shifted by 56 and becomes -2 for 'b', while 'B' keeps 254.
            const int unused = 64 - 8 * item.size;
            const std::int64_t extended = static_cast<std::int64_t>(bits << unused) >> unused;
            Push(L, static_cast<double>(isSigned ? extended : static_cast<std::int64_t>(bits)));
        }
    }
    // Counted from 1, this is where a next unpack can start; it is returned after the items.
    Push(L, static_cast<double>(at + 1));
    return lua_gettop(L) - first + 1;
}

} // namespace

int OpenStruct(lua_State* L) {
    constexpr luaL_Reg kFunctions[] = {{"pack", Entry<Pack>}, {"unpack", Entry<Unpack>}, {}};
    lua_newtable(L);
    // Without a name luaL_register fills the table on top; the empty entry ends the list.
    luaL_register(L, nullptr, kFunctions);
    return 1;
}

} // namespace Orvan::Script
