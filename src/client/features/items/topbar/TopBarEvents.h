/*
 * Declares two top bar events, which are raised and heard without arguments.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> RefreshTopBar{"TopBarEventDef.RefreshTopBar"};
inline constexpr Event<> TryShowVorlaCoinTopBar{"HallEventDef.TryShowVorlaCoinTopBar"};
} // namespace framework::EventDef
