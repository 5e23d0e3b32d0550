/*
 * Lights the first-charge dot while the controller has a day's gift or a charge grade to claim,
 * and asks again after a purchase, a change of the charged amount or a turn of the clock.
 */
#include "client/features/progress/character/CharacterEvents.h"
#include "client/features/progress/reddots/RedPointHandler.h"
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "framework/reddot/RPath.h"
#include "framework/time/TimeEvents.h"

namespace client {

RED_POINT_HANDLER(FirstChargePointHandler) {
    handler.Dot(RPath::FirstCharge, [] { return GiftBagFirstChargeController::Instance().CanGetReward(); })
        .On(EventDef::PurchasedCommodity)
        .On(EventDef::OnChargeAmountChanged)
        .On(EventDef::CustomOfTheClock); // the gift has a part for each of three days
}

} // namespace client
