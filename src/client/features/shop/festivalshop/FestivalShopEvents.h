/*
 * Names the event and the commands by which an ended advert cooldown, the hall's entry and an open
 * shop window are told to refresh or close.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> AdCommodityArrivalRefreshTime{"EventDef.AdCommodityArrivalRefreshTime"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshHallViewFestivalShopEntry{"UICMD.RefreshHallViewFestivalShopEntry"};
inline constexpr Command<> FestivalShopAborted{"UICMD.FestivalShopAborted"};
inline constexpr Command<> CloseFestivalShopView{"UICMD.CloseFestivalShopView"};
} // namespace framework::UICMD
