/*
 * Resolves host names and opens one TCP connection out of several candidate addresses, racing them
 * with staggered starts. `Connect` works on non-blocking descriptors and makes the winner
 * blocking, after which `Receive` waits, while `Send` asks for no waiting on each call. `Shutdown`
 * wakes a waiting `Receive` but leaves closing to the destructor, so the descriptor's number can't
 * be given to something else meanwhile.
 */
#include "io/net/Socket.h"

#include <fcntl.h>
#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <fmt/format.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <system_error>

#include "base/Error.h"
#include "base/Text.h"

namespace Orvan {
namespace {

[[noreturn]] void Fail(const std::string& what, int code) {
    throw Error(what + ": " + std::generic_category().message(code));
}

constexpr std::chrono::milliseconds kHeadStart(250); // of an address before the next one is tried as well

} // namespace

std::vector<EndPoint> EndPoint::Resolve(const std::string& host, int port) {
    if (port < 0 || port > UINT16_MAX) throw IndexRange("port " + std::to_string(port));
    addrinfo hints{};
    // Without a socket type, an address could be listed once for each type, and `Connect` would
    // try it repeatedly.
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (const int code = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found)) {
        throw Error("cannot resolve " + host + ": " + gai_strerror(code));
    }
    std::vector<EndPoint> result;
    for (const addrinfo* each = found; each; each = each->ai_next) {
        EndPoint& address = result.emplace_back();
        std::memcpy(&address.address, each->ai_addr, each->ai_addrlen);
        address.length = each->ai_addrlen;
    }
    freeaddrinfo(found);
    return result;
}

std::string EndPoint::ToText() const {
    char host[NI_MAXHOST], port[NI_MAXSERV];
    if (getnameinfo(reinterpret_cast<const sockaddr*>(&address), length, host, sizeof(host), port,
                    sizeof(port), NI_NUMERICHOST | NI_NUMERICSERV)) {
        return {};
    }
    return address.ss_family == AF_INET6 ? fmt::format("[{}]:{}", host, port)
                                         : fmt::format("{}:{}", host, port);
}

Socket::~Socket() {
    ::close(mDescriptor);
}

// Each pass starts one more address, asks all open attempts and polls for up to 250 ms, less when
// one of them changes. With three silent addresses the starts are at about 0, 250 and 500 ms, and
// all time out at 4000. An address not begun by then still gets one try without waiting, so a
// failed call lists a reason for each address.
void Socket::Connect() {
    using Clock = std::chrono::steady_clock;
    auto end = Clock::now() + std::chrono::seconds(kConnectSeconds);
    std::vector<pollfd> attempts; // by address; those that have failed have no descriptor
    std::vector<std::string> failures;
    const auto fail = [&](std::size_t i, int code) {
        failures.push_back(mRemotes[i].ToText() + ": " + std::generic_category().message(code));
        ::close(std::exchange(attempts[i].fd, -1));
    };
    while (failures.size() < mRemotes.size()) {
        if (const std::size_t next = attempts.size(); next < mRemotes.size()) {
            const int kind = SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK;
            attempts.push_back({::socket(mRemotes[next].address.ss_family, kind, IPPROTO_TCP), POLLOUT, 0});
            if (attempts[next].fd < 0) fail(next, errno);
        }
        // Rounded up: with 0.4 ms left, `poll` gets 1 and not 0, which would make the loop spin.
        const auto left = std::chrono::ceil<std::chrono::milliseconds>(end - Clock::now());
        for (std::size_t i = 0; i < attempts.size(); ++i) {
            if (attempts[i].fd < 0) continue;
            // The first call begins to connect, later ones ask how that goes.
            const auto* address = reinterpret_cast<const sockaddr*>(&mRemotes[i].address);
            if (::connect(attempts[i].fd, address, mRemotes[i].length) == 0) {
                // `mDescriptor` was -1, so the swap takes the winner off the list, and closing the
                // list can't hit it.
                std::swap(mDescriptor, attempts[i].fd);
                mRemotes = {mRemotes[i]};
                for (const pollfd& other : attempts)
                    ::close(other.fd);
                const int on = 1;
                setsockopt(mDescriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
                fcntl(mDescriptor, F_SETFL, 0); // from now on it waits
                return;
            }
            const bool isUnderWay = errno == EINPROGRESS || errno == EALREADY;
            if (!isUnderWay || left.count() <= 0) fail(i, isUnderWay ? ETIMEDOUT : errno);
        }
        // Nothing is left to wait for. Once the deadline has passed, this is also what keeps
        // `wait` from being negative, which `poll` takes as endless.
        if (failures.size() == attempts.size()) continue;
        const auto wait = static_cast<int>(std::min(left, kHeadStart).count());
        const bool isInterrupted = ::poll(attempts.data(), attempts.size(), wait) < 0;
        if (isInterrupted) end = Clock::now(); // the game is to quit
    }
    throw Error("cannot connect to " + Join(failures, ", "));
}

// May take less than it is given: of 1000 bytes with room for 600 it returns 600, and the caller
// has to offer the other 400 again. A full buffer gives 0. `MSG_NOSIGNAL` makes writing to a
// broken connection an error instead of a signal that would end the program.
std::size_t Socket::Send(std::span<const std::uint8_t> bytes) {
    const ssize_t count = ::send(mDescriptor, bytes.data(), bytes.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
    if (count >= 0) return static_cast<std::size_t>(count);
    if (errno == EAGAIN || errno == EINTR) return 0;
    Fail("cannot send", errno);
}

std::size_t Socket::Receive(std::span<std::uint8_t> dest) {
    for (;;) {
        const ssize_t count = ::recv(mDescriptor, dest.data(), dest.size(), 0);
        if (count >= 0) return static_cast<std::size_t>(count);
        if (errno != EINTR) Fail("cannot receive", errno);
    }
}

void Socket::Shutdown() {
    ::shutdown(mDescriptor, SHUT_RDWR);
}

EndPoint Socket::Local() const {
    EndPoint result;
    result.length = sizeof(result.address);
    getsockname(mDescriptor, reinterpret_cast<sockaddr*>(&result.address), &result.length);
    return result;
}

} // namespace Orvan
