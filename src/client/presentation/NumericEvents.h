/*
 * Declares the event that carries a BattleFigureDesc, which is only forward-declared here.
 */
#pragma once

#include "framework/event/Event.h"

namespace client {
struct BattleFigureDesc;
}

namespace framework::EventDef {
inline constexpr Event<client::BattleFigureDesc> CreateNumeric{"CreateNumeric"};
} // namespace framework::EventDef
