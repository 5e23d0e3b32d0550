// Purchases other than items: subscription cards, growth funds, limited offers, and rewards for the first purchase.
#pragma once

#include "sandbox/rules/Inventory.h"

#include <vector>

namespace config {
enum class GiftBagTriggerOccasion : int32_t;
}

namespace sandbox {

void Subscribe(Account& account, int32_t subscription);
void ActivateGrowth(Account& account, int32_t grade);
// The reward of the first day can be claimed immediately.
void CompleteFirstCharge(Account& account);
// Gift bags with materials for ascending the hero's equipment, as far as the player has requested their contents.
base::OrderedMap<int32_t, GiftBagAscendData> AscendBagsOf(Account& account);
void GiveAscendBag(Account& account, int32_t bag, std::vector<Stuff>& granted);

// Starts the offers that are triggered by this occasion.
void TriggerOffers(Account& account, config::GiftBagTriggerOccasion occasion);
// Whether the commodity can be bought. Commodities of an offer are only available while it lasts.
bool IsOffered(Account& account, int32_t commodity);

} // namespace sandbox
