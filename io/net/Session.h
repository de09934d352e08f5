#pragma once

#include "io/net/TChannelThread.h"

namespace Orvan {

class Session;

// Gets what a session receives: messages of the server and news of the connection.
class IMessageDispatcher {
public:
    virtual ~IMessageDispatcher() = default;
    virtual void Dispatch(Session& session, const MsgPacketPtr& message) = 0;
};

// One connection to a server, used once. Handlers may close it or drop it while it calls them. What is sent
// leaves with the next updates. Main thread only.
class Session : public std::enable_shared_from_this<Session> {
public:
    Session(const std::vector<EndPoint>& remotes, std::int64_t id,
            std::unique_ptr<IMessageDispatcher> messageDispatcher);
    virtual ~Session() { mChannel->Close(); }
    eNetState State = eNetState::Null;
    const std::int64_t Id;
    bool IsConnect() const { return State == eNetState::ConnectSucess; }

    // Waits for the connection; how it went is told inside the call.
    void Connect();
    void Close(); // without news of it
    void OnUpdate();

    void Send(SendMessage& message);
    void Send(std::span<const std::uint8_t> bytes); // a prepared frame

protected:
    virtual void HandleState(eNetState state);

    PacketParser mPacketParser;

private:
    std::unique_ptr<IMessageDispatcher> mMessageDispatcher;
    std::shared_ptr<TChannelThread> mChannel;
};

// A session that numbers its messages and tells its dispatcher the news of the connection.
class GameSession : public Session {
public:
    GameSession(const std::vector<EndPoint>& remotes, std::unique_ptr<IMessageDispatcher> messageDispatcher)
        : Session(remotes, ++autoId, std::move(messageDispatcher)) {}

    using Session::Send;
    using Session::Session;

    void Send(std::uint64_t pid, std::uint32_t connectId, std::string_view typeName,
              std::span<const std::uint8_t> body);

protected:
    void HandleState(eNetState state) override;

private:
    static inline int autoId = 0;
};

} // namespace Orvan
