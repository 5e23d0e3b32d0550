/*
 * Declares the event that carries a stock entry after its new count has been stored.
 */
#pragma once

#include "framework/event/Event.h"

namespace client {
class Fodder;
}

namespace framework::EventDef {
inline constexpr Event<client::Fodder*> OnFodderChanged{"OnFodderChange"};
} // namespace framework::EventDef
