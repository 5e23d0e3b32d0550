/*
 * Defines one UI command without arguments, on which DailySignView redraws.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshDailySignView{"UICMD.RefreshDailySignView"};
} // namespace framework::UICMD
