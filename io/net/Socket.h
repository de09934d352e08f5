#pragma once

#include <sys/socket.h>

#include <cstdint>
#include <span>
#include <string>

namespace Orvan {

// An IPv4 or IPv6 address with its port.
struct EndPoint {
    sockaddr_storage address{};
    socklen_t length = 0;

    // The first address of the host; throws `Error` when it has none or the port is none.
    static EndPoint Resolve(const std::string& host, int port);

    std::string ToText() const; // "127.0.0.1:80", "[::1]:80"; empty for no address
};

// A TCP connection. Its descriptor stays open as long as the object lives, so one thread may wait in
// `Receive` while another ends that by `Shutdown`. What the system refuses is thrown as `Error`.
class Socket {
public:
    static constexpr int kConnectSeconds = 10;

    explicit Socket(const EndPoint& remote); // not connected
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    void Connect(); // waits until it is connected, `kConnectSeconds` at most

    std::size_t Send(std::span<const std::uint8_t> bytes); // how many were taken; doesn't wait
    std::size_t Receive(std::span<std::uint8_t> dest);     // waits; 0 at the end of the stream
    void Shutdown();                                       // ends the connection in both directions
    const EndPoint& Remote() const { return mRemote; }
    EndPoint Local() const;

private:
    EndPoint mRemote;
    int mDescriptor;
};

} // namespace Orvan
