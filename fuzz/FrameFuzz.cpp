#include "engine/device/Console.h"
#include "io/net/BufferQueue.h"
#include "io/net/PacketParser.h"

using namespace Orvan;

// What a game server may send, in pieces of the size that the first byte gives. Every message must be the
// bytes it was made of.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
    Console::SetSink([](ConsoleLevel, const std::string&) {});
    if (size == 0) return 0;
    const std::size_t step = data[0] + 1u;
    const Bytes input(data + 1, data + size);
    std::size_t read = 0;
    PacketParser parser([&](const MsgPacketPtr& record) {
        SendMessage copy;
        static_cast<MsgPacket&>(copy) = *record;
        BufferQueue queue;
        copy.SerializeTo(queue);
        Bytes frame(queue.Length());
        queue.ReadBytes(frame);
        if (read + frame.size() > input.size() ||
            !std::equal(frame.begin(), frame.end(), input.begin() + static_cast<std::ptrdiff_t>(read))) {
            std::abort();
        }
        read += frame.size();
    });
    BufferQueue queue;
    try {
        for (std::size_t at = 0; at < input.size(); at += step) {
            queue.WriteBytes(std::span(input).subspan(at, std::min(step, input.size() - at)));
            while (parser.Parse(queue)) {
            }
        }
    } catch (const FormatError&) {
    }
    return 0;
}
