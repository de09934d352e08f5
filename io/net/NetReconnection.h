#pragma once

#include <string_view>

#include "io/net/MsgPacket.h"

namespace Orvan {

// Numbers the client's messages, and holds each until the server has answered it, so that it can be sent
// again over a new connection. Heartbeats are not held. Main thread only.
class NetReconnection {
public:
    static int GetAutoId(); // 0 to 60000, then from 1 again and again
    static bool IsNeedReconnectPacket(std::string_view type);

    // A free message with the next number; held if its type asks for it.
    static SendMessagePtr GetMessage(std::string_view typeName);
    static void AddCache(SendMessagePtr record); // gives back one that isn't held

    // An answer has come: the message of that number is free. Number 0 says nothing, as the server also uses
    // it for what nobody has asked for. So the very first message is free with the first answer to one that
    // was sent behind it over the same connection.
    static void Handle(std::uint16_t code3);
    static void Free(std::uint16_t code3); // a held message that can't be sent
    static void BeginConnection();         // nothing has been sent over it yet

    // Sends all held messages again, unchanged and in their order. They stay held.
    static void ReConnect();
    static void Clear(); // frees all held messages
};

} // namespace Orvan
