/*
 * Declares the event that hands a PingInfo to its listeners, needing only the forward declaration.
 */
#pragma once

#include "framework/event/Event.h"

namespace network {
struct PingInfo;
}

namespace framework::EventDef {
inline constexpr Event<network::PingInfo> OnOperationPingChange{"OnOperationPingChange"};
} // namespace framework::EventDef
