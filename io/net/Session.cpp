/*
 * Ties one connection to one dispatcher: what is sent goes into the channel's queue, and messages
 * made of received bytes go to `Dispatch`. The channel reports state changes through
 * `HandleState`, which is virtual, so that a `GameSession` can pass them to its dispatcher too.
 * After `Connect`, repeated calls of `OnUpdate` move the queued bytes and handle what has arrived.
 */
#include "io/net/Session.h"

#include <fmt/format.h>

#include "core/Settings.h"
#include "core/log/Logger.h"
#include "io/net/NetReconnection.h"

namespace Orvan {

// The channel keeps a reference to `mPacketParser`, so the parser has to be declared before it.
Session::Session(const std::vector<EndPoint>& remotes, std::int64_t id,
                 std::unique_ptr<IMessageDispatcher> messageDispatcher)
    : Id(id),
      mPacketParser([this](const MsgPacketPtr& message) { mMessageDispatcher->Dispatch(*this, message); }),
      mMessageDispatcher(std::move(messageDispatcher)),
      mChannel(std::make_shared<TChannelThread>(remotes, mPacketParser,
                                                [this](eNetState state) { HandleState(state); })) {}

void Session::Connect() {
    const auto self = shared_from_this();
    // Set before the call: the outcome arrives through `HandleState` inside it and would be
    // overwritten afterwards.
    State = eNetState::Connecting;
    mChannel->Connect();
}

void Session::Close() {
    State = eNetState::Disconnect;
    mChannel->Close();
}

void Session::OnUpdate() {
    // Without `self`, a handler that drops the session would destroy it in the middle of the call.
    const auto self = shared_from_this();
    mChannel->OnUpdate();
}

void Session::Send(SendMessage& message) {
    message.SerializeTo(mChannel->SendQueue());
    if (Settings::IsLog) {
        Logger::Log(fmt::format("【chanel】 {}  send to buffer {}", Id, message.Count()));
    }
}

void Session::Send(std::span<const std::uint8_t> bytes) {
    if (Settings::IsLog) Logger::Log(fmt::format("【chanel】 send to buffer {}", bytes.size()));
    mChannel->Send(bytes);
}

void Session::HandleState(eNetState state) {
    Logger::LogInfo(fmt::format("HandleState {} {}", mChannel->GetIP().ToText(), EnumName(state)));
    const bool isKept = state == eNetState::ConnectSucess || state == eNetState::ConnectFail;
    State = isKept ? state : eNetState::Disconnect;
}

void GameSession::Send(std::uint64_t pid, std::uint32_t connectId, std::string_view typeName,
                       std::span<const std::uint8_t> body) {
    SendMessagePtr record = NetReconnection::GetMessage(typeName);
    record->pid = pid;
    record->connectId = connectId;
    record->message.assign(body.begin(), body.end());
    try {
        Session::Send(*record);
    } catch (const std::exception& failure) {
        Logger::LogError(failure);
        NetReconnection::Free(record->code3); // sent again, it would only fail again
        HandleState(eNetState::Disconnect);
    }
    if (!NetReconnection::IsNeedReconnectPacket(typeName)) NetReconnection::AddCache(std::move(record));
}

// The base goes first, so that `State` is up to date when the dispatcher hears the news: 1 for a
// connection, 3 for a failed attempt, 2 for anything else, `Error` included.
void GameSession::HandleState(eNetState state) {
    Session::HandleState(state);
    mPacketParser.AddNetState(state == eNetState::ConnectSucess ? 1
                              : state == eNetState::ConnectFail ? 3
                                                                : 2);
}

} // namespace Orvan
