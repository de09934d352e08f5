#include "io/net/Socket.h"

#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <unistd.h>

#include <fmt/format.h>

#include <cerrno>
#include <cstring>
#include <system_error>

#include "base/Error.h"

namespace Orvan {
namespace {

[[noreturn]] void Fail(const std::string& what, int code) {
    throw Error(what + ": " + std::generic_category().message(code));
}

} // namespace

EndPoint EndPoint::Resolve(const std::string& host, int port) {
    if (port < 0 || port > UINT16_MAX) throw IndexRange("port " + std::to_string(port));
    addrinfo hints{};
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* found = nullptr;
    if (const int code = getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &found)) {
        throw Error("cannot resolve " + host + ": " + gai_strerror(code));
    }
    EndPoint result;
    std::memcpy(&result.address, found->ai_addr, found->ai_addrlen);
    result.length = found->ai_addrlen;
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

Socket::Socket(const EndPoint& remote)
    : mRemote(remote),
      mDescriptor(::socket(remote.address.ss_family, SOCK_STREAM | SOCK_CLOEXEC, IPPROTO_TCP)) {
    if (mDescriptor < 0) Fail("no socket", errno);
    const int on = 1;
    setsockopt(mDescriptor, IPPROTO_TCP, TCP_NODELAY, &on, sizeof(on));
    const timeval limit{kConnectSeconds, 0}; // holds for connecting too
    setsockopt(mDescriptor, SOL_SOCKET, SO_SNDTIMEO, &limit, sizeof(limit));
}

Socket::~Socket() {
    ::close(mDescriptor);
}

void Socket::Connect() {
    if (::connect(mDescriptor, reinterpret_cast<const sockaddr*>(&mRemote.address), mRemote.length) < 0) {
        Fail("cannot connect to " + mRemote.ToText(), errno == EINPROGRESS ? ETIMEDOUT : errno);
    }
}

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
