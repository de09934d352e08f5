#include "io/net/PacketParser.h"

#include "core/util/Util.h"
#include "io/net/BufferQueue.h"
#include "io/net/NetReconnection.h"

namespace Orvan {

bool PacketParser::Parse(BufferQueue& buffer) {
    try {
        std::lock_guard guard(buffer.lock);
        if (mPacketType == PacketType::PacketHeader) return ReadHeader(buffer);
        if (buffer.Length() < mMessage->len) return false;
        Deserialize(buffer);
    } catch (const std::exception& failure) {
        Util::ReportError(failure);
        throw;
    }
    mPacketType = PacketType::PacketHeader;
    MessageHandle(mMessage);
    return true;
}

MsgPacket& PacketParser::Writable() {
    if (mMessage.use_count() > 1) mMessage = std::make_shared<MsgPacket>(*mMessage);
    return *mMessage;
}

bool PacketParser::ReadHeader(BufferQueue& buffer) {
    if (buffer.Length() <= sizeof(mMessage->len)) return false;
    MsgPacket& message = Writable();
    message.len = buffer.ReadNumber<std::uint32_t>();
    message.CalcMessageLength(0);
    if (message.len > kMaxLength) throw FormatError("a frame of " + std::to_string(message.len) + " bytes");
    mPacketType = PacketType::PacketBody;
    return true;
}

void PacketParser::Deserialize(BufferQueue& buffer) {
    MsgPacket& message = Writable();
    message.type = 0;
    message.pid = buffer.ReadNumber<std::uint64_t>();
    message.code1 = buffer.ReadNumber<std::uint16_t>();
    message.code2 = buffer.ReadNumber<std::uint16_t>();
    message.code3 = buffer.ReadNumber<std::uint16_t>();
    message.connectId = buffer.ReadNumber<std::uint32_t>();
    message.code4 = buffer.ReadNumber<std::uint32_t>();
    message.code5 = buffer.ReadNumber<std::uint64_t>();
    const auto nameLength = buffer.ReadNumber<std::uint16_t>();
    const std::uint32_t bodyLength = message.CalcMessageLength(nameLength);
    message.typeName.resize(nameLength);
    buffer.ReadBytes({reinterpret_cast<std::uint8_t*>(message.typeName.data()), nameLength});
    message.message.resize(bodyLength);
    buffer.ReadBytes(message.message);
    NetReconnection::Handle(message.code3);
}

void PacketParser::AddNetState(int type) {
    Writable().type = type;
    MessageHandle(mMessage);
}

} // namespace Orvan
