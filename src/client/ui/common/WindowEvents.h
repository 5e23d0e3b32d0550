/*
 * Defines UI commands without arguments as inline constants, so that all source files including
 * them share one object per command.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> TurnOnMaskInWaitingMaskView{"UICMD.TurnOnMaskInWaitingMaskView"};
inline constexpr Command<> TurnOffMaskInWaitingMaskView{"UICMD.TurnOffMaskInWaitingMaskView"};
inline constexpr Command<> RefreshBlurWnd{"UICMD.RefreshBlurWnd"};
inline constexpr Command<> TransitionViewPlayOver{"UICMD.TransitionViewPlayOver"};
} // namespace framework::UICMD
