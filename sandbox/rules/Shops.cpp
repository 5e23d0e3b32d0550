#include "sandbox/Answers.h"
#include "sandbox/Clock.h"
#include "sandbox/rules/Inventory.h"

#include "config/records/ShopCatalogueDefine.h"
#include "config/records/ShopCommodityDefine.h"
#include "config/records/ShopDefine.h"

#include <algorithm>

namespace sandbox {

namespace {

// A shop has all that its catalogues list; what was bought of it is kept.
Shop ShopOf(Account& account, int32_t id) {
    if (const Shop* known = account.Get<ShopData>().Shops.Find(id)) return *known;
    Shop shop{.Id = id};
    const auto config = Tables().GetShopByID(id);
    if (!config) return shop;
    for (const int32_t catalogueId : config->ShopCatalogueID) {
        const auto catalogue = Tables().GetShopCatalogueByID(catalogueId);
        if (!catalogue) continue;
        for (const int32_t commodityId : catalogue->CommodityID)
            if (const auto commodity = Tables().GetShopCommodityByID(commodityId))
                shop.Commodities.push_back({.Id = commodityId,
                                            .GoodsType = static_cast<int32_t>(commodity->GoodsType),
                                            .GoodsId = commodity->GoodsId,
                                            .GoodsNum = commodity->GoodsNum,
                                            .CatalogueId = catalogueId});
    }
    return shop;
}

} // namespace

ANSWER(InitGameCommercialData) {
    ShopData& shops = reply.Shop.Make();
    for (const config::ShopDefine& shop : Tables().Shop) shops.Shops[shop.ID] = ShopOf(account, shop.ID);
    reply.Purchase = account.Get<PurchaseData>();
    reply.Gashapon = account.Get<GashaponData>();
    reply.Subscription = account.Get<SubscriptionData>();
    reply.TriggerGift = account.Get<TriggerGiftDataList>();
    reply.GrowthReward = account.Get<GrowthReward>();
    reply.GiftPack = account.Get<GiftPackData>();
    return Code::Success;
}

ANSWER(GetShopData) {
    if (!Tables().GetShopByID(request.ShopId)) return Code::NotFound;
    reply.Shop = ShopOf(account, request.ShopId);
    return Code::Success;
}

ANSWER(RefreshShopByHand) {
    const auto config = Tables().GetShopByID(request.ShopId);
    if (!config) return Code::NotFound;
    Shop shop = ShopOf(account, request.ShopId);
    if (shop.RefreshTimes >= config->RefreshNum) return Code::ShopCantRefreshByHand;
    const auto& costs = config->RefreshCost;
    const int32_t cost = costs.empty() ? 0 : costs[std::min(shop.RefreshTimes, costs.Count() - 1)];
    if (!Take(account, GoodsType::Token, static_cast<int32_t>(Token::Gem), cost)) return Code::ShopRefreshGemNotEnough;
    shop.RefreshTimes++;
    for (ShopCommodity& commodity : shop.Commodities) commodity.PurchasedCount = 0;
    account.Change<ShopData>().Shops[request.ShopId] = shop;
    reply.ShopInfo = shop;
    return Code::Success;
}

ANSWER(Purchase) {
    const auto config = Tables().GetShopCommodityByID(request.CommodityId);
    Shop shop = ShopOf(account, request.ShopId);
    const auto commodity = std::ranges::find(shop.Commodities, request.CommodityId, &ShopCommodity::Id);
    if (!config || commodity == shop.Commodities.end()) return Code::NotFound;
    if (config->PurchaseTime > 0 && commodity->PurchasedCount >= config->PurchaseTime) return Code::ShopCommodityLocked;
    if (request.CostIndex < 0 || request.CostIndex >= config->Price.Count()) return Code::ParamError;
    const GoodsType type = config->PriceCostGoodsType[request.CostIndex];
    if (type == GoodsType::Money) return Code::ParamError; // that goes through the platform's store
    if (type == GoodsType::AdvertisingIncentives)
        commodity->LastAdTimestamp = Clock::Seconds();
    else if (!Take(account, type, config->PriceCostGoodsID[request.CostIndex], config->Price[request.CostIndex]))
        return Code::ExchangeCostNotEnough;
    commodity->PurchasedCount++;
    account.Change<ShopData>().Shops[request.ShopId] = shop;
    reply.ShopId = request.ShopId;
    reply.CatalogueId = request.CatalogueId;
    reply.CommodityId = request.CommodityId;
    reply.StuffList = Give(account, config->GoodsType, config->GoodsId, config->GoodsNum);
    return Code::Success;
}

} // namespace sandbox
