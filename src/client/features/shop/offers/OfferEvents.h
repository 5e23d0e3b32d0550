#pragma once

#include "framework/event/Event.h"

namespace client {
class TriggerGift;
}

namespace framework::EventDef {
inline constexpr Event<client::TriggerGift*> TriggerGiftClosed{"EventDef.TriggerGiftClosed"};
} // namespace framework::EventDef
