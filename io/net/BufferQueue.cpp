#include "io/net/BufferQueue.h"

#include <fmt/format.h>

#include "core/Settings.h"
#include "core/log/Logger.h"

namespace Orvan {

std::size_t BufferQueue::Length() const {
    return mBufferQueue.empty() ? 0 : mLastIndex + mChunkSize * (mBufferQueue.size() - 1) - mFirstIndex;
}

std::span<const std::uint8_t> BufferQueue::First() const {
    if (mBufferQueue.empty()) return {};
    return {mBufferQueue[0]->data() + mFirstIndex, std::min(Length(), mChunkSize - mFirstIndex)};
}

void BufferQueue::AddFirstItemIndex(std::size_t count) {
    mFirstIndex += count;
    if (mFirstIndex < mChunkSize) return;
    mBufferCache.Enqueue(mBufferQueue.Dequeue());
    mFirstIndex = 0;
}

std::span<std::uint8_t> BufferQueue::Last() {
    if (mBufferQueue.empty()) AddLast();
    return std::span(*mBufferQueue[mBufferQueue.size() - 1]).subspan(mLastIndex);
}

void BufferQueue::AddLastItemIndex(std::size_t count) {
    mLastIndex += count;
    if (mLastIndex == mChunkSize) AddLast();
}

void BufferQueue::AddLast() {
    mBufferQueue.Enqueue(mBufferCache.empty() ? std::make_unique<Chunk>() : mBufferCache.Dequeue());
    mLastIndex = 0;
}

void BufferQueue::WriteString(std::string_view text) {
    WriteUShort(static_cast<std::uint16_t>(text.size()));
    WriteBytes({reinterpret_cast<const std::uint8_t*>(text.data()), text.size()});
}

void BufferQueue::WriteBytes(std::span<const std::uint8_t> bytes) {
    while (!bytes.empty()) {
        const std::span<std::uint8_t> room = Last();
        const std::size_t count = std::min(room.size(), bytes.size());
        std::copy_n(bytes.begin(), count, room.begin());
        AddLastItemIndex(count);
        bytes = bytes.subspan(count);
    }
}

std::size_t BufferQueue::ReadBytes(std::span<std::uint8_t> dest) {
    std::size_t copied = 0;
    while (copied < dest.size() && Length() > 0) {
        const std::span<const std::uint8_t> piece = First();
        const std::size_t count = std::min(piece.size(), dest.size() - copied);
        std::copy_n(piece.begin(), count, dest.begin() + static_cast<std::ptrdiff_t>(copied));
        AddFirstItemIndex(count);
        copied += count;
    }
    if (Settings::IsLog) {
        Logger::Log(fmt::format("ReadBytes {} alreadyCopyCount {} this first index {}", dest.size(), copied,
                                mFirstIndex));
    }
    return copied;
}

std::string BufferQueue::ToText() const {
    std::string text = "mBufferQueue\n";
    for (std::size_t i = 0; i < mBufferQueue.size(); ++i) {
        for (const std::uint8_t byte : *mBufferQueue[i])
            text += std::to_string(byte) + ",";
    }
    return text + fmt::format("\nmLastIndex {}\nmFirstIndex {}\n", mLastIndex, mFirstIndex);
}

} // namespace Orvan
