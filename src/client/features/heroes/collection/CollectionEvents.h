/*
 * Defines the argument-free command on which brochure views redraw.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> BrochureUpdate{"UICMD.BrochureUpdate"};
} // namespace framework::UICMD
