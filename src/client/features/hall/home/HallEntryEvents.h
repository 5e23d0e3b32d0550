/*
 * View commands without arguments; HallUnlockers hands RefreshHallViewEntryList to the flags for
 * shop and knapsack.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshHallViewEntryList{"UICMD.RefreshHallViewEntryList"};
inline constexpr Command<> UpdateExposurePosition{"UICMD.UpdateExposurePosition"};
} // namespace framework::UICMD
