/*
 * Defines four UI commands without arguments; the public talent page sends TalentActivated and
 * redraws itself on RefreshPublicTalent.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::UICMD {
inline constexpr Command<> RefreshTalentView{"UICMD.RefreshTalentView"};
inline constexpr Command<> ResetTalent{"UICMD.ResetTalent"};
inline constexpr Command<> TalentActivated{"UICMD.TalentActivated"};
inline constexpr Command<> RefreshPublicTalent{"UICMD.RefreshPublicTalent"};
} // namespace framework::UICMD
