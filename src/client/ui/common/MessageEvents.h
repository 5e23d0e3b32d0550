#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
// A dialog or tip has been requested.
inline constexpr Event<> OnShowMessage{"EventDef.OnShowMessage"};
} // namespace framework::EventDef
