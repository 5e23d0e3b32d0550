/*
 * Declares the command, without arguments, that ShareController sends after a claim.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshShare{"UICMD.RefreshShare"};
} // namespace framework::UICMD
