/*
 * Declares the commands by which idle production and its events announce changes to whoever
 * listens. Only AfkRefreshSlot carries a value, the team type; for the others, listeners have to
 * read the new state themselves.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace config {
enum class AfkTeamType : int32_t;
}

namespace framework::UICMD {
inline constexpr Command<> AFKEventStateChange{"UICMD.AFKEventStateChange"};
inline constexpr Command<> AfkUnlockStateChanged{"UICMD.AfkUnlockStateChanged"};
inline constexpr Command<config::AfkTeamType> AfkRefreshSlot{"UICMD.AfkRefreshSlot"};
inline constexpr Command<> AfkRefreshProduction{"UICMD.AfkRefreshProduction"};
inline constexpr Command<> AfkProjectUpgrade{"UICMD.AfkProjectUpgrade"};
inline constexpr Command<> AfkAccelerateSuccess{"UICMD.AfkAccelerateSuccess"};
inline constexpr Command<> AfkAdAccelerateReady{"UICMD.AfkAdAccelerateReady"};
} // namespace framework::UICMD
