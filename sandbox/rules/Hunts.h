// Caught monsters: the basket, which holds a limited number, and what was caught in the current season.
#pragma once

#include "sandbox/rules/Inventory.h"

namespace sandbox {

// In a full basket, new monsters take the place of the smallest ones.
void Catch(Account& account, int32_t monster, int32_t num);
// The kinds of a region that were caught since the season began.
int32_t KindsOfSeason(Account& account, int32_t region);

} // namespace sandbox
