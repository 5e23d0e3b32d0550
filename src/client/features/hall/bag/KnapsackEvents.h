#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
// An item has been marked as new, or the player has looked at it.
inline constexpr Event<> OnBagMarksChanged{"KnapsackController.OnBagMarksChanged"};
} // namespace framework::EventDef
