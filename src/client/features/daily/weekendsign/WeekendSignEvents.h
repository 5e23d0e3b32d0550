/*
 * Declares the command on which the weekend page redraws its rewards and privilege texts.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshWeekendSignView{"UICMD.RefreshWeekendSignView"};
} // namespace framework::UICMD
