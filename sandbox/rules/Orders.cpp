// Purchases with real money. Stands in for the platform's store: an order is paid by a request to the URL that the
// client receives, or by the command.
#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/Commands.h"
#include "sandbox/Entry.h"
#include "sandbox/Gateway.h"
#include "sandbox/Players.h"
#include "sandbox/rules/Activities.h"
#include "sandbox/rules/Offers.h"
#include "sandbox/rules/Shops.h"

#include "base/Text.h"
#include "config/Global.h"
#include "config/records/GiftBagFirstChargeDefine.h"
#include "config/records/GlobalDefine.h"
#include "config/records/ShopCommodityDefine.h"

#include <algorithm>
#include <charconv>

namespace sandbox {

namespace {

std::string OrderName(std::string_view order) {
    return base::Format("order {0}", order);
}

} // namespace

void CompleteFirstCharge(Account& account) {
    PurchaseData& purchases = account.Change<PurchaseData>();
    if (purchases.FirstStatus) return;
    purchases.FirstStatus = true;
    purchases.FirstTime = Clock::Seconds();
}

namespace {

void CountPayment(Account& account, const config::ShopCommodityDefine& commodity) {
    const int64_t now = Clock::Seconds();
    if (Tables().GiftBagFirstCharge->ShopCommodityID == 0) CompleteFirstCharge(account); // otherwise when it is bought
    PurchaseData& purchases = account.Change<PurchaseData>();
    if (Clock::DayOf(purchases.LatestTime) != Clock::DayOf(now)) purchases.AccPurchaseDays++;
    purchases.LatestTime = now;
    purchases.TotalAmount += static_cast<int32_t>(commodity.RMBPrice);
    account.Push<MessageID::SyncPayAmountMoney>(
        {.TotalAmount = purchases.TotalAmount, .FirstStatus = purchases.FirstStatus, .CommodityId = commodity.ID});
}

// The client has to see every shipment: its list of purchases under way goes by them.
void Ship(Account& account, const std::string& order) {
    const int32_t id = std::exchange(account.Change<CreateIabOrderC2S>(OrderName(order)).CommodityId, 0);
    const auto commodity = Tables().GetShopCommodityByID(id);
    if (!commodity) return;
    OrderShipNotifyS2C shipped{.ProductId = id};
    const int32_t shop = FindShop(account, id);
    Deliver(account, shop, *commodity, shipped.StuffList);
    CountPayment(account, *commodity);
    CountShoppingDay(account, shop);
    account.Push<MessageID::OrderShipNotify>(shipped);
}

// The part that holds, as keys, the orders that were paid while the player was away.
constexpr const char* OrdersToShip = "orders to ship";

} // namespace

ANSWER(CreateIabOrder) {
    const auto commodity = Tables().GetShopCommodityByID(request.CommodityId);
    if (!commodity || !commodity->PriceCostGoodsType.Contains(GoodsType::Money)) return Code::ShopCommodityCfgError;
    if (!IsOnSale(account, FindShop(account, request.CommodityId), *commodity)) return Code::ShopCommodityLocked;
    reply.OrderId = base::Format("{0}-{1}", account.PlayerId, account.Count("orders"));
    reply.Payment = Server{.Url = Commands::entry->PaymentUrl()};
    account.Change<CreateIabOrderC2S>(OrderName(reply.OrderId)).CommodityId = request.CommodityId;
    return Code::Success;
}

COMMAND(pay, "ORDER   pays an order and delivers the goods, or does so when the player connects") {
    const std::string order = arguments.Word();
    int64_t player = 0;
    std::from_chars(order.data(), order.data() + order.size(), player);
    Account* account = Players::Instance().Find(player);
    const int32_t id = account ? account->Get<CreateIabOrderC2S>(OrderName(order)).CommodityId : 0;
    if (!Tables().GetShopCommodityByID(id) ||
        std::ranges::count(account->Get<RewardSecretOrderC2S>(OrdersToShip).Keys, order) > 0)
        throw base::ArgumentException("there is no such order, or it was paid before");
    if (Commands::gateway->IsOnline(player))
        Ship(*account, order);
    else
        account->Change<RewardSecretOrderC2S>(OrdersToShip).Keys.push_back(order);
    return "success";
}

ON_CONNECT(Orders) {
    if (account.Get<RewardSecretOrderC2S>(OrdersToShip).Keys.empty()) return;
    for (const std::string& order : std::exchange(account.Change<RewardSecretOrderC2S>(OrdersToShip).Keys, {}))
        Ship(account, order);
}

// --- rewards for first purchases

ANSWER(RewardFirstCharge) {
    const config::GiftBagFirstChargeDefine& config = *Tables().GiftBagFirstCharge;
    PurchaseData& purchases = account.Change<PurchaseData>();
    const int32_t step = request.TabIdx - 1;
    if (step >= 0) {
        const GoodsList rewards[] = {GoodsOf(config.CumulativeRewardGoodsType1, config.CumulativeRewardGoodsID1,
                                             config.CumulativeRewardGoodsNum1),
                                     GoodsOf(config.CumulativeRewardGoodsType2, config.CumulativeRewardGoodsID2,
                                             config.CumulativeRewardGoodsNum2)};
        if (step >= std::min<int32_t>(std::size(rewards), config.CumulativeRechargeGrade.Count()) ||
            purchases.TotalAmount < config.CumulativeRechargeGrade[step] || purchases.FirstAccRewardState.GetOr(step))
            return Code::ParamError;
        purchases.FirstAccRewardState[step] = true;
        reply.List = Give(account, rewards[step]);
        return Code::Success;
    }
    if (step != -1 || !purchases.FirstStatus) return Code::ParamError;
    const GoodsList days[] = {GoodsOf(config.GetGoodsType, config.GetGoodsID, config.GetGoodsNum),
                              GoodsOf(config.GetGoodsType1, config.GetGoodsID1, config.GetGoodsNum1),
                              GoodsOf(config.GetGoodsType2, config.GetGoodsID2, config.GetGoodsNum2)};
    const int64_t reached = Clock::DayOf(Clock::Seconds()) - Clock::DayOf(purchases.FirstTime);
    for (int32_t day = 0; day <= reached && day < static_cast<int32_t>(std::size(days)); day++) {
        if (purchases.RewardState.GetOr(day)) continue;
        purchases.RewardState[day] = true;
        Give(account, days[day], reply.List);
    }
    return reply.List.empty() ? Code::ParamError : Code::Success;
}

ANSWER(ReqVideoReward) {
    const config::GiftBagFirstChargeDefine& config = *Tables().GiftBagFirstCharge;
    const auto global = config::Global::Define();
    Goods reward;
    switch (request.Type) {
    case VideoRewardType::FirstChargeVideo:
        reward = {config.VideoRewardGoodsType, config.VideoRewardGoodsID, config.VideoRewardGoodsNum};
        break;
    case VideoRewardType::FirstChargeVideo1:
        reward = {config.Video1RewardGoodsType, config.Video1RewardGoodsID, config.Video1RewardGoodsNum};
        break;
    case VideoRewardType::FirstChargeVideo2:
        reward = {config.Video2RewardGoodsType, config.Video2RewardGoodsID, config.Video2RewardGoodsNum};
        break;
    case VideoRewardType::SkillStoneVideo:
        reward = {global->SkillStoneVideoRewardGoodsType, global->SkillStoneVideoRewardGoodsID,
                  global->SkillStoneVideoRewardGoodsNum};
        break;
    default: return Code::ParamError;
    }
    bool& isRewarded = account.Change<PurchaseData>().VideoReward[static_cast<int32_t>(request.Type)];
    if (isRewarded) return Code::VideoRewardAlreadyGot;
    isRewarded = true;
    reply.Rewards = Give(account, {reward});
    return Code::Success;
}

} // namespace sandbox
