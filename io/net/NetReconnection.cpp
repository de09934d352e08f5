#include "io/net/NetReconnection.h"

#include "base/Queue.h"
#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "io/net/CompNetwork.h"

namespace Orvan {
namespace {

constexpr int kLastId = 60000;

int autoId = 0;
std::vector<SendMessagePtr> mHeld; // in the order of sending
Queue<SendMessagePtr> mCache;

} // namespace

int NetReconnection::GetAutoId() {
    return autoId = autoId == kLastId ? 1 : autoId + 1;
}

bool NetReconnection::IsNeedReconnectPacket(std::string_view type) {
    return !type.empty() && type.find("HeartBeat") == std::string_view::npos;
}

SendMessagePtr NetReconnection::GetMessage(std::string_view typeName) {
    SendMessagePtr record = mCache.empty() ? std::make_shared<SendMessage>() : mCache.Dequeue();
    record->code3 = static_cast<std::uint16_t>(GetAutoId());
    record->typeName = typeName;
    if (IsNeedReconnectPacket(typeName)) {
        Handle(record->code3); // the numbers begin anew
        mHeld.push_back(record);
    }
    return record;
}

void NetReconnection::AddCache(SendMessagePtr record) {
    mCache.Enqueue(std::move(record));
}

void NetReconnection::Handle(std::uint16_t code3) {
    const auto held =
        std::find_if(mHeld.begin(), mHeld.end(), [&](const auto& record) { return record->code3 == code3; });
    if (held == mHeld.end()) return;
    AddCache(std::move(*held));
    mHeld.erase(held);
}

void NetReconnection::ReConnect() {
    const std::string line = "reconnect ==================== ";
    Logger::Log(line + std::to_string(mHeld.size()));
    for (const SendMessagePtr& record : mHeld) {
        Logger::Log(line + record->typeName);
        Gamer::Get<CompNetwork>()->Send(*record);
    }
}

void NetReconnection::Clear() {
    for (SendMessagePtr& record : std::exchange(mHeld, {}))
        AddCache(std::move(record));
}

} // namespace Orvan
