// Tells the player why a purchase didn't start.
#pragma once

#include "client/features/shop/store/PurchaseFailedReason.h"

namespace client {

class Commodity;

struct Tips {
    // CannotAfford and ReachMaxPay need the commodity and the index of the price that was tried.
    static void ShowTips(PurchaseFailedReason reason, const Commodity* commodity = nullptr, int32_t costIdx = 0);
};

} // namespace client
