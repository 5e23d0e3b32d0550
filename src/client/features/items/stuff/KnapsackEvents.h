/*
 * Defines one UI command without arguments, identified by the string "UICMD.RefreshKnapsack".
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshKnapsack{"UICMD.RefreshKnapsack"};
} // namespace framework::UICMD
