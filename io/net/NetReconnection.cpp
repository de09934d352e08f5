#include "io/net/NetReconnection.h"

#include "base/Queue.h"
#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "io/net/CompNetwork.h"

namespace Orvan {
namespace {

constexpr int kLastId = 60000;

struct Held {
    SendMessagePtr record;
    bool isBehindFirst; // its answer shows that the first message has come, too
};

int autoId = 0;
std::vector<Held> mHeld; // in the order of sending
Queue<SendMessagePtr> mCache;
bool sIsFirstSent = false; // message 0, over the present connection

auto Find(std::uint16_t code3) {
    return std::find_if(mHeld.begin(), mHeld.end(),
                        [&](const Held& held) { return held.record->code3 == code3; });
}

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
    if (IsNeedReconnectPacket(typeName)) {
        Free(record->code3); // the numbers begin anew
        if (record->code3 == 0) sIsFirstSent = true;
        mHeld.push_back({record, sIsFirstSent});
    }
    return record;
}

void NetReconnection::AddCache(SendMessagePtr record) {
    mCache.Enqueue(std::move(record));
}

void NetReconnection::Free(std::uint16_t code3) {
    const auto held = Find(code3);
    if (held == mHeld.end()) return;
    AddCache(std::move(held->record));
    mHeld.erase(held);
}

void NetReconnection::Handle(std::uint16_t code3) {
    const auto held = Find(code3);
    if (code3 == 0 || held == mHeld.end()) return; // the server sends 0 unasked, too
    const bool hasFirstCome = sIsFirstSent && held->isBehindFirst;
    Free(code3);
    if (hasFirstCome) Free(0);
}

void NetReconnection::BeginConnection() {
    sIsFirstSent = false;
    for (Held& held : mHeld)
        held.isBehindFirst = true; // where `ReConnect` sends it
}

void NetReconnection::ReConnect() {
    const std::string line = "reconnect ==================== ";
    Logger::Log(line + std::to_string(mHeld.size()));
    for (const Held& held : mHeld) {
        Logger::Log(line + held.record->typeName);
        Gamer::Get<CompNetwork>()->Send(*held.record);
    }
    sIsFirstSent = true;
}

void NetReconnection::Clear() {
    for (Held& held : std::exchange(mHeld, {}))
        AddCache(std::move(held.record));
}

} // namespace Orvan
