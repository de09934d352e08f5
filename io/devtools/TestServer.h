#pragma once

#include "base/Queue.h"
#include "engine/Component.h"
#include "io/net/Session.h"

namespace Orvan {

// One simulated player of the load test: sends recorded frames, one for each message that comes in.
class TestServer {
public:
    static std::string Dir();       // the recorded frames
    static std::string NetLogDir(); // a log file for each player; emptied by the first one of a run

    // Where the players connect to.
    static inline std::string Address = "127.0.0.1";
    static inline int Port = 2011;

    static inline int AutoName = 1000000000;

    TestServer();

    const int Id;

    // Queues the login frame, with this player's id in it, and the other recorded frames.
    void LoadPacket();
    void Run(); // connects
    void OnUpdate();
    void Clear(); // closes the connection
    bool IsConnect() const { return session && session->IsConnect(); }

    // All frames are sent, or nothing has happened for 10 seconds.
    bool IsFinish() const;

    static void LogError(const std::string& text, std::int64_t sessionId);
    static void WriteByte(std::span<const std::uint8_t> bytes); // records a frame

private:
    friend class TestServerMessageDispatcher;

    Queue<Bytes> list;
    std::shared_ptr<GameSession> session;
    std::chrono::system_clock::time_point RunTime;
};

// The load test: keeps `Max` players playing.
class MBServer : public Behaviour {
    ORVAN_TYPE(MBServer, Behaviour)

    static void Describe(auto& type) { type.Field("IsRun", &MBServer::IsRun).Field("Max", &MBServer::Max); }

public:
    bool IsRun = false;
    int Max = 1;
    int ConnectCount = 0;            // players at the start of the last frame
    std::int64_t FirstConnectId = 0; // not used
    std::size_t ClientCount() const { return list.size(); }

protected:
    void OnFrameUpdate() override;
    void OnGui() override;

private:
    std::vector<std::unique_ptr<TestServer>> list;
};

} // namespace Orvan
