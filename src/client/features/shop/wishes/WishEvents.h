/*
 * Defines one UI command without arguments, known as UICMD.SetWishList.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> SetWishList{"UICMD.SetWishList"};
} // namespace framework::UICMD
