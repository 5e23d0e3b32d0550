/*
 * Defines two commands without parameters that tell views about shop draws.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> ShopDrawDrawing{"UICMD.ShopDrawDrawing"};
inline constexpr Command<> ShopDrawUnlockStateChanged{"UICMD.ShopDrawUnlockStateChanged"};
} // namespace framework::UICMD
