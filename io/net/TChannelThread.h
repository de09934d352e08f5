#pragma once

#include "base/Enum.h"
#include "core/ThreadQueue.h"
#include "io/net/BufferQueue.h"
#include "io/net/PacketParser.h"
#include "io/net/Socket.h"

namespace Orvan {

ORVAN_ENUM(eNetState, Null, AcceptSucess, ConnectSucess, ConnectFail, Error, Disconnect, SendBusy,
           Connecting);
ORVAN_ENUM(ChannelState, Null, Connecting, Connected, Disconnect, Disposed, ThreadDisconnect);

// The byte stream of a session: sends in the frame's update, receives on a thread of its own, which shares
// the channel's ownership. Used for one connection.
class TChannelThread : public std::enable_shared_from_this<TChannelThread> {
public:
    TChannelThread(const std::vector<EndPoint>& remotes, PacketParser& parser,
                   std::function<void(eNetState)> onState);

    // Waits for the connection. Success and failure are told inside the call.
    void Connect();
    void Send(std::span<const std::uint8_t> bytes); // dropped while not connected
    // Ends the connection without telling.
    void Close();

    // Sends one piece and handles the frames that have come, as far as time allows. A lost connection is told
    // when the frames that came before are handled.
    void OnUpdate();

    BufferQueue& SendQueue() { return mSendQueue; } // leaves with the updates
    const EndPoint& GetIP() const { return mSocket.Remote(); }

private:
    void SetState(ChannelState state);
    void CallState(eNetState state, const std::string& details = {});
    void Fail(const std::exception& failure, eNetState state);
    void SendPiece();
    void Receive(ThreadItem& self); // body of the thread

    Socket mSocket;
    PacketParser& mParser;
    std::function<void(eNetState)> OnState;
    BufferQueue mSendQueue, mReceiveQueue;
    std::atomic<ChannelState> State = ChannelState::Null;
    ThreadItemPtr mThread;
};

} // namespace Orvan
