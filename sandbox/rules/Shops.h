#pragma once

#include "sandbox/rules/Inventory.h"

#include <cstdint>

namespace config {
struct ShopCommodityDefine;
enum class RefreshType : int32_t;
} // namespace config

namespace sandbox {

// What a shop offers this player now, and what he bought of it.
Shop ShopOf(Account& account, int32_t id);
// The shop that has it on offer, or 0.
int32_t FindShop(Account& account, int32_t commodity);
// Whether the shop still sells it to this player.
bool IsOnSale(Account& account, int32_t shop, const config::ShopCommodityDefine& commodity);
// Notes the purchase and hands over what was bought, with all that comes with it. It has been paid.
void Deliver(Account& account, int32_t shop, const config::ShopCommodityDefine& commodity, std::vector<Stuff>& told);

// When something that refreshes so is new again; 0: never.
int64_t NextRefresh(config::RefreshType type);

} // namespace sandbox
