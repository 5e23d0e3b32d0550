// Whether a commodity can be bought, and its purchase by advert, money or goods.
#include "base/Logger.h"
#include "client/analytics/BridgeRecorders.h"
#include "client/analytics/SDKManager.h"
#include "client/features/daily/battlepass/BattlePassController.h"
#include "client/features/hall/bag/KnapsackController.h"
#include "client/features/items/stuff/SettlementController.h"
#include "client/features/items/stuff/StuffTranslator.h"
#include "client/features/progress/quests/QuestController.h"
#include "client/features/shop/festivalshop/FestivalShopEvents.h"
#include "client/features/shop/store/PackageShopController.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/StoreEvents.h"
#include "client/sdk/PlatformUtil.h"
#include "client/services/Requests.h"
#include "client/session/PlayerController.h"
#include "client/ui/common/MessageBoxView.h"
#include "config/enums/ItemChangeReason.h"
#include "config/enums/QuestOccasion.h"
#include "config/enums/Token.h"
#include "config/records/ShopCommodityDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/time/TimeEventController.h"
#include "framework/time/TimeUtility.h"

namespace client {

namespace {

Purchasability Refused(PurchaseFailedReason reason) {
    return {false, reason};
}

// None means that the type has no full-bag message. CheckKnapsackFull also relies on this to tell
// which goods need a bag check at all.
PurchaseFailedReason ReasonOfFullBag(config::GoodsType type) {
    switch (type) {
    case config::GoodsType::Equip: return PurchaseFailedReason::EquipBagFull;
    case config::GoodsType::Weapon: return PurchaseFailedReason::WeaponBagFull;
    case config::GoodsType::SkillStone: return PurchaseFailedReason::SkillStoneBagFull;
    case config::GoodsType::Retinue: return PurchaseFailedReason::RetinueBagFull;
    default: return PurchaseFailedReason::None;
    }
}

int32_t AdvertSlotOf(const Commodity& commodity) {
    constexpr int32_t DefaultSlot = 0;
    constexpr int32_t GiftPackSlot = 1;
    constexpr int32_t EnergySlot = 3;
    // The advert slot depends on what the commodity gives: 1 for a gift pack, 3 for energy, 0 for
    // anything else.
    if (commodity.StuffType() == config::GoodsType::GiftPack) return GiftPackSlot;
    const bool isEnergy = commodity.StuffType() == config::GoodsType::Token &&
                          config::Token{commodity.StuffID()} == config::Token::Energy;
    return isEnergy ? EnergySlot : DefaultSlot;
}

// Finds out from the local battle pass data why the server refused. Without an active pass the
// activity has ended; otherwise the commodity is matched against the paid tiers.
void ShowBattlePassRefusal(int32_t commodityID) {
    const Ref<BattlePassData> pass = BattlePassController::Instance().ActiveBattlePassData();
    if (!pass) return MessageBoxView::ShowTips(config::MessageType::ActivityEnd);
    for (const PassTier tier : PaidPassTiers) {
        const Maybe<Commodity> commodity = pass->BattlePassModule->TierCommodity(tier);
        if (!commodity || commodity->ID != commodityID) continue;
        if (pass->BattlePassModule->IsPurchased(tier))
            MessageBoxView::ShowTips(config::MessageType::BattlePassRepeatPurchase);
        return;
    }
    // Reached only if no paid tier sells this commodity, because a match returns from inside the
    // loop.
    MessageBoxView::ShowTips(config::MessageType::BattlePassPurchaseWrongCommodity);
}

void ShowPurchaseRefusal(const Commodity& commodity, protocol::Code code, bool isReplyMissing) {
    // Needs a real error code. If the code is Success but the reply can't be used, the general tip
    // and the error log below apply, to battle passes too.
    if (code != protocol::Code::Success &&
        commodity.CustomizedFunctionsType() == config::CustomizedFunctionsType::BattlePass)
        return ShowBattlePassRefusal(commodity.ID);
    MessageBoxView::ShowTips(config::MessageType::PurchaseFailed, static_cast<int32_t>(code));
    GAME_ERROR("请求购买商品失败, code: {0}, msg is NULL? {1}, commodity.ID: {2}", code, isReplyMissing, commodity.ID);
}

} // namespace

// The first failed check gives the reason, so the order decides what the player reads: existence,
// show condition, stock, price, and the bag last. A sold-out commodity that the player also can't
// afford is reported as sold out.
Purchasability ShopController::IsPurchasable(const Commodity& commodity, int32_t costIdx) const {
    using enum PurchaseFailedReason;
    // The caller may hold a commodity that a refresh has since removed from the shops, so its id
    // is looked up again.
    if (!Contains(commodity.ID)) return Refused(CommodityNotExist);
    // The show condition doesn't apply to a money price.
    if (!commodity.IsMoneyPrice(costIdx) && !commodity.IsShowUnlocked()) return Refused(UnSatisfyCondition);
    // The first price tells the two reasons apart: 0 means the commodity was free and has been
    // received, anything else that it was purchased.
    if (commodity.IsSoldOut()) return Refused(commodity.Prices().Get(0) != 0 ? Purchased : Received);
    // Exactly one branch runs for the chosen price. Goods come last, and a price that is neither
    // advert nor money and has no goods to pay with is refused as an unknown error.
    if (commodity.IsAdIncentives(costIdx)) {
        if (commodity.InAdvertisingCD()) return Refused(InAdvertisingCD);
    } else if (commodity.IsCostByMoney(costIdx)) {
        if (const Purchasability byMoney = IsPurchasableByMoney(commodity); !byMoney) return byMoney;
    } else if (!commodity.CostStuff(costIdx)) {
        return Refused(UnKnownError);
    } else if (!IsAffordable(commodity, costIdx)) {
        return Refused(CannotAfford);
    }
    // The bag check applies to every kind of price. For a full bag without its own reason this
    // returns a refusal with None.
    if (const auto fullBag = CheckKnapsackFull(commodity)) return Refused(ReasonOfFullBag(*fullBag));
    return {};
}

Purchasability ShopController::IsPurchasable(int32_t commodityID, int32_t costIdx) const {
    const Maybe<Commodity> commodity = GetCommodity(commodityID);
    return commodity ? IsPurchasable(*commodity, costIdx) : Refused(PurchaseFailedReason::CommodityNotExist);
}

Purchasability ShopController::IsPurchasableByAny(const Commodity& commodity) const {
    // Starts as a refusal so that the loop runs, and so that a commodity without prices is
    // refused, with the reason None. The loop stops at the first price that passes.
    Purchasability result = Refused(PurchaseFailedReason::None);
    for (int32_t i = 0; i < commodity.Prices().Count() && !result; i++) result = IsPurchasable(commodity, i);
    return result;
}

Purchasability ShopController::IsPurchasableByAny(int32_t commodityID) const {
    const Maybe<Commodity> commodity = GetCommodity(commodityID);
    return commodity ? IsPurchasableByAny(*commodity) : Refused(PurchaseFailedReason::CommodityNotExist);
}

Purchasability ShopController::IsPurchasableByMoney(const Commodity& commodity) {
    const std::optional<int32_t> money = commodity.MoneyPriceIndex();
    // A commodity without a money price passes, because nothing here can stop it. A pass therefore
    // doesn't mean that it can be bought with money.
    if (!money) return {};
    // The store's price must be there before the pay limit is looked at.
    if (!commodity.IsIABReady()) return Refused(PurchaseFailedReason::CannotGetPrice);
    if (KidGameLimit::IsReachMaxPay(commodity.Prices().Get(*money))) return Refused(PurchaseFailedReason::ReachMaxPay);
    return {};
}

bool ShopController::IsAffordable(const Commodity& commodity, int32_t costIdx) {
    const Maybe<StuffData> cost = commodity.CostStuff(costIdx);
    // A price without goods counts as affordable only if it is paid by watching an advert. For a
    // money price the answer is false, so IsPurchasable handles money before it asks this.
    return cost ? SettlementController::Instance().IsEnough(*cost) : commodity.IsAdIncentives(costIdx);
}

bool ShopController::IsAffordable(int32_t commodityID, int32_t costIdx) const {
    const Maybe<Commodity> commodity = GetCommodity(commodityID);
    return commodity && IsAffordable(*commodity, costIdx);
}

std::optional<config::GoodsType> ShopController::CheckKnapsackFull(const Commodity& commodity) {
    const bool isPack = commodity.StuffType() == config::GoodsType::GiftPack;
    // Goods that go into no limited bag are let through without asking the bags. A gift pack is
    // always checked, since what it contains may need one.
    if (!isPack && ReasonOfFullBag(commodity.StuffType()) == PurchaseFailedReason::None) return {};
    const auto fullBags = KnapsackController::Instance().GetFullBagTypes(commodity.GetDisplayStuffs());
    // If several bags are full, only the first is reported.
    return fullBags.empty() ? std::nullopt : std::optional(*fullBags.begin());
}

PurchaseFailedReason ShopController::Purchase(const Commodity& commodity, int32_t costIdx, PurchaseCallback onPurchased,
                                              Action onRefused) {
    // A refusal with the reason None becomes UnKnownError here, because the caller would read None
    // as a purchase that has started.
    if (const Purchasability check = IsPurchasable(commodity, costIdx); !check)
        return check.Reason == PurchaseFailedReason::None ? PurchaseFailedReason::UnKnownError : check.Reason;
    // The request may run long after this call, when the advert ends. It holds a Ref because a
    // refresh may replace the commodity in the meantime, and everything else is captured by value.
    // The guard ties it to the session.
    const Action request = session_.Guard([=, this, held = Ref<const Commodity>(&commodity)] {
        RequestPurchaseGoods(held, costIdx, onPurchased, onRefused);
    });
    // An advert sends the request later, goods send it at once, and money never uses it: there the
    // platform gets the commodity's id and the callback.
    if (commodity.IsAdIncentives(costIdx)) {
        PlatformUtil::Instance().ShowRewardedVideo(request, AdvertSlotOf(commodity));
    } else if (commodity.IsCostByMoney(costIdx)) {
        PlatformUtil::Instance().PurchaseByMoney(commodity.ID, onPurchased);
    } else {
        request();
    }
    // Only says that the purchase was started. The result comes later through the callbacks.
    return PurchaseFailedReason::None;
}

void ShopController::RequestPurchaseGoods(Ref<const Commodity> commodity, int32_t costIdx, PurchaseCallback onPurchased,
                                          Action onRefused) {
    // The ids come from the commodity as it was when the player chose it, even if the shop has
    // been refreshed since.
    const protocol::PurchaseReq request{.ShopId = commodity->ShopID,
                                        .CatalogueId = commodity->CatalogueID,
                                        .CommodityId = commodity->ID,
                                        .CostIndex = costIdx};
    requests_->Ask<protocol::MessageID::Purchase>(request, [=, this](const auto& reply) {
        // A duplicate ends without a tip or a callback, because the first request still brings its
        // own answer.
        if (reply.IsDuplicate) return;
        if (!reply) {
            ShowPurchaseRefusal(*commodity, reply.Code, reply.Get() == nullptr);
            if (onRefused) onRefused();
            return;
        }
        // The cost is taken and the items are added before onPurchased runs, so the callback only
        // has to show them.
        const StuffData::Stuffs items = ReceivePurchaseGoods(*commodity, costIdx, *reply);
        if (onPurchased) onPurchased(items);
    });
}

// A refresh may have replaced or removed `bought` meanwhile; the server has charged its price all the same.
StuffData::Stuffs ShopController::ReceivePurchaseGoods(const Commodity& bought, int32_t costIdx,
                                                       const protocol::PurchaseRsp& reply) {
    SettlementController& settlement = SettlementController::Instance();
    // A price in goods is taken from the player's stock. Without goods it was an advert, since
    // money purchases don't come this way. The cooldown then goes on the commodity that the shops
    // hold now, because a time set on a replaced record would be lost to later lookups.
    if (const Maybe<StuffData> cost = bought.CostStuff(costIdx))
        settlement.CostStuff(*cost, config::ItemChangeReason::ShopConsume);
    else if (const Maybe<Commodity> current = GetCommodity(bought.ID))
        StartAdCooldown(*current);
    // Must come after StartAdCooldown, which expects a stock that doesn't include this purchase
    // yet.
    CommodityPurchased(bought.ID, costIdx);
    const StuffData::Stuffs items = StuffTranslator::ToGamePlay(reply.StuffList);
    settlement.AddStuffs(items, config::ItemChangeReason::ShopGain);
    return items;
}

void ShopController::StartAdCooldown(Commodity& commodity) {
    // Set even when the last one is taken; only the timer below is left out then.
    commodity.LastAdTimestamp = TimeUtility::GetGameTime();
    if (commodity.RemainingStock() < 2) return; // this purchase takes the last one
    // Raises the event once the cooldown is over: an advert at 5000 with a cooldown of 300 seconds
    // fires at 5300. Kept by commodity id, so each commodity has one entry, and a later advert
    // replaces it.
    adCooldowns_[commodity.ID] =
        TimeEventController::At(commodity.LastAdTimestamp + commodity.Config.AdvertisingIncentivesCDTime,
                                [] { EventDispatcher::TriggerEvent(EventDef::AdCommodityArrivalRefreshTime); });
}

void ShopController::CommodityPurchased(int32_t commodityID, int32_t costIdx) {
    // Recorded by id even if the commodity has left the shops, so that the first-purchase bonus
    // counts as used.
    alreadyBuyStuff_.insert(commodityID);
    // A Ref, because the calls below may lead to a refresh that drops the commodity from the model
    // while it is still in use.
    const Ref<Commodity> commodity = GetCommodity(commodityID).Get();
    // Counted locally at once, without waiting for the refresh requested below, so listeners of
    // PurchasedCommodity already see the new count.
    if (commodity) commodity->PurchaseCount++;
    PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshShop);
    if (commodity) {
        EventDispatcher::TriggerEvent(EventDef::PurchasedCommodity, commodity.Get());
        PackageShopController::Instance().OnPurchasedGoods(*commodity, costIdx);
    }
    // Quests are synced in any case, even for a commodity that is no longer in the shops.
    QuestController::Instance().RequestSyncQuest(config::QuestOccasion::Purchased);
}

// Each recorder that is present gets two entries: an event named after the commodity, such as
// af_pay_1001 for id 1001, and a purchase record. A missing recorder is skipped and doesn't hold
// back the other.
void ShopController::PurchaseEventTrack(const Commodity& commodity, const std::string& currencyCode, float revenue) {
    SDKManager& sdk = SDKManager::Instance();
    const std::string sku(commodity.SKU());
    // The revenue goes only into the purchase records.
    EventProperties properties;
    // One set of properties serves both recorders, with the revenue left at 0 so that the events
    // don't add to the sum in the purchase records.
    properties.emplace_back("af_content_id", sku);
    properties.emplace_back("af_content_type", std::string("charge"));
    properties.emplace_back("af_currency", currencyCode);
    properties.emplace_back("af_revenue", 0.f);
    const auto logEvent = [&](const IEventRecorder& recorder, std::string_view namePattern) {
        const std::string name = Format(namePattern, commodity.ID);
        GAME_LOG(Tag::Purchase, "{0}", name);
        sdk.LogEvent(recorder.Channel(), name, properties, false);
    };
    if (auto* recorder = sdk.TryGetEventRecorder<AttributionRecorder>()) {
        logEvent(*recorder, "af_pay_{0}");
        recorder->LogPurchase(sku, currencyCode, revenue);
    }
    if (auto* recorder = sdk.TryGetEventRecorder<AppAnalyticsRecorder>()) {
        logEvent(*recorder, "fire_pay_{0}");
        // This recorder identifies the purchase by the platform's order id, the one above by the
        // SKU.
        const std::string orderID = PlatformUtil::Instance().OrderId();
        recorder->LogPurchase(orderID, currencyCode, revenue);
    }
}

} // namespace client
