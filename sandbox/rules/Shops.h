#pragma once

#include "sandbox/rules/Inventory.h"

#include <cstdint>
#include <span>

namespace config {
struct ShopCommodityDefine;
enum class RefreshType : int32_t;
} // namespace config

namespace sandbox {

// The shop's current offers for this player, and the numbers bought.
// A refresh passes the goods that it replaces, so that others are drawn.
Shop ShopOf(Account& account, int32_t id, std::vector<ShopCommodity> replaced = {});
// Returns the shop that currently offers the commodity, or 0.
int32_t FindShop(Account& account, int32_t commodity);
// Whether the player can still buy the commodity in this shop.
bool IsOnSale(Account& account, int32_t shop, const config::ShopCommodityDefine& commodity);
// Records a purchase and gives the player the items with all bonuses. The caller has already taken the payment.
void Deliver(Account& account, int32_t shop, const config::ShopCommodityDefine& commodity, std::vector<Stuff>& granted);

// Makes commodities available again that the player has bought as often as possible.
void Restock(Account& account, std::span<const int32_t> commodities);

// The time of the next refresh of this type; 0: never.
int64_t NextRefresh(config::RefreshType type);

} // namespace sandbox
