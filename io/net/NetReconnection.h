#pragma once

#include <string_view>

#include "io/net/MsgPacket.h"

namespace Orvan {

// Numbers the client's messages, and holds each until the server has answered it, so that it can be sent
// again over a new connection. Heartbeats are not held. Main thread only.
class NetReconnection {
public:
    static int GetAutoId(); // 1 to 60000, again and again; 0 marks what the server sends unasked
    static bool IsNeedReconnectPacket(std::string_view type);

    // A free message with the next number; held if its type asks for it.
    static SendMessagePtr GetMessage(std::string_view typeName);
    static void AddCache(SendMessagePtr record); // gives back one that isn't held

    // An answer has come: the message of that number is free.
    static void Handle(std::uint16_t code3);

    // Sends all held messages again, unchanged and in their order. They stay held.
    static void ReConnect();
    static void Clear(); // frees all held messages
};

} // namespace Orvan
