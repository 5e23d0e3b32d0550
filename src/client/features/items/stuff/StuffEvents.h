/*
 * Declares two events that carry a pointer to an item; the second also carries the reason for the
 * change.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
class StuffData;
}
namespace config {
enum class ItemChangeReason : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<client::StuffData*> NewStuff{"StuffEventDef.AddSutffs"};
inline constexpr Event<client::StuffData*, config::ItemChangeReason> GainStuff{"StuffEventDef.GainStuff"};
} // namespace framework::EventDef
