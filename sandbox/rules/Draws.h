// Whatever is left to chance: levels, capsule machines, draws and wheels, parcels.
#pragma once

#include "sandbox/rules/Inventory.h"

#include <functional>

namespace config {
struct BagDefine;
}

namespace sandbox {

// What makes things of a bag more likely for this player; 1 changes nothing.
using Favour = std::function<double(const config::BagDefine&)>;

// One draw from a jackpot. After many unlucky ones its luck prize comes instead.
GoodsList Draw(Account& account, int32_t jackpot, const Favour& favour = {});
// How many unlucky draws count towards a luck prize.
int32_t LuckOf(Account& account, int32_t jackpot);
void ForgetLuck(Account& account, int32_t jackpot);

} // namespace sandbox
