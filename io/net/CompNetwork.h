#pragma once

#include "core/SComponent.h"
#include "io/net/Session.h"

namespace Orvan {

// The root entity's connection to the game server, driven by the scripts. Each message of the server and
// each news of the connection goes to the scripts' network function. Main thread only.
class CompNetwork : public SComponent {
    ORVAN_TYPE(CompNetwork, SComponent)

public:
    std::uint64_t pid = 0;       // given by the server, sent back with every message
    std::uint32_t connectId = 0; // likewise
    std::string ip;              // host name or address
    int port = 0;
    std::function<void(const MsgPacket&)> HandlePacket; // called after the scripts' function

    // Opens a new connection, in place of an earlier one, and waits for it; how it went is told inside the
    // call. Throws when the host is unknown.
    void Connect(std::string_view ip, int port);
    void Connect();
    void Close(); // without news of it
    void OnUpdate();

    // These throw `NullReference` before the first connect. What is sent without a connection is lost unless
    // `NetReconnection` holds it.
    void Send(std::string_view typeName, std::span<const std::uint8_t> body);
    void Send(std::uint64_t pid, std::uint32_t connectId, std::string_view typeName,
              std::span<const std::uint8_t> body);
    void Send(SendMessage& message);
    bool IsConnect() const { return mSession && mSession->IsConnect(); }
    eNetState GetNetState() const { return mSession ? mSession->State : eNetState::Null; }
    void Handle(const MsgPacketPtr& record); // of the current session

protected:
    void OnDispose() override;

private:
    std::shared_ptr<GameSession> Current() const;

    std::shared_ptr<GameSession> mSession;
};

// Leads to the root entity's connection.
class MessageDispatcher : public IMessageDispatcher {
public:
    void Dispatch(Session& session, const MsgPacketPtr& message) override;
};

} // namespace Orvan
