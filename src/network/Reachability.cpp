/*
 * Finds out which kind of network the machine has by walking its network interfaces, and keeps the
 * answer for a second. Hosts that name this machine are answered without a lookup.
 */
#include "network/Reachability.h"

#include "platform/time/Clock.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <sys/socket.h>

#include <initializer_list>
#include <limits>

namespace network {

namespace {

bool IsCarrier(std::string_view interface) {
    for (const std::string_view prefix : {"wwan", "ppp", "rmnet"})
        if (interface.starts_with(prefix)) return true;
    return false;
}

Reachability Look() {
    ifaddrs* all = nullptr;
    if (getifaddrs(&all) != 0) return Reachability::NotReachable;
    auto best = Reachability::NotReachable;
    for (const ifaddrs* one = all; one; one = one->ifa_next) {
        // An interface may have no address at all, so the pointer is tested before the family is
        // read.
        const bool hasAddress =
            one->ifa_addr && (one->ifa_addr->sa_family == AF_INET || one->ifa_addr->sa_family == AF_INET6);
        const bool isUp = (one->ifa_flags & IFF_RUNNING) && !(one->ifa_flags & IFF_LOOPBACK);
        if (!hasAddress || !isUp) continue;
        const auto kind = IsCarrier(one->ifa_name) ? Reachability::ReachableViaCarrierDataNetwork
                                                   : Reachability::ReachableViaLocalAreaNetwork;
        // The enumerators rise from none over carrier to local network, so with rmnet0 and wlan0
        // both running the local network wins, whatever their order in the list.
        if (kind > best) best = kind;
    }
    freeifaddrs(all);
    return best;
}

bool IsThisMachine(std::string_view host) {
    return host == "localhost" || host == "::1" || host.starts_with("127.");
}

} // namespace

Reachability ReachabilityOf(std::string_view host) {
    if (IsThisMachine(host)) return Reachability::ReachableViaLocalAreaNetwork;
    // Asked each frame, looked up once a second.
    static Reachability known{};
    // Minus infinity makes the first call look up, whatever the clock shows.
    static double lookedAt = -std::numeric_limits<double>::infinity();
    const double now = platform::SystemClock().Seconds();
    if (now - lookedAt >= 1) {
        known = Look();
        lookedAt = now;
    }
    return known;
}

} // namespace network
