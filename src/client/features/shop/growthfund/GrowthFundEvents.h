/*
 * Declares the command that redraws the growth fund window after a grade's activation.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshGrowthRewardView{"UICMD.RefreshGrowthRewardView"};
} // namespace framework::UICMD
