/*
 * Declares the events that carry start-up progress to the view, and a UI command for changed game
 * functions.
 */
#pragma once

#include "framework/event/Event.h"

namespace client {
// A declaration is enough for the pointer, and LoadMessage.h itself includes this header.
class LoadMessage;
}

namespace framework::EventDef {
inline constexpr Event<client::LoadMessage*> UpdateMsg{"UpdateMsg"};
inline constexpr Event<bool, bool> ProgressAndTipsVisible{"ProgressAndTipsVisible"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> OnGameFunctionStateChange{"UICMD.OnGameFunctionStateChange"};
} // namespace framework::UICMD
