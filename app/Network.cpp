/*
 * Judges by the server's address and the computer's network interfaces whether a request has a
 * chance, without sending one.
 */
#include "Network.h"

#include <memory>

#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>

namespace Orvan {
namespace {

bool IsForOthers(const ifaddrs& entry) {
    constexpr unsigned kReady = IFF_UP | IFF_RUNNING;
    // An interface may be listed without an address, so that is tested before its family is read.
    if (!entry.ifa_addr || (entry.ifa_flags & kReady) != kReady || (entry.ifa_flags & IFF_LOOPBACK))
        return false;
    if (entry.ifa_addr->sa_family == AF_INET) return true;
    // Every device gives itself one of the local ones.
    return entry.ifa_addr->sa_family == AF_INET6 &&
           !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(entry.ifa_addr)->sin6_addr);
}

} // namespace

bool IsReachable(const std::string& server) {
    // Sought together with the end of the scheme, so that "127." further inside another address
    // doesn't count.
    for (const char* own : {"://localhost", "://127.", "://[::1]"})
        if (server.find(own) != server.npos) return true;
    ifaddrs* first = nullptr;
    if (getifaddrs(&first) != 0) return true; // nobody knows: requests will tell
    // Frees the whole list on either return below.
    const std::unique_ptr<ifaddrs, decltype(&freeifaddrs)> all(first, &freeifaddrs);
    for (const ifaddrs* entry = first; entry; entry = entry->ifa_next)
        if (IsForOthers(*entry)) return true;
    return false;
}

} // namespace Orvan
