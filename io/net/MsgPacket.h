#pragma once

#include "base/Value.h"

namespace Orvan {

class BufferQueue;

// One message of the game connection. On the wire it is a frame: len, pid, code1, code2, code3, connectId,
// code4, code5, the type name behind its 16-bit length, the body.
class MsgPacket : public Shared {
    ORVAN_TYPE(MsgPacket, Shared)

public:
    static constexpr std::uint32_t HeadSize = 32; // bytes between `len` and the type name

    // 0 for a message of the server; otherwise news of the connection: 1 connected, 2 disconnected or not
    // connected, 3 connecting failed.
    int type = 0;
    std::uint32_t len = 0; // of the frame, without this number
    std::uint16_t code1 = 0;
    std::uint16_t code2 = 0;
    std::uint16_t code3 = 0; // sequence id; an answer carries that of its message
    std::uint32_t code4 = 0;
    std::uint64_t code5 = 0;
    std::uint64_t pid = 0;
    std::uint32_t connectId = 0;
    std::string typeName;
    Bytes message;

    void CalcLength();

    // Length of the body behind a type name; throws `FormatError` when the name doesn't fit into the frame.
    std::uint32_t CalcMessageLength(std::uint32_t typeNameLen) const;
    std::uint32_t Count() const { return len; }
    const Bytes& GetMessage() const { return message; }
};

using MsgPacketPtr = std::shared_ptr<MsgPacket>;

// A message of the client.
class SendMessage : public MsgPacket {
    ORVAN_TYPE(SendMessage, MsgPacket)

public:
    // Appends the frame; throws `OverflowError`, having written nothing, when it cannot be one.
    void SerializeTo(BufferQueue& sendBuffer);
};

using SendMessagePtr = std::shared_ptr<SendMessage>;

} // namespace Orvan
