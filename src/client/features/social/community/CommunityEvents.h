/*
 * Declares the command that tells views the community entries were refilled.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> OnUpdateCommunitySetting{"UICMD.OnUpdateCommunitySetting"};
} // namespace framework::UICMD
