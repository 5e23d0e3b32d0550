/*
 * Turns a server record into the commodity class that fits its configured function, and defines
 * what those classes change. CustomizedFunctionsID links a commodity to its subscription service
 * or draw pool, which is looked up again at each call. The overrides fall back to Commodity, or
 * answer no, when that lookup finds nothing, except for a subscription's red point, which relies
 * on the player's card.
 */
#include "client/features/shop/store/CommodityFactory.h"

#include "base/Logger.h"
#include "battle/config/ConfigData.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/shop/gacha/GashaponController.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/ui/common/UiFormatExtension.h"
#include "config/records/ShopCommodityDefine.h"
#include "config/records/SubscriptionServiceDefine.h"
#include "framework/localization/LocalizationManager.h"
#include "protocol/Types.h"

namespace client {

Maybe<const config::SubscriptionServiceDefine> SubscribeCommodity::SubsServerCfg() const {
    return battle::ConfigData().GetSubscriptionServiceByID(CustomizedFunctionsID());
}

Ref<SubscribeData> SubscribeCommodity::SubscriptionData() const {
    return SubscribeController::Instance().GetSubscribeData(CustomizedFunctionsID());
}

std::string SubscribeCommodity::Name() const {
    const auto service = SubsServerCfg();
    // The commodity's own text comes first, then the service's, then the item's through the base
    // class. The descriptions and the icon keep this order.
    return service && Config.NameText.ID == 0 ? LocalizedStr(service->Name) : Commodity::Name();
}

std::string SubscribeCommodity::Desc() const {
    const auto service = SubsServerCfg();
    return service && Config.CommodityDesc.ID == 0 ? LocalizedStr(service->Desc) : Commodity::Desc();
}

std::string SubscribeCommodity::DetailDescribe() const {
    const auto service = SubsServerCfg();
    return service && Config.Explain.ID == 0 ? LocalizedStr(service->DetailedDesc) : Commodity::DetailDescribe();
}

std::string SubscribeCommodity::Icon(IconType iconType) const {
    const auto service = SubsServerCfg();
    return service && Config.Icon.empty() ? UiFormatExtension::IconUrl(service->Icon) : Commodity::Icon(iconType);
}

config::Quality SubscribeCommodity::Quality() const {
    const auto service = SubsServerCfg();
    // Here the service wins whenever it exists, because the commodity row is not asked for a
    // quality.
    return service ? service->Quality : Commodity::Quality();
}

bool SubscribeCommodity::IsShowRedPoint() const {
    // This replaces the base test, so a free price or an advert does not raise the red point by
    // itself.
    return SubscriptionData()->CanRewarded();
}

bool GrowthRewardCommodity::IsShowRedPoint() const {
    return GrowthRewardController::Instance().IsShowRedPoint();
}

bool GachaCommodity::IsShowRedPoint() const {
    const auto pool = GashaponController::Instance().GetGashaponPoolByID(CustomizedFunctionsID());
    // An unknown pool shows no red point.
    return pool && pool->CanAdGacha();
}

bool GachaCommodity::IsShowUnlocked() const {
    const auto pool = GashaponController::Instance().GetGashaponPoolByID(CustomizedFunctionsID());
    // The pool can only hide the offer further: the base conditions must hold as well.
    return Commodity::IsShowUnlocked() && pool && pool->IsShow();
}

Ref<Commodity> CommodityFactory::GenerateCommodity(const protocol::ShopCommodity& record, int32_t shopID) {
    const auto row = battle::ConfigData().GetShopCommodityByID(record.Id);
    // Without a row there is no Config to refer to, so nothing can be built.
    if (!row) {
        GAME_ERROR("客户端找不到对应商品配置，商品ID：{0}", record.Id);
        return nullptr;
    }
    const Ref<StuffData> stuff =
        StuffFactory::Generate(config::GoodsType{record.GoodsType}, record.GoodsId, record.GoodsNum);
    if (!stuff) return nullptr;
    // The row, not the type of the item, decides the class. Values without a class of their own
    // become a plain Commodity.
    switch (row->CustomizedFunctionsType) {
        using enum config::CustomizedFunctionsType;
    case SubscriptionService: return Make<SubscribeCommodity>(record, shopID, *row, stuff);
    case GrowthReward: return Make<GrowthRewardCommodity>(record, shopID, *row, stuff);
    case Gashapon: return Make<GachaCommodity>(record, shopID, *row, stuff);
    default: return Make<Commodity>(record, shopID, *row, stuff);
    }
}

} // namespace client
