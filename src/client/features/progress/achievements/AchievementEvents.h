/*
 * Declares the event that follows a change of achievement points or claims, and the command that
 * redraws the window.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> OnRewardAchievementGoal{"EventDef.OnRewardAchievementGoal"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshAchievementView{"UICMD.RefreshAchievementView"};
} // namespace framework::UICMD
