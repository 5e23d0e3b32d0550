/*
 * Declares the event that FodderController::Add fires after a change of count, for gains as well
 * as costs.
 */
#pragma once

#include "framework/event/Event.h"

namespace client {
class StuffData;
}

namespace framework::EventDef {
inline constexpr Event<client::StuffData*> CostStuff{"StuffEventDef.CostStuff"};
} // namespace framework::EventDef
