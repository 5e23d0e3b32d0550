// What unlock conditions ask about commodities and offers.
#include "client/features/progress/unlocks/UnlockConditions.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/store/ShopController.h"
#include "config/records/UnlockCondition.h"

namespace client {

// A commodity that isn't found fails the condition whichever answer is asked for. Otherwise the
// flag picks the side: with a stock of 0, the condition holds when CommodityCanPurchase is false.
UNLOCK_CONDITION(AppointShopCanPurchase) {
    const Maybe<Commodity> commodity = ShopController::Instance().GetCommodity(c.CommodityID);
    return commodity && (commodity->RemainingStock() > 0) == c.CommodityCanPurchase;
}
UNLOCK_CONDITION(AppointShopNormalShow) {
    return ShopController::Instance().IsUnLocked(c.CommodityID) == c.CommodityNormalShow;
}
// A grade of -1 asks about all grades together, and other values ask about that grade alone. With
// GrowthReward false the condition holds while something is still unclaimed.
UNLOCK_CONDITION(GetAllGrowthReward) {
    constexpr int32_t EveryGrade = -1;
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    const bool isRewarded = c.GrowthRewardGradeID == EveryGrade ? funds.IsAllRewarded()
                                                                : funds.IsAllRewardedByGradeID(c.GrowthRewardGradeID);
    return isRewarded == c.GrowthReward;
}
UNLOCK_CONDITION(GiftBagTriggerIDActivation) {
    return TriggerGiftController::Instance().IsActivated(c.GiftBagTriggerID) == c.TrueORNo;
}
UNLOCK_CONDITION(GiftBagTriggerIDActivated) {
    return TriggerGiftController::Instance().HasBeenActivated(c.GiftBagTriggerID) == c.TrueORNo;
}
// Has no flag to turn it round: it holds for a gift that is found and whose countdown isn't
// running, and fails when there is no such gift.
UNLOCK_CONDITION(GiftBagTriggerOut) {
    const auto gift = TriggerGiftController::Instance().TryGetTriggerGift(c.GiftBagTriggerID);
    return gift && !gift->GetCD().IsRunning;
}
// Having no active piggy bank satisfies the condition when TrueORNo is false.
UNLOCK_CONDITION(PiggyBankActivation) {
    return (PiggyBankController::Instance().GetActivePiggyBank() != nullptr) == c.TrueORNo;
}

} // namespace client
