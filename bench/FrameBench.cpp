/*
 * Sends messages through one byte queue, carries the bytes in pieces to a second queue and parses
 * them there. One lambda makes the whole round trip for both the warm-up and the timed loop, and
 * the parser's callback counts the frames that arrive with the full 200 bytes, so a lost or cut
 * frame fails the run.
 */
#include <benchmark/benchmark.h>

#include "Memory.h"
#include "io/net/BufferQueue.h"
#include "io/net/PacketParser.h"

namespace Orvan {
namespace {

// Messages of a usual size go out through one byte queue and come in through another.
void EncodeAndDecodeFrames(benchmark::State& state) {
    constexpr int kFrames = 100'000;
    SendMessage message;
    message.typeName = "BattleMoveRequest";
    message.message.assign(200, 7);
    BufferQueue sent, received;
    std::int64_t count = 0;
    PacketParser parser([&](const MsgPacketPtr& record) { count += record->message.size() == 200; });

    const auto carry = [&](int frames) {
        for (int i = 0; i < frames; ++i) {
            message.code3 = static_cast<std::uint16_t>(i);
            message.SerializeTo(sent);
            // One piece need not be all that is queued, hence the loop. The span owns no bytes, so
            // they are copied before the queue moves past them.
            while (sent.Length() > 0) {
                const std::span<const std::uint8_t> piece = sent.First();
                received.WriteBytes(piece);
                sent.AddFirstItemIndex(piece.size());
            }
            while (parser.Parse(received)) {
            }
        }
    };
    // Lets the queues and the parser make their first allocations before counting starts.
    carry(100);
    count = 0;
    const std::int64_t before = gAllocations;
    for (auto _ : state)
        carry(kFrames);
    const auto allocations = static_cast<double>(gAllocations - before);
    if (count != state.iterations() * kFrames) state.SkipWithError("frames are missing");
    state.SetItemsProcessed(count);
    state.counters["allocations/frame"] = allocations / static_cast<double>(count);
}

BENCHMARK(EncodeAndDecodeFrames)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace Orvan
