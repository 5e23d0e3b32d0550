/*
 * Declares the events and commands through which shop logic and shop views reach each other
 * without including one another. The template arguments fix what a listener receives, so changing
 * one means changing its senders and listeners together.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
// A forward declaration is enough, as the event only carries a pointer.
class Commodity;
}

namespace framework::EventDef {
inline constexpr Event<> OnPackShopStateChanged{"OnPackShopStateChanged"};
inline constexpr Event<client::Commodity*> PurchasedCommodity{"ShopEventDef.PurchasedCommodity"};
inline constexpr Event<> RefreshCommodity{"ShopEventDef.RefreshCommodity"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<int32_t> ScrollToShopID{"UICMD.ScrollToShopID"};
inline constexpr Command<int32_t> RefreshShopLabel{"UICMD.RefreshShopLabel"};
inline constexpr Command<int32_t, int32_t> ShopMainJumpTo{"UICMD.ShopMainJumpTo"};
inline constexpr Command<> OnPackageShopCumulativeDataUpdate{"UICMD.OnPackageShopCumulativeDataUpdate"};
inline constexpr Command<int32_t> SwitchPackageShopViewType{"UICMD.SwitchPackageShopViewType"};
} // namespace framework::UICMD
