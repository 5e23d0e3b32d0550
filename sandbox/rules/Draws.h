// Random rewards, for levels, capsule machines, lucky draws, wheels and gift packs.
#pragma once

#include "sandbox/rules/Inventory.h"

#include <functional>
#include <limits>

namespace config {
struct BagDefine;
}

namespace sandbox {

// Returns a weight factor for a row of a bag, for this player; 1 has no effect.
using Favour = std::function<double(const config::BagDefine&)>;

struct DrawRules {
    Favour favour;
    base::Maybe<const config::BagDefine> decided; // comes instead of a random item; the draw counts as usual
    // After how many more draws something else comes for certain. Guaranteed prizes keep clear of that draw.
    int32_t otherPrizeIn = std::numeric_limits<int32_t>::max();
    // A prize with 50 points comes with draw 51, after 50 that count; if this is set, with draw 50.
    bool countsItself = false;
};

// Draws from a jackpot. After enough draws, its guaranteed prizes come instead, the latest when the windows say so.
GoodsList Draw(Account& account, int32_t jackpot, const DrawRules& rules = {});
// The number of draws that count towards a guaranteed prize.
int32_t LuckOf(Account& account, int32_t jackpot);
void ForgetLuck(Account& account, int32_t jackpot);

} // namespace sandbox
