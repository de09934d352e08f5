#pragma once

#include <functional>

#include "io/net/MsgPacket.h"

namespace Orvan {

// Makes messages of the bytes of one connection.
class PacketParser {
public:
    static constexpr std::uint32_t kMaxLength = 64u << 20; // of a frame

    // By value: while the handler holds the message, nothing is written into it.
    using HandleMessage = std::function<void(MsgPacketPtr message)>;
    explicit PacketParser(HandleMessage handle) : MessageHandle(std::move(handle)) {}

    // One step, the length or the rest of a frame; a complete message is handed on before the return.
    // False when bytes are missing. Throws on a malformed frame, after which the connection is of no more
    // use. The queue is locked while it is read, but not while the message is handled.
    bool Parse(BufferQueue& buffer);

    // Hands on news of the connection, see `MsgPacket::type`.
    void AddNetState(int type);

private:
    enum class PacketType { PacketHeader, PacketBody };

    MsgPacket& Writable(); // in place of the last message, or a new one when somebody has kept that
    bool ReadHeader(BufferQueue& buffer);
    void Deserialize(BufferQueue& buffer);

    HandleMessage MessageHandle;
    PacketType mPacketType = PacketType::PacketHeader;
    MsgPacketPtr mMessage = std::make_shared<MsgPacket>();
};

} // namespace Orvan
