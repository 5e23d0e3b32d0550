#pragma once

#include "protocol/AnyMessage.h"
#include "protocol/MessageID.h"

namespace client {

// Reports that the reply to one of the login's initial-data requests has arrived.
void TrackInitData(protocol::MessageID id, const protocol::AnyMessage& request);

} // namespace client
