// What can be bought beside things: cards, growing up, offers that come and go, and what the first purchase brings.
#pragma once

#include "sandbox/rules/Inventory.h"

#include <vector>

namespace config {
enum class GiftBagTriggerOccasion : int32_t;
}

namespace sandbox {

void Subscribe(Account& account, int32_t subscription);
void ActivateGrowth(Account& account, int32_t grade);
// The reward of its first day can be claimed at once.
void CompleteFirstCharge(Account& account);
// The ascending bags, which hold what this player's things need; he has seen what is in them.
base::OrderedMap<int32_t, GiftBagAscendData> AscendBagsOf(Account& account);
void GiveAscendBag(Account& account, int32_t bag, std::vector<Stuff>& told);

// Offers that wait for something to happen.
void TriggerOffers(Account& account, config::GiftBagTriggerOccasion occasion);
// Whether it may be bought: what belongs to an offer only while that lasts.
bool IsOffered(Account& account, int32_t commodity);

} // namespace sandbox
