// Whether the machine has a network, and of which kind. A change cuts connections: they would only seem to live on.
#pragma once

#include <string_view>

namespace network {

enum class Reachability { NotReachable, ReachableViaCarrierDataNetwork, ReachableViaLocalAreaNetwork };

// As a server sees it: this machine reaches itself without any network.
Reachability ReachabilityOf(std::string_view host);

} // namespace network
