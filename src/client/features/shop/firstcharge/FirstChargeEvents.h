/*
 * Names the command sent after a first-charge reward is claimed.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> GetFirstGiftSuccess{"UICMD.GetFirstGiftSuccess"};
} // namespace framework::UICMD
