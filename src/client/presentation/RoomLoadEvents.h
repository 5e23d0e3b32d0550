/*
 * Declares the events sent as a room is loading, loaded and cleaned, each with the room as its
 * first argument.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace battle {
class IRoomInfo;
}
namespace config {
enum class RoomClearEvent : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<battle::IRoomInfo*> RoomLoading{"RoomLoading"};
inline constexpr Event<battle::IRoomInfo*, bool, bool> RoomLoaded{"RoomLoaded"};
inline constexpr Event<battle::IRoomInfo*, bool, config::RoomClearEvent, int32_t> RoomCleaned{"RoomCleaned"};
} // namespace framework::EventDef
