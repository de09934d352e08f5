#include <fmt/format.h>
#include <gmock/gmock.h>

#include "io/net/PacketParser.h"
#include "support/GameServer.h"

namespace Orvan {
namespace {

using testing::ElementsAre;

class FrameTest : public testing::Test {
protected:
    void Feed(std::span<const std::uint8_t> bytes) {
        mQueue.WriteBytes(bytes);
        while (mParser.Parse(mQueue)) {
        }
    }

    std::vector<std::string> mSeen;
    BufferQueue mQueue;
    PacketParser mParser{[this](const MsgPacketPtr& m) {
        mSeen.push_back(fmt::format("{} {} {} {} {} {} {} {} {} {}:{}", m->type, m->len, m->pid, m->code1,
                                    m->code2, m->code3, m->connectId, m->code4, m->code5, m->typeName,
                                    std::string(m->message.begin(), m->message.end())));
    }};
};

const Bytes kFrame = {
    37, 0, 0,   0,                       // len
    8,  7, 6,   5,    4,    3,   2,   1, // pid
    1,  0, 2,   0,    3,    1,           // code1 to code3
    4,  0, 0,   1,                       // connectId
    5,  0, 0,   0,                       // code4
    6,  0, 0,   0,    0,    0,   0,   0, // code5
    3,  0, 'H', 0xC3, 0xA9, 'o', 'k',    // type name and body
};
const char* const kText = "0 37 72623859790382856 1 2 259 16777220 5 6 H\xC3\xA9:ok";

TEST_F(FrameTest, HasAFixedLayout) {
    SendMessage message;
    message.pid = 0x0102030405060708;
    message.code1 = 1;
    message.code2 = 2;
    message.code3 = 259;
    message.connectId = 16777220;
    message.code4 = 5;
    message.code5 = 6;
    message.typeName = "H\xC3\xA9";
    message.message = {'o', 'k'};
    message.SerializeTo(mQueue);
    Bytes written(mQueue.Length());
    mQueue.ReadBytes(written);
    EXPECT_EQ(written, kFrame);
}

TEST_F(FrameTest, IsReadHoweverItIsSplit) {
    // A start near the end of a chunk makes the frame cross it.
    Bytes skipped(BufferQueue::mChunkSize - 20);
    mQueue.WriteBytes(skipped);
    mQueue.ReadBytes(skipped);
    for (std::size_t split = 0; split <= kFrame.size(); ++split) {
        Feed(std::span(kFrame).first(split));
        Feed(std::span(kFrame).subspan(split));
        EXPECT_THAT(mSeen, ElementsAre(kText)) << split;
        mSeen.clear();
    }
}

TEST_F(FrameTest, TakesOneFramePerTwoSteps) {
    const Bytes empty = Frame("");
    EXPECT_EQ(empty.size(), 36u);
    mQueue.WriteBytes(empty);
    mQueue.WriteBytes(kFrame);
    EXPECT_TRUE(mParser.Parse(mQueue) && mParser.Parse(mQueue));
    EXPECT_THAT(mSeen, ElementsAre("0 32 0 0 0 0 0 0 0 :"));
    EXPECT_TRUE(mParser.Parse(mQueue) && mParser.Parse(mQueue));
    EXPECT_THAT(mSeen, ElementsAre("0 32 0 0 0 0 0 0 0 :", kText));
    EXPECT_FALSE(mParser.Parse(mQueue));
}

TEST_F(FrameTest, StaysTheSameForThoseWhoKeepIt) {
    std::vector<MsgPacketPtr> kept;
    PacketParser parser([&](const MsgPacketPtr& message) { kept.push_back(message); });
    for (const char* name : {"A", "B", "C"})
        mQueue.WriteBytes(Frame(name, BytesOf(name)));
    while (parser.Parse(mQueue)) {
    }
    parser.AddNetState(2);
    std::string seen;
    for (const MsgPacketPtr& message : kept)
        seen += fmt::format("{}{}{} ", message->type, message->typeName, AsText(message->message));
    EXPECT_EQ(seen, "0AA 0BB 0CC 2CC ");
}

TEST_F(FrameTest, IsRefusedWhenItsLengthsDisagree) {
    Bytes frame = kFrame;
    frame[0] = 34; // too short for its type name
    EXPECT_THROW(Feed(frame), FormatError);
}

TEST_F(FrameTest, IsRefusedWhenItIsShorterThanItsHead) {
    EXPECT_THROW(Feed(Bytes{31, 0, 0, 0, 0}), FormatError);
    EXPECT_TRUE(mSeen.empty());
}

TEST_F(FrameTest, IsRefusedAbove64MB) {
    EXPECT_NO_THROW(Feed(Bytes{0, 0, 0, 4, 0}));
    BufferQueue queue;
    queue.WriteBytes(Bytes{1, 0, 0, 4, 0});
    PacketParser other{{}};
    EXPECT_THROW(other.Parse(queue), FormatError);
}

TEST_F(FrameTest, WithTooLongATypeNameIsNotWritten) {
    SendMessage message;
    message.typeName.assign(70000, 'x');
    EXPECT_THROW(message.SerializeTo(mQueue), OverflowError);
    EXPECT_EQ(mQueue.Length(), 0u);
}

} // namespace
} // namespace Orvan
