// Counts what the player looks at while a screen is open. The counts are only logged; nothing leaves the client.
#pragma once

#include "base/Logger.h"
#include "client/debug/LogTag.h"

#include <cstdint>
#include <string_view>

namespace client {

// `log` has a place for the new count: "weapons viewed: {0}".
inline void CountForLog(int32_t& count, std::string_view log) {
    count++;
    GAME_LOG_T(LogTag::EventTrackOutside, log, count);
}

} // namespace client
