#include "io/net/MsgPacket.h"

#include <fmt/format.h>

#include "io/net/BufferQueue.h"

namespace Orvan {

ORVAN_DEFINE(MsgPacket)
ORVAN_DEFINE(SendMessage)

void MsgPacket::CalcLength() {
    const std::size_t length = HeadSize + typeName.size() + message.size();
    if (typeName.size() > UINT16_MAX || length > UINT32_MAX) {
        throw OverflowError("the message is too long: " + std::to_string(length));
    }
    len = static_cast<std::uint32_t>(length);
}

std::uint32_t MsgPacket::CalcMessageLength(std::uint32_t typeNameLen) const {
    if (len < HeadSize || len - HeadSize < typeNameLen) {
        throw FormatError(fmt::format("a frame of {} bytes has a type name of {}", len, typeNameLen));
    }
    return len - HeadSize - typeNameLen;
}

void SendMessage::SerializeTo(BufferQueue& sendBuffer) {
    CalcLength();
    sendBuffer.WriteUInt32(len);
    sendBuffer.WriteUInt64(pid);
    sendBuffer.WriteUShort(code1);
    sendBuffer.WriteUShort(code2);
    sendBuffer.WriteUShort(code3);
    sendBuffer.WriteUInt32(connectId);
    sendBuffer.WriteUInt32(code4);
    sendBuffer.WriteUInt64(code5);
    sendBuffer.WriteString(typeName);
    sendBuffer.WriteBytes(message);
}

} // namespace Orvan
