// The network reports replies, the battle connection's state and its ping on the client's event dispatcher.
#pragma once

#include "framework/event/EventDispatcher.h"

namespace network {

using MsgEventHandler = framework::EventDispatcher;

} // namespace network
