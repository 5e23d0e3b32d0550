/*
 * Declares the price refresh event, whose listeners get a string by reference.
 */
#pragma once

#include "framework/event/Event.h"

#include <string>

namespace framework::EventDef {
inline constexpr Event<const std::string&> CommodityIabPriceRefresh{"ShopEventDef.CommodityIabPriceRefresh"};
} // namespace framework::EventDef
