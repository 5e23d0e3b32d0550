#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
class Fodder;
class StuffData;
} // namespace client
namespace config {
enum class ItemChangeReason : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<client::Fodder*> OnFodderChanged{"OnFodderChange"};
inline constexpr Event<client::StuffData*> NewStuff{"StuffEventDef.AddSutffs"};
inline constexpr Event<client::StuffData*> CostStuff{"StuffEventDef.CostStuff"};
inline constexpr Event<client::StuffData*, config::ItemChangeReason> GainStuff{"StuffEventDef.GainStuff"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshKnapsack{"UICMD.RefreshKnapsack"};
} // namespace framework::UICMD
