/*
 * Moves bytes between a socket and two queues: the owner's thread sends and parses in `OnUpdate`,
 * while a second thread runs `Receive` and fills `mReceiveQueue`. The two agree through `State`:
 * the second thread may turn `Connected` into `ThreadDisconnect`, and the updates then parse what
 * is left before they tell the loss. `Disposed` is final, since a channel serves one connection.
 */
#include "io/net/TChannelThread.h"

#include <fmt/format.h>

#include "core/SEntity.h"
#include "core/log/Logger.h"
#include "core/log/UtilLog.h"

namespace Orvan {
namespace {

// With less than a whole frame allowed, the thread would wait for room while the parser waits for
// the rest of the frame. The limit is 128 MiB; as it is tested before receiving, one more piece
// can come on top.
constexpr std::size_t kMaxReceived = 2 * std::size_t{PacketParser::kMaxLength}; // holds any frame

constexpr std::chrono::milliseconds kFrameTime(5); // for the messages of one update

} // namespace

TChannelThread::TChannelThread(const std::vector<EndPoint>& remotes, PacketParser& parser,
                               std::function<void(eNetState)> onState)
    : mSocket(remotes),
      mParser(parser),
      OnState(std::move(onState)) {}

void TChannelThread::SetState(ChannelState state) {
    State = state;
    Logger::LogInfo(fmt::format("state {}", EnumName(state)));
}

// Closes before it tells, so a handler finds the channel finished already, and a `Close` of its
// own returns at once.
void TChannelThread::CallState(eNetState state, const std::string& details) {
    Logger::LogInfo(fmt::format("【channel】{}{}", EnumName(state), details));
    if (state != eNetState::ConnectSucess) {
        SetState(ChannelState::Disconnect);
        Close();
    }
    OnState(state);
}

void TChannelThread::Fail(const std::exception& failure, eNetState state) {
    Logger::LogError("error " + FullText(failure));
    if (State == ChannelState::Disposed) return; // a handler has closed it and then failed
    CallState(state, state == eNetState::Error ? std::string(" ") + failure.what() : "");
}

void TChannelThread::Connect() {
    try {
        mSocket.Connect();
        SetState(ChannelState::Connected);
        CallState(eNetState::ConnectSucess, " " + mSocket.Local().ToText() + " " + GetIP().ToText());
        if (State != ChannelState::Connected) return; // closed by a handler
        // Both functions share ownership, so the channel and its socket outlive a session that is
        // dropped while the thread still receives.
        const auto channel = shared_from_this();
        mThread = Gamer::Get<CompThread>()->AddThread([channel](ThreadItem& self) { channel->Receive(self); },
                                                      [channel] { channel->mSocket.Shutdown(); });
        mThread->Start();
    } catch (const std::exception& failure) {
        Fail(failure, eNetState::Error);
    }
}

void TChannelThread::Send(std::span<const std::uint8_t> bytes) {
    const ChannelState state = State;
    Logger::LogError(fmt::format("send {} {}", bytes.size(), EnumName(state)));
    if (state == ChannelState::Connected) mSendQueue.WriteBytes(bytes);
}

void TChannelThread::Close() {
    if (State == ChannelState::Disposed) return;
    SetState(ChannelState::Disposed);
    // Ends a `recv` in which the thread may be blocked; it returns 0 then, and the thread leaves
    // its loop.
    mSocket.Shutdown();
    if (const auto threads = Gamer::Get<CompThread>()) threads->RemoveThread(mThread);
    mThread = nullptr;
    Logger::LogInfo("socket close");
}

void TChannelThread::SendPiece() {
    if (mSendQueue.Length() == 0) return;
    try {
        mSendQueue.AddFirstItemIndex(mSocket.Send(mSendQueue.First()));
    } catch (const std::exception& failure) {
        Logger::LogError("error " + FullText(failure));
        mSocket.Shutdown(); // the thread reports the loss, behind what has still come in
    }
}

void TChannelThread::OnUpdate() {
    // Read once: if the thread ends during the parsing below, its last bytes may come in after
    // `Parse` has returned false. Only a `ThreadDisconnect` seen here proves that nothing more
    // will come, so otherwise the news waits for the next update.
    const ChannelState state = State;
    if (state != ChannelState::Connected && state != ChannelState::ThreadDisconnect) return;
    try {
        if (state == ChannelState::Connected) SendPiece();
        const auto end = std::chrono::steady_clock::now() + kFrameTime;
        while (mParser.Parse(mReceiveQueue)) {
            if (State == ChannelState::Disposed || std::chrono::steady_clock::now() > end) return;
        }
        if (state == ChannelState::ThreadDisconnect) CallState(eNetState::Disconnect);
    } catch (const std::exception& failure) {
        Fail(failure, eNetState::Disconnect);
    }
}

void TChannelThread::Receive(ThreadItem& self) {
    const auto isLost = [&] { return self.Running && State == ChannelState::Connected; };
    try {
        while (self.Running) {
            std::span<std::uint8_t> room;
            {
                std::lock_guard guard(mReceiveQueue.lock);
                if (mReceiveQueue.Length() <= kMaxReceived) room = mReceiveQueue.Last();
            }
            // An empty span must not reach `recv` either, whose 0 would be taken for the end of
            // the stream.
            if (room.empty()) { // the server sends faster than the frames are handled: let it wait
                self.Sleep(5);
                continue;
            }
            const std::size_t count = mSocket.Receive(room); // the reader doesn't look there yet
            if (count == 0) break;
            {
                std::lock_guard guard(mReceiveQueue.lock);
                mReceiveQueue.AddLastItemIndex(count);
            }
            self.Sleep(5);
        }
        if (isLost()) Logger::LogError("receive zero");
    } catch (const std::exception& failure) {
        if (isLost()) UtilLog::LogError("deserialize error ex " + FullText(failure));
    }
    // A channel that has been closed meanwhile stays closed.
    auto connected = ChannelState::Connected;
    // With a plain store, a `Close` on the other thread just before it would have its `Disposed`
    // overwritten, and `OnUpdate` would go on with a closed channel.
    if (!State.compare_exchange_strong(connected, ChannelState::ThreadDisconnect)) {
        UtilLog::LogInfo("receive close ");
    }
}

} // namespace Orvan
