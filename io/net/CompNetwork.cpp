#include "io/net/CompNetwork.h"

#include <fmt/format.h>

#include "base/Text.h"
#include "core/SEntity.h"
#include "core/log/UtilLog.h"
#include "core/modules/Facade.h"
#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "io/net/NetReconnection.h"

namespace Orvan {

ORVAN_DEFINE(CompNetwork)

namespace {

[[maybe_unused]] const bool sHooksSet = [] {
    Util::FindPid = [] {
        const auto network = Gamer::Get<CompNetwork>();
        return network ? std::to_string(network->pid) : "null";
    };
    UtilClick::IsConnected = [] {
        const auto network = Gamer::Get<CompNetwork>();
        return network && network->IsConnect();
    };
    return true;
}();

} // namespace

void CompNetwork::Connect(std::string_view ip, int port) {
    const std::string line = fmt::format("connect ip {} port {}", ip, port); // `ip` may be our own field
    this->ip = ip;
    this->port = port;
    Connect();
    UtilLog::LogNet(line);
}

void CompNetwork::Connect() {
    ip = std::string(Trim(ip));
    UtilLog::LogNet(fmt::format("Connect {} port {}", ip, port));
    const std::vector<EndPoint> remotes = EndPoint::Resolve(ip, port);
    Close();
    NetReconnection::BeginConnection();
    mSession = std::make_shared<GameSession>(remotes, std::make_unique<MessageDispatcher>());
    Current()->Connect();
}

void CompNetwork::Close() {
    if (mSession) mSession->Close();
}

void CompNetwork::OnUpdate() {
    if (mSession) Current()->OnUpdate();
}

void CompNetwork::Send(std::string_view typeName, std::span<const std::uint8_t> body) {
    Send(pid, connectId, typeName, body);
}

void CompNetwork::Send(std::uint64_t pid, std::uint32_t connectId, std::string_view typeName,
                       std::span<const std::uint8_t> body) {
    Current()->Send(pid, connectId, typeName, body);
}

void CompNetwork::Send(SendMessage& message) {
    Current()->Send(message);
}

std::shared_ptr<GameSession> CompNetwork::Current() const {
    if (!mSession) throw NullReference("there has been no connection to a game server");
    return mSession;
}

void CompNetwork::Handle(const MsgPacketPtr& record) {
    if (record->type == 0) { // news of the connection may have the numbers of a broken frame
        if (record->pid != 0) pid = record->pid;
        if (record->connectId != 0) connectId = record->connectId;
    }
    Facade::DispatchNet(record);
    if (const auto handle = HandlePacket) handle(*record); // it may replace itself
}

void CompNetwork::OnDispose() {
    Close();
    mSession = nullptr;
    HandlePacket = nullptr;
}

void MessageDispatcher::Dispatch(Session&, const MsgPacketPtr& message) {
    Gamer::Get<CompNetwork>()->Handle(message);
}

} // namespace Orvan
