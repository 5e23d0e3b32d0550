#pragma once

#include "framework/event/Event.h"

namespace network {
class Message;
}

namespace framework::NetEventDef {
// The game server has refused a request. Raised before the caller gets the reply.
inline constexpr Event<const network::Message&> OnRefused{"NetEventDef.OnRefused"};
} // namespace framework::NetEventDef
