/*
 * Tests the game's connection against a local server that reads and writes raw frames. Incoming
 * messages and news of the connection both reach the scripts through one function, which the
 * fixture replaces to record them in order: "1" stands for a connection made and "2" for one that
 * failed or ended. Sent messages are numbered and held until answered; NetReconnection::ReConnect
 * queues the held ones again, and OnUpdate moves data in both directions. The numbers and held
 * messages are shared by the whole process, so tests work from the current number or start a fresh
 * process.
 */
#include "io/net/CompNetwork.h"

#include <gmock/gmock.h>

#include "core/modules/Facade.h"
#include "core/modules/FakeScripts.h"
#include "core/util/Util.h"
#include "core/util/UtilClick.h"
#include "engine/device/Console.h"
#include "io/net/NetReconnection.h"
#include "support/GameServer.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class CompNetworkTest : public KernelFixture {
protected:
    void SetUp() override {
        KernelFixture::SetUp();
        mNetwork = Gamer::Scene().AddComponent<CompNetwork>();
        // The handler runs after the entry is recorded and inside the delivery itself, so a test
        // can close, reconnect or throw at that very moment.
        Facade::SetNetFunction(FakeFunction([this](const ValueList& arguments) {
            const auto record = arguments[0].AsShared<MsgPacket>();
            // News of the connection by their numbers, messages by their names.
            mSeen.push_back(record->type ? std::to_string(record->type) : record->typeName);
            mBody = record->GetMessage();
            if (mHandler) mHandler(mSeen.back());
        }));
    }

    void TearDown() override {
        // Held messages would otherwise be sent again in the next test. The script function refers
        // to this fixture and must not outlive it.
        NetReconnection::Clear();
        KernelFixture::TearDown();
        Facade::SetNetFunction({});
    }

    // Runs frames until the scripts have been called so often.
    void Await(std::size_t calls) {
        KernelFixture::Await([&] {
            if (mSeen.size() < calls) mNetwork->OnUpdate();
            return mSeen.size() >= calls;
        });
    }

    // The blanks around the address are there on purpose: Connect has to cope with them.
    void Connect() { mNetwork->Connect(" 127.0.0.1 ", mServer.Port()); }

    GameServer mServer;
    Ref<CompNetwork> mNetwork;
    std::vector<std::string> mSeen;
    Bytes mBody;
    std::function<void(const std::string& what)> mHandler;
};

TEST_F(CompNetworkTest, CarriesOnAfterALostConnection) {
    NetReconnection::GetAutoId(); // the very first message has a rule of its own
    Connect();
    Peer first = mServer.Accept();
    for (const char* name : {"Login", "Move", "HeartBeatReq", "Chat"})
        mNetwork->Send(name, BytesOf("body of " + std::string(name)));
    mNetwork->OnUpdate();
    const Bytes login = first.ReadFrame(), move = first.ReadFrame(), beat = first.ReadFrame(),
                chat = first.ReadFrame();
    // Bytes 16 and 17 of a frame hold the message number, low byte first.
    EXPECT_EQ(move[16], login[16] + 1);

    mHandler = [&](const std::string& what) {
        if (what == "2") Connect();
    };
    const auto moveId = static_cast<std::uint16_t>(move[16] | move[17] << 8);
    first.Write(Frame("MoveAck", {}, moveId, 77, 5));
    // Only 30 bytes of this frame are sent, less than its header, since the length of the name
    // stands at byte 34. It must neither be delivered nor be joined to data of the next
    // connection.
    const Bytes lost = Frame("Lost", BytesOf("half"));
    first.Write(std::span(lost).first(30));
    first.Close();
    Await(4);
    EXPECT_THAT(mSeen, ElementsAre("1", "MoveAck", "2", "1"));
    EXPECT_EQ(Util::GetPid(), "77");
    EXPECT_TRUE(UtilClick::IsConnected());

    Peer second = mServer.Accept();
    // Queues the held messages before "Next" is sent. Move has been answered and heartbeats are
    // not held, so Login and Chat come again, byte for byte, and "Next" follows with the 77 and 5
    // taken from the server's answer.
    NetReconnection::ReConnect();
    mNetwork->Send("Next", {});
    mNetwork->OnUpdate();
    EXPECT_EQ(second.ReadFrame(), login);
    EXPECT_EQ(second.ReadFrame(), chat);
    const auto nextId = static_cast<std::uint16_t>((chat[16] | chat[17] << 8) + 1);
    EXPECT_EQ(second.ReadFrame(), Frame("Next", {}, nextId, 77, 5));

    Bytes body(100'000);
    for (std::size_t i = 0; i < body.size(); ++i)
        body[i] = static_cast<std::uint8_t>(i * 31 / 7);
    const Bytes large = Frame("Large", body);
    std::size_t sent = 0;
    // The pieces grow from 1 to 7, 37, 187 bytes and so on, with an update after each, so that the
    // frame is split within its header as well as its body and has to be put together over many
    // updates.
    for (std::size_t piece = 1; sent < large.size(); piece = piece * 5 + 2) {
        const std::size_t count = std::min(piece, large.size() - sent);
        second.Write(std::span(large).subspan(sent, count));
        sent += count;
        mNetwork->OnUpdate();
    }
    Await(5);
    EXPECT_EQ(mSeen.back(), "Large");
    EXPECT_EQ(mBody, body);

    mNetwork->Close();
    EXPECT_TRUE(second.ReadFrame().empty());
    for (int i = 0; i < 20; ++i) {
        mNetwork->OnUpdate();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    EXPECT_EQ(mSeen.size(), 5u); // a wanted end is no news
}

TEST_F(CompNetworkTest, DeliversWhatCameBeforeTheEnd) {
    Connect();
    Peer peer = mServer.Accept();
    for (const char* name : {"A", "B", "Kicked"})
        peer.Write(Frame(name));
    peer.Close();
    // Sending to a peer that has gone may fail, but the news of the end must still wait until the
    // three received messages have been delivered.
    mNetwork->Send("TooLate", {});
    Await(5);
    EXPECT_THAT(mSeen, ElementsAre("1", "A", "B", "Kicked", "2"));
    EXPECT_FALSE(mNetwork->IsConnect());
}

TEST_F(CompNetworkTest, TellsAFailedConnectOnce) {
    EXPECT_THROW(mNetwork->Send("Early", {}), NullReference);
    EXPECT_EQ(mNetwork->GetNetState(), eNetState::Null);
    mServer.Close();
    // A refused connection is told to the scripts as "2", and the update after it must not tell it
    // again. A host that cannot be resolved throws instead and adds no news.
    Connect();
    mNetwork->OnUpdate();
    EXPECT_THAT(mSeen, ElementsAre("2"));
    EXPECT_FALSE(mNetwork->IsConnect());
    EXPECT_THROW(mNetwork->Connect("no such host", 1), Error);
    EXPECT_EQ(mSeen.size(), 1u);
}

TEST_F(CompNetworkTest, TriesAllAddressesOfAHost) {
    const auto at = [](const char* address, const GameServer& server) {
        return EndPoint::Resolve(address, server.Port()).front();
    };
    GameServer busy; // the system drops what comes to a full queue, as a dead route does
    std::vector<std::unique_ptr<Socket>> queue;
    // One connection more than kQueue, none of them accepted, fills the queue of the listening
    // socket. The sockets are kept so that their places stay taken.
    for (int i = 0; i <= GameServer::kQueue; ++i)
        queue.emplace_back(new Socket({at("127.0.0.1", busy)}))->Connect();
    const EndPoint silent = at("127.0.0.1", busy), refusing = at("127.0.0.2", busy);
    const EndPoint living = at("127.0.0.1", mServer);

    // The refused address fails at once and the silent one gives no answer at all, so Connect has
    // to give up on it by itself to reach the third.
    Socket found({refusing, silent, living});
    found.Connect();
    EXPECT_EQ(found.Remote().ToText(), living.ToText());
    mServer.Accept().Write(BytesOf("hi"));
    Bytes answer(2);
    EXPECT_EQ(found.Receive(answer), 2u);

    Socket lost({refusing, refusing});
    const std::string failure = refusing.ToText() + ": Connection refused";
    EXPECT_THAT([&] { lost.Connect(); },
                testing::ThrowsMessage<Error>("cannot connect to " + failure + ", " + failure));
}

TEST_F(CompNetworkTest, DisconnectsAfterABadFrameOrAFailedHandler) {
    mHandler = [](const std::string& what) {
        if (what == "Poison") throw ScriptException("broken");
    };
    // Carries 77 and 5 although its name length is wrong. Both numbers must still be 0 at the end,
    // so nothing may be taken from a frame that turns out to be broken.
    Bytes broken = Frame("Broken", {}, 0, 77, 5);
    broken[34] = 99; // the length of the name
    // Five zero bytes are less than a header, yet they have to end the connection instead of
    // waiting for more.
    for (const Bytes& frame : {Bytes(5, 0), broken, Frame("Poison")}) {
        mSeen.clear();
        Connect();
        Peer peer = mServer.Accept();
        peer.Write(frame);
        KernelFixture::Await([&] {
            mNetwork->OnUpdate();
            return mSeen.back() == "2";
        });
        EXPECT_TRUE(peer.ReadFrame().empty());
        EXPECT_EQ(mNetwork->pid + mNetwork->connectId, 0u);
    }
}

// "Behind" arrives on the same connection right after the message whose handler closes or replaces
// it. It must be dropped, and in the second round it must not turn up on the new connection
// either.
TEST_F(CompNetworkTest, MayBeClosedOrReplacedByItsHandler) {
    mHandler = [&](const std::string& what) {
        if (what == "Close") mNetwork->Close();
        if (what == "Move") Connect();
    };
    for (const char* name : {"Close", "Move"}) {
        mSeen.clear();
        Connect();
        Peer peer = mServer.Accept();
        peer.Write(Frame(name));
        peer.Write(Frame("Behind"));
        Await(2);
        EXPECT_TRUE(peer.ReadFrame().empty());
    }
    Peer next = mServer.Accept();
    next.Write(Frame("Hello"));
    Await(4);
    EXPECT_THAT(mSeen, ElementsAre("1", "Move", "1", "Hello"));
}

TEST_F(CompNetworkTest, DropsAMessageThatCannotBeSent) {
    Connect();
    // Connect gets the component's own fields as arguments, so it has to use them before it resets
    // them. Replacing a connection gives a second "1" but no "2".
    mNetwork->Connect(mNetwork->ip, mNetwork->port);
    mNetwork->Send("Held", {});
    // Send itself reports "2" for a name this long, as no update has run yet. The connection lives
    // on and the message is not held: the peer reads "Held" twice, once as first sent and once as
    // repeated.
    mNetwork->Send(std::string(70'000, 'x'), {});
    EXPECT_THAT(mSeen, ElementsAre("1", "1", "2"));
    // Connections are accepted in the order they were made, so this takes the replaced one out of
    // the way.
    mServer.Accept();
    Peer peer = mServer.Accept();
    NetReconnection::ReConnect();
    mNetwork->OnUpdate();
    const Bytes held = peer.ReadFrame();
    EXPECT_FALSE(held.empty());
    EXPECT_EQ(peer.ReadFrame(), held);
}

TEST_F(CompNetworkTest, HoldsMessagesInTheirOrderUntilTheyAreAnswered) {
    Connect();
    Peer peer = mServer.Accept();
    // GetAutoId uses up a number, so "One" gets the next one, and the answer sent under it frees
    // "One" alone. "Unasked" carries 0 and frees nothing.
    const auto first = static_cast<std::uint16_t>(NetReconnection::GetAutoId() + 1);
    const auto isHeldAgain = [&](std::initializer_list<const char*> names) {
        NetReconnection::ReConnect();
        mNetwork->OnUpdate();
        for (const char* name : names)
            EXPECT_THAT(std::string(AsText(peer.ReadFrame())), testing::HasSubstr(name));
    };
    for (const char* name : {"One", "Two", "Three"})
        mNetwork->Send(name, {});
    peer.Write(Frame("Answer", {}, first));
    peer.Write(Frame("Unasked"));
    Await(3);
    mNetwork->Send("Four", {}); // where the first one was
    // The peer first reads the four messages as they were sent, then the repeated ones without
    // "One". "Four" has to come last even though it may fill the place that "One" left.
    isHeldAgain({"One", "Two", "Three", "Four", "Two", "Three", "Four"});
}

TEST_F(CompNetworkTest, HandlesManyMessagesInOneUpdate) {
    Connect();
    Peer peer = mServer.Accept();
    Bytes frames;
    for (int i = 0; i < 300; ++i) {
        const Bytes frame = Frame("News");
        frames.insert(frames.end(), frame.begin(), frame.end());
    }
    peer.Write(frames);
    int updates = 0;
    KernelFixture::Await([&] {
        mNetwork->OnUpdate();
        ++updates;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        return mSeen.size() == 301;
    });
    // At one message for each update the 300 frames would take at least 300 updates. The entry for
    // the connection makes it 301 in all.
    EXPECT_LT(updates, 100);
}

// The server sends what nobody has asked for under the number 0, too.
TEST_F(CompNetworkTest, HoldsItsVeryFirstMessageUntilALaterOneIsAnswered) {
    const auto play = [this] {
        const auto answer = [this](Peer& peer, const char* name, std::uint16_t number) {
            const std::size_t calls = mSeen.size();
            peer.Write(Frame(name, {}, number));
            Await(calls + 1);
        };
        Connect();
        Peer first = mServer.Accept();
        mNetwork->Send("Login", {});
        mNetwork->OnUpdate();
        const Bytes login = first.ReadFrame();
        EXPECT_EQ(login, Frame("Login"));
        // Login has the number 0, which a push carries too, so this must not count as its answer.
        answer(first, "Push", 0);

        Connect();
        Peer second = mServer.Accept();
        mNetwork->Send("LoginAgain", {});
        mNetwork->Send("Late", {});
        answer(second, "LoginAgainAck", 1);
        NetReconnection::ReConnect();
        answer(second, "LateAck", 2); // of the first time that it was sent
        NetReconnection::ReConnect();
        mNetwork->Send("Move", {});
        mNetwork->OnUpdate();
        const Bytes late = Frame("Late", {}, 2), move = Frame("Move", {}, 3);
        // LoginAgain and Late as first sent, then Login and Late repeated, then Login alone, then
        // Move. The answers 1 and 2 do not free Login, because those messages had gone out on this
        // connection before Login was repeated. Move goes out after it, so the answer 3 frees both
        // and only "Last" follows.
        for (const Bytes& frame : {Frame("LoginAgain", {}, 1), late, login, late, login, move})
            EXPECT_EQ(second.ReadFrame(), frame);

        answer(second, "MoveAck", 3);
        NetReconnection::ReConnect();
        mNetwork->Send("Last", {});
        mNetwork->OnUpdate();
        EXPECT_EQ(second.ReadFrame(), Frame("Last", {}, 4));
        // Failed checks in the child process do not reach the parent by themselves, so they are
        // turned into the exit code: 0 if all held, otherwise 1.
        std::_Exit(HasFailure());
    };
    GTEST_FLAG_SET(death_test_style, "threadsafe"); // numbers begin with a process
    EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

TEST_F(CompNetworkTest, NumbersMessagesInACircleWithoutZero) {
    int id = NetReconnection::GetAutoId();
    // In a fresh process the first number is 0: 60,000 steps then lead to 60,000, and one more is
    // needed to see it go on with 1.
    for (int i = 0; i < 60'001; ++i) {
        const int next = NetReconnection::GetAutoId();
        ASSERT_EQ(next, id == 60'000 ? 1 : id + 1);
        id = next;
    }
}

TEST_F(CompNetworkTest, EndsWithTheGameWithoutAnError) {
    std::atomic<int> errors = 0;
    const auto old = Console::SetSink(
        [&](ConsoleLevel level, const std::string&) { errors += level == ConsoleLevel::Error; });
    Connect();
    // The peer is kept open so that the end comes from the game's side.
    const Peer peer = mServer.Accept();
    Gamer::Scene().Dispose();
    // The sink refers to the local counter, so the old one is put back before the counter goes.
    Console::SetSink(old);
    EXPECT_EQ(errors, 0);
}

} // namespace
} // namespace Orvan
