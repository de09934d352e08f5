#include "io/net/NetReconnection.h"

#include "base/Queue.h"
#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "io/net/CompNetwork.h"

namespace Orvan {
namespace {

constexpr int kLastId = 60000;

int autoId = 0;
SlotMap<std::uint16_t, SendMessagePtr> mIdToMessage;
Queue<SendMessagePtr> mCache;

} // namespace

int NetReconnection::GetAutoId() {
    return std::exchange(autoId, autoId == kLastId ? 1 : autoId + 1);
}

bool NetReconnection::IsNeedReconnectPacket(std::string_view type) {
    return !type.empty() && type.find("HeartBeat") == std::string_view::npos;
}

SendMessagePtr NetReconnection::GetMessage(std::string_view typeName) {
    SendMessagePtr record = mCache.empty() ? std::make_shared<SendMessage>() : mCache.Dequeue();
    record->code3 = static_cast<std::uint16_t>(GetAutoId());
    record->typeName = typeName;
    if (IsNeedReconnectPacket(typeName)) mIdToMessage.Set(record->code3, record);
    return record;
}

void NetReconnection::AddCache(SendMessagePtr record) {
    mCache.Enqueue(std::move(record));
}

void NetReconnection::Handle(std::uint16_t code3) {
    const SendMessagePtr* held = mIdToMessage.Find(code3);
    if (!held) return;
    AddCache(*held);
    mIdToMessage.Remove(code3);
}

void NetReconnection::ReConnect() {
    const std::string line = "reconnect ==================== ";
    Logger::Log(line + std::to_string(mIdToMessage.size()));
    for (const auto& [id, record] : mIdToMessage) {
        Logger::Log(line + record->typeName);
        Gamer::Get<CompNetwork>()->Send(*record);
    }
}

void NetReconnection::Clear() {
    for (const auto& [id, record] : mIdToMessage)
        AddCache(record);
    mIdToMessage.Clear();
}

} // namespace Orvan
