#pragma once

#include <array>
#include <cstdint>
#include <memory>
#include <mutex>
#include <span>
#include <string>
#include <string_view>

#include "base/Queue.h"

namespace Orvan {

// Bytes on their way to or from a socket: first in, first out, in chunks that are used again. Numbers go
// least significant byte first.
class BufferQueue {
public:
    static constexpr std::size_t mChunkSize = 8192;

    std::mutex lock; // for those who share the queue between two threads

    std::size_t Length() const;

    // The bytes that can be read in one piece, and their removal.
    std::span<const std::uint8_t> First() const;
    void AddFirstItemIndex(std::size_t count);

    // The free place behind the newest byte, never empty, and the keeping of what was written there.
    std::span<std::uint8_t> Last();
    void AddLastItemIndex(std::size_t count);
    void WriteByte(std::uint8_t value) { WriteNumber(value); }
    void WriteShort(std::int16_t value) { WriteUShort(static_cast<std::uint16_t>(value)); }
    void WriteUShort(std::uint16_t value) { WriteNumber(value); }
    void WriteUInt32(std::uint32_t value) { WriteNumber(value); }
    void WriteUInt64(std::uint64_t value) { WriteNumber(value); }

    // Two bytes of length, then the text, which must not be longer than they can say.
    void WriteString(std::string_view text);
    void WriteBytes(std::span<const std::uint8_t> bytes);

    // Gives how many bytes were there to be read.
    std::size_t ReadBytes(std::span<std::uint8_t> dest);

    template <class T> T ReadNumber() {
        std::array<std::uint8_t, sizeof(T)> bytes{};
        ReadBytes(bytes);
        T value = 0;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            value = static_cast<T>(value | static_cast<T>(bytes[i]) << (8 * i));
        return value;
    }

    std::string ToText() const; // all chunks byte by byte, for debugging

private:
    using Chunk = std::array<std::uint8_t, mChunkSize>;

    template <class T> void WriteNumber(T value) {
        std::array<std::uint8_t, sizeof(T)> bytes;
        for (std::size_t i = 0; i < sizeof(T); ++i)
            bytes[i] = static_cast<std::uint8_t>(value >> (8 * i));
        WriteBytes(bytes);
    }

    void AddLast(); // a spare chunk, or a new one

    Queue<std::unique_ptr<Chunk>> mBufferQueue; // the newest always has room
    Queue<std::unique_ptr<Chunk>> mBufferCache;
    std::size_t mFirstIndex = 0; // read position in the oldest chunk
    std::size_t mLastIndex = 0;  // write position in the newest
};

} // namespace Orvan
