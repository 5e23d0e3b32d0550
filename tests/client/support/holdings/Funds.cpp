// Month cards, growth funds, piggy banks, the first payment's gift and the rewards for days with a purchase.
#include "client/features/shop/firstcharge/GiftBagFirstChargeController.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/features/shop/piggybank/PiggyBankController.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/support/Holdings.h"
#include "config/records/GrowthRewardDefine.h"
#include "config/records/SubscriptionServiceDefine.h"

namespace client {

// The sources are independent of each other. Where one may have nothing to give, as with the piggy
// bank and the purchase days, it is tested for null and adds no entries.
HOLDINGS(Funds) {
    for (int32_t id = 1; id <= 4; id++) {
        const Ref<SubscribeData> card = SubscribeController::Instance().GetSubscribeData(id);
        // A card whose begin is 0 adds nothing at all, so its end, claims and days to claim appear
        // together once it has begun.
        if (card->BeginTimestamp == 0) continue;
        holdings.Add(Format("card {0} end", id), card->EndTimestamp());
        holdings.Add(Format("card {0} claims", id), card->RewardTimes);
        holdings.Add(Format("card {0} days to claim", id), card->GetAccumulationRewardTimes());
        // The card's own configuration sets how many rewards are looked at, counted from 0.
        for (int32_t i = 0; i < card->Define.GetRewardTimes.Count(); i++)
            if (card->AccRewardedState(i)) holdings.Add(Format("card {0} reward {1}", id, i), true);
    }
    const GrowthRewardController& funds = GrowthRewardController::Instance();
    for (const Ref<GrowthRewardData>& reward : funds.AllRewards()) {
        const config::GrowthRewardDefine& row = reward->Define;
        // The name holds only the grade, so rewards of the same grade repeat this entry with the
        // same value.
        holdings.Add(Format("fund {0} active", row.GradeID), funds.IsActive(row.GradeID));
        if (reward->IsRewarded) holdings.Add(Format("fund {0} reward {1}", row.GradeID, row.ID), true);
    }
    const auto bank = PiggyBankController::Instance().GetActivePiggyBank(); // a login can bring an empty one
    // A bank that isn't full yet adds no entry, so how far it has filled isn't compared.
    if (bank && bank->IsCompleted()) holdings.Add("piggy bank", "full");
    if (const auto packs = PackageShopController::Instance().ActivityData()) {
        holdings.Add("days with a purchase", packs->ShoppingDays);
        // Each claimed threshold is an entry of its own, named by its number of days.
        for (const int32_t day : packs->Claimed) holdings.Add(Format("reward for {0} days", day), "claimed");
    }
    const GiftBagFirstChargeData& first = GiftBagFirstChargeController::Instance().FirstChargeData();
    holdings.Add("first payment", first.IsCharged);
    // All days are recorded, counted from 0, whatever their state, so a claim shows as a changed
    // value and not as a new entry.
    for (int32_t day = 0; day < GiftBagFirstChargeData::Days; day++)
        holdings.Add(Format("first payment's day {0}", day), first.RewardStates[day]);
    // Here only claimed amounts are in the list, so a claim shows as a new entry.
    for (const int32_t amount : first.AccRewarded) holdings.Add(Format("payments' reward {0}", amount), true);
}

} // namespace client
