// Random rewards, for levels, capsule machines, lucky draws, wheels and gift packs.
#pragma once

#include "sandbox/rules/Inventory.h"

#include <functional>

namespace config {
struct BagDefine;
}

namespace sandbox {

// Returns a weight factor for a row of a bag, for this player; 1 has no effect.
using Favour = std::function<double(const config::BagDefine&)>;

// Draws from a jackpot. After enough draws without success, its guaranteed prize is given instead.
GoodsList Draw(Account& account, int32_t jackpot, const Favour& favour = {});
// The number of unsuccessful draws that count towards a guaranteed prize.
int32_t LuckOf(Account& account, int32_t jackpot);
void ForgetLuck(Account& account, int32_t jackpot);

} // namespace sandbox
