/*
 * Defines one UI command that carries no parameters.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshBag{"UICMD.RefreshBag"};
} // namespace framework::UICMD
