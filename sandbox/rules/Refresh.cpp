// A single request refreshes all data that changes by itself.
#include "sandbox/Answers.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Energy.h"
#include "sandbox/rules/Gashapon.h"
#include "sandbox/rules/Idle.h"
#include "sandbox/rules/Inventory.h"
#include "sandbox/rules/Offers.h"
#include "sandbox/rules/Quests.h"
#include "sandbox/rules/Shops.h"
#include "sandbox/rules/Unlocks.h"

#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "config/records/ShopDefine.h"

namespace sandbox {

// The refresh time and the energy are sent whatever the request asks for, and the daily quests as
// soon as they are unlocked. The other parts are filled only when their flag is set, so the client
// sees no stale or empty value that it didn't ask for.
ANSWER(RefreshGameData) {
    const auto global = config::Global::Define();
    // The request combines its wishes as bits: a value of 5 asks for the parts with the flags 1
    // and 4.
    const auto asks = [&](GameDataRefreshType type) {
        return (static_cast<uint32_t>(request.RefreshType) & static_cast<uint32_t>(type)) != 0;
    };
    using enum GameDataRefreshType;
    reply.LatestZeroRefreshTime = account.Get<GlobalData>().Refresh.OrEmpty().LatestZeroRefreshTime;
    reply.EnergyInfo = EnergyOf(account); // always required by the client, like the daily quests
    if (asks(RefreshAdvancedEnergy)) reply.AdvancedEnergy = AdvancedEnergyOf(account);
    if (asks(RefreshGashaponDrawNum)) reply.GashaponDrawNum = GashaponDrawsToday(account);
    if (asks(RefreshShop)) {
        auto& shops = reply.ShopInfo.Make().RefreshedShops;
        // A list of ids limits the answer to those shops, and ids without a row are skipped. An
        // empty list asks for every shop.
        for (const int32_t id : request.GetShopInfo)
            if (Tables().GetShopByID(id)) shops[id] = ShopOf(account, id);
        if (request.GetShopInfo.empty())
            for (const config::ShopDefine& shop : Tables().Shop) shops[shop.ID] = ShopOf(account, shop.ID);
    }
    if (IsUnlocked(account, global->DailyQuestUnlockCondition, global->DailyQuestUnlockOperation))
        reply.DailyQuestInfo.Make().Ids = QuestsOfToday(account);
    // The flag alone isn't enough here: the feature must be unlocked for this player as well.
    if (asks(RefreshAutoCombatEvent) &&
        IsUnlocked(account, global->AutoCombatEventUnlockCondition, global->AutoCombatEventUnlockConditionOperation))
        reply.AutoCombatEvent = IdleEventOf(account);
    if (asks(RefreshQuestActivity)) reply.QuestActivity = QuestsOfActivities();
    return Code::Success;
}

ANSWER(InitGameCommercialData) {
    // The stored ShopData isn't copied as a whole, because its shops may be out of date or absent.
    // ShopOf works out the present state of each one, and only the record of first purchases is
    // taken over as stored.
    ShopData& shops = reply.Shop.Make();
    for (const config::ShopDefine& shop : Tables().Shop) shops.Shops[shop.ID] = ShopOf(account, shop.ID);
    shops.FirstBuyRewarded = account.Get<ShopData>().FirstBuyRewarded;
    reply.Purchase = account.Get<PurchaseData>();
    reply.Gashapon = GashaponOf(account);
    reply.Subscription = account.Get<SubscriptionData>();
    reply.TriggerGift = account.Get<TriggerGiftDataList>();
    reply.GrowthReward = account.Get<GrowthReward>();
    reply.GiftPack = account.Get<GiftPackData>();
    reply.GiftBagAscend = AscendBagsOf(account);
    return Code::Success;
}

} // namespace sandbox
