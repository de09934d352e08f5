#pragma once

#include <sys/socket.h>

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace Orvan {

// An IPv4 or IPv6 address with its port.
struct EndPoint {
    sockaddr_storage address{};
    socklen_t length = 0;

    // All addresses of the host, the best first; throws `Error` when it has none or the port is none.
    static std::vector<EndPoint> Resolve(const std::string& host, int port);

    std::string ToText() const; // "127.0.0.1:80", "[::1]:80"; empty for no address
};

// A TCP connection. Once connected, its descriptor stays open as long as the object lives, so one thread may
// wait in `Receive` while another ends that by `Shutdown`. What the system refuses is thrown as `Error`.
class Socket {
public:
    static constexpr int kConnectSeconds = 4;

    explicit Socket(const std::vector<EndPoint>& remotes) : mRemotes(remotes) {} // not connected
    ~Socket();
    Socket(const Socket&) = delete;
    Socket& operator=(const Socket&) = delete;

    // Waits until one of the addresses is connected, `kConnectSeconds` at most. Each has a short head start
    // before the next one is tried as well, so that one that never answers costs little time.
    void Connect();

    std::size_t Send(std::span<const std::uint8_t> bytes); // how many were taken; doesn't wait
    std::size_t Receive(std::span<std::uint8_t> dest);     // waits; 0 at the end of the stream
    void Shutdown();                                       // ends the connection in both directions
    const EndPoint& Remote() const { return mRemotes.front(); }
    EndPoint Local() const;

private:
    std::vector<EndPoint> mRemotes; // once connected, only that one
    int mDescriptor = -1;
};

} // namespace Orvan
