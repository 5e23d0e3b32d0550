// Where the network tells of replies, of the battle server's connection and of its ping: the client's one bus of
// events.
#pragma once

#include "framework/event/EventDispatcher.h"

namespace network {

using MsgEventHandler = framework::EventDispatcher;

} // namespace network
