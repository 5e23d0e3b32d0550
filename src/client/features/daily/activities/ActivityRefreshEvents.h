/*
 * Defines the command that tells open views to refresh their activities.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshActivity{"UICMD.RefreshActivity"};
} // namespace framework::UICMD
