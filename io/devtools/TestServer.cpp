#include "io/devtools/TestServer.h"

#include <fmt/chrono.h>

#include <filesystem>

#include "base/Text.h"
#include "core/log/Logger.h"
#include "core/util/UtilFile.h"
#include "engine/Application.h"
#include "engine/EngineLoop.h"
#include "engine/device/Gui.h"

namespace Orvan {

ORVAN_DEFINE(MBServer)

// Plays on when something comes in.
class TestServerMessageDispatcher : public IMessageDispatcher {
public:
    explicit TestServerMessageDispatcher(TestServer& ts) : ts(ts) {}

    void Dispatch(Session& session, const MsgPacketPtr& message) override {
        ts.RunTime = EngineTime::Now();
        if (message->pid != 0) {
            TestServer::LogError(fmt::format("{} {}", message->pid, message->len), session.Id);
        }
        TestServer::LogError(fmt::format("id {} 剩余 {} typeName {} type {} len {}", session.Id,
                                         ts.list.size(), message->typeName, message->type, message->len),
                             session.Id);
        if (ts.list.empty()) return;
        if (session.IsConnect()) {
            session.Send(ts.list.Dequeue());
        } else {
            ts.list.Clear();
            TestServer::LogError(fmt::format("error {} {}", EnumName(session.State), ts.list.size()),
                                 session.Id);
        }
    }

private:
    TestServer& ts;
};

std::string TestServer::Dir() {
    return Application::dataFolder + "/net/";
}

std::string TestServer::NetLogDir() {
    return Application::dataFolder + "/netLog/";
}

TestServer::TestServer() : Id(AutoName++) {
    [[maybe_unused]] static const bool isEmptied = [] {
        if (UtilFile::IsExistDirectory(NetLogDir())) UtilFile::DeleteDirectory(NetLogDir());
        UtilFile::EnsureDir(NetLogDir());
        return true;
    }();
}

void TestServer::LoadPacket() {
    const std::string login = Dir() + "login.bytes";
    if (UtilFile::IsExistFile(login)) {
        Logger::LogError("name " + std::to_string(Id));
        const std::string recorded = UtilFile::ByteToString(UtilFile::ReadFileByByte(login));
        list.Enqueue(UtilFile::StringToByte(Replace(recorded, "1000000001", std::to_string(Id))));
    }
    LogError("path " + Dir(), Id);
    for (const auto& file : std::filesystem::directory_iterator(Dir())) {
        const std::string path = file.path();
        if (path.ends_with(".bytes") && file.path().filename().string().find("login") == std::string::npos)
            list.Enqueue(UtilFile::ReadFileByByte(path));
    }
    LogError("packet count " + std::to_string(list.size()), Id);
}

void TestServer::Run() {
    session = std::make_shared<GameSession>(EndPoint::Resolve(Address, Port), Id,
                                            std::make_unique<TestServerMessageDispatcher>(*this));
    LogError("session " + std::to_string(session->Id), Id);
    session->Connect();
    RunTime = EngineTime::Now();
}

void TestServer::OnUpdate() {
    if (session) session->OnUpdate();
}

void TestServer::Clear() {
    if (session) session->Close();
    session = nullptr;
}

bool TestServer::IsFinish() const {
    const auto now = EngineTime::Now();
    if (now - RunTime <= std::chrono::seconds(10)) return list.empty();
    LogError(fmt::format("session connect error{:%F %T} {:%F %T}", RunTime, now), Id);
    return true;
}

void TestServer::LogError(const std::string& text, std::int64_t sessionId) {
    const std::string file = fmt::format("{}{}.txt", NetLogDir(), sessionId);
    UtilFile::AppendText(file, (UtilFile::IsExistFile(file) ? "\n" : "") + text + "\n");
    Logger::LogError(text);
}

void TestServer::WriteByte(std::span<const std::uint8_t> bytes) {
    UtilFile::WriteFile(bytes, fmt::format("{}{}.bytes", Dir(), EngineTime::LocalTicks()));
}

void MBServer::OnFrameUpdate() {
    if (!IsRun) return;
    ConnectCount = static_cast<int>(list.size());
    if (ConnectCount < Max) {
        TestServer& client = *list.emplace_back(std::make_unique<TestServer>());
        client.LoadPacket();
        client.Run();
    }
    auto finished = list.end();
    if (static_cast<int>(list.size()) >= Max) {
        finished =
            std::find_if(list.begin(), list.end(), [](const auto& client) { return client->IsFinish(); });
    }
    for (const auto& client : list)
        client->OnUpdate(); // sends the last frame of the finished one, too
    if (finished == list.end()) return;
    (*finished)->Clear();
    list.erase(finished);
}

void MBServer::OnGui() {
    if (Gui::Button(IsRun ? "run True" : "run False", {500, 0})) IsRun = !IsRun;
    if (!Gui::Button("close", {500, 0})) return;
    IsRun = false;
    for (const auto& client : list)
        client->Clear();
    list.clear();
}

} // namespace Orvan
