/*
 * Plays the server's side of a TCP connection in tests, over real sockets on the loopback.
 * GameServer listens, Accept hands out a Peer that owns one connection, and Frame makes bytes for
 * it to write with the program's own SendMessage. Accepting and reading block, but for no longer
 * than kPatience at a time.
 */
#pragma once

#include <netinet/in.h>
#include <unistd.h>

#include "io/net/BufferQueue.h"
#include "io/net/MsgPacket.h"
#include "support/KernelFixture.h"

namespace Orvan {

inline Bytes BytesOf(std::string_view text) {
    return Bytes(text.begin(), text.end());
}

inline void LimitWait(int descriptor) {
    const timeval limit{kPatience.count(), 0};
    setsockopt(descriptor, SOL_SOCKET, SO_RCVTIMEO, &limit, sizeof(limit));
}

// A frame as the other side of the connection writes it.
inline Bytes Frame(const std::string& typeName, const Bytes& body = {}, std::uint16_t code3 = 0,
                   std::uint64_t pid = 0, std::uint32_t connectId = 0) {
    SendMessage message;
    message.typeName = typeName;
    message.message = body;
    message.code3 = code3;
    message.pid = pid;
    message.connectId = connectId;
    BufferQueue queue;
    message.SerializeTo(queue);
    Bytes frame(queue.Length());
    queue.ReadBytes(frame);
    return frame;
}

// The server's end of one connection.
class Peer {
public:
    explicit Peer(int descriptor) : mDescriptor(descriptor) { LimitWait(mDescriptor); }
    // The source is left with -1, so that its destructor does not close the connection a second
    // time.
    Peer(Peer&& other) : mDescriptor(std::exchange(other.mDescriptor, -1)) {}
    ~Peer() { Close(); }

    void Write(std::span<const std::uint8_t> bytes) {
        while (!bytes.empty()) {
            // One send may take only a part, hence the loop. MSG_NOSIGNAL turns a closed
            // connection into an error that the assertion reports, where SIGPIPE would end the
            // process.
            const ssize_t count = ::send(mDescriptor, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            ASSERT_GT(count, 0);
            bytes = bytes.subspan(static_cast<std::size_t>(count));
        }
    }

    Bytes Read(std::size_t count) {
        Bytes bytes(count);
        // Waits for all `count` bytes. The end of the stream or the time limit can leave fewer,
        // and an error's -1 becomes an empty result.
        const ssize_t got = ::recv(mDescriptor, bytes.data(), count, MSG_WAITALL);
        bytes.resize(static_cast<std::size_t>(std::max<ssize_t>(got, 0)));
        return bytes;
    }

    // Empty at the end of the stream.
    Bytes ReadFrame() {
        Bytes frame = Read(4);
        if (frame.size() < 4) return {};
        // The first three bytes are the length of what follows the head, lowest first: 44, 1, 0
        // means 44 + 256 = 300, so the frame has 304 bytes. The fourth byte is kept but is no part
        // of the length.
        const Bytes rest = Read(frame[0] | frame[1] << 8 | frame[2] << 16);
        frame.insert(frame.end(), rest.begin(), rest.end());
        return frame;
    }

    void Close() {
        if (mDescriptor >= 0) ::close(std::exchange(mDescriptor, -1));
    }

private:
    int mDescriptor;
};

// Listens on a free port of the loopback.
class GameServer {
public:
    static constexpr int kQueue = 8; // one more can wait to be accepted

    GameServer() : mListener(::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        mAddress.sin_family = AF_INET;
        mAddress.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        // On Linux the receive limit holds for accept too.
        LimitWait(mListener);
        socklen_t size = sizeof(mAddress);
        // The port is still 0 here, so the system picks a free one; getsockname then writes it
        // into mAddress, where Port finds it.
        EXPECT_EQ(::bind(mListener, reinterpret_cast<sockaddr*>(&mAddress), size), 0);
        EXPECT_EQ(::listen(mListener, kQueue), 0);
        ::getsockname(mListener, reinterpret_cast<sockaddr*>(&mAddress), &size);
    }

    ~GameServer() { Close(); }
    int Port() const { return ntohs(mAddress.sin_port); }
    // A failed or late accept gives a Peer with -1, whose reads are empty.
    Peer Accept() { return Peer(::accept(mListener, nullptr, nullptr)); }

    // Ends only the listening; a Peer already handed out stays open.
    void Close() {
        if (mListener >= 0) ::close(std::exchange(mListener, -1));
    }

private:
    int mListener;
    sockaddr_in mAddress{};
};

} // namespace Orvan
