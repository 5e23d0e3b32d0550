/*
 * Declares the argument-free command that makes shop views redraw.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshShop{"UICMD.RefreshShop"};
} // namespace framework::UICMD
