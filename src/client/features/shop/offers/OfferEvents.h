#pragma once

#include "framework/event/Event.h"

namespace client {
class TriggerGift;
}

namespace framework::EventDef {
// With the id of the piggy bank that a gift sells.
inline constexpr Event<int32_t> PiggyBankOffered{"EventDef.PiggyBankOffered"};
inline constexpr Event<client::TriggerGift*> TriggerGiftOpened{"EventDef.TriggerGiftOpened"};
inline constexpr Event<client::TriggerGift*> TriggerGiftClosed{"EventDef.TriggerGiftClosed"};
} // namespace framework::EventDef
