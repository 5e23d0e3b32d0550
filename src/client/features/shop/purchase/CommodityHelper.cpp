#include "client/features/shop/purchase/CommodityHelper.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/debug/LogTag.h"
#include "client/features/hall/autopopups/AutoEjectManager.h"
#include "client/features/items/rewards/RewardFlow.h"
#include "client/features/items/stuff/ItemUtility.h"
#include "client/features/items/stuff/StuffFactory.h"
#include "client/features/items/tokens/TokenController.h"
#include "client/features/items/tokens/TokenData.h"
#include "client/features/shop/giftbags/views/GiftBagHeroView.h"
#include "client/features/shop/giftbags/views/GiftBagProgressView.h"
#include "client/features/shop/giftbags/views/GiftBagSkillStoneView.h"
#include "client/features/shop/growthfund/GrowthRewardController.h"
#include "client/features/shop/growthfund/views/GrowthRewardActiveView.h"
#include "client/features/shop/growthfund/views/GrowthRewardView.h"
#include "client/features/shop/monthcards/views/MiniMonthCardView.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/purchase/Tips.h"
#include "client/features/shop/purchase/views/GeneralPurchasePopupView.h"
#include "client/features/shop/purchase/views/GiftPackPopupView.h"
#include "client/features/shop/store/ShopController.h"
#include "client/features/shop/store/ShopRefreshEvents.h"
#include "config/enums/CustomizedFunctionsType.h"
#include "config/enums/PurchasePopupType.h"
#include "config/records/GiftBagTriggerDefine.h"

#include <algorithm>

namespace client {
namespace {

using OfferPopup = config::PurchasePopupType;

Maybe<TriggerGift> FirstGiftOf(const Commodity& commodity) {
    const TriggerGiftController& gifts = TriggerGiftController::Instance();
    const std::vector<int32_t> ids = gifts.GetTriggerGiftIDsByCommodityID(commodity.ID);
    return ids.empty() ? nullptr : gifts.TryGetTriggerGift(ids.front());
}

void ShowProgressGiftPack(Commodity& commodity, const Action& endCall) {
    int32_t index =
        static_cast<int32_t>(commodity.PurchasePopupType()) - static_cast<int32_t>(OfferPopup::ProgressGiftPack1);
    if (const auto gift = FirstGiftOf(commodity)) {
        if (gift->Kind() == config::AutoEjectType::CharacterLvGift)
            index = gift->Define.AutoEjectValue - 1;
        else
            EngineLog::Error(Format("未处理类型: commodityID: {0}", commodity.ID));
    }
    GiftBagProgressView::Show(commodity, index, endCall);
}

void ShowGrowthFund(Commodity& commodity, const Action& endCall) {
    if (!endCall) return GrowthRewardView::Show();
    const auto gift = FirstGiftOf(commodity);
    if (!gift) return endCall();
    if (gift->IsTriggered()) {
        AutoEjectManager::Instance().RecordAutoEjectTime(std::to_string(commodity.ID));
        return GrowthRewardView::Show(endCall);
    }
    GrowthRewardActiveView::Show(commodity, endCall);
}

void OpenOfferPopup(Commodity& commodity, const Action& endCall) {
    const OfferPopup type = commodity.PurchasePopupType();
    if (type >= OfferPopup::ProgressGiftPack1 && type <= OfferPopup::ProgressGiftPack9)
        return ShowProgressGiftPack(commodity, endCall);
    switch (type) {
    case OfferPopup::General: return CommodityHelper::PopupGeneralView(commodity, endCall);
    case OfferPopup::GrowthReward: return ShowGrowthFund(commodity, endCall);
    case OfferPopup::SubscriptionService: return MiniMonthCardView::Show(commodity, endCall);
    case OfferPopup::HeroGiftPack: return GiftBagHeroView::Show(commodity, endCall);
    case OfferPopup::SkillStoneGiftPack: return GiftBagSkillStoneView::Show(commodity, endCall);
    case OfferPopup::DirectlyPurchase:
        if (commodity.IsCostByMoney(0) && !endCall) return CommodityHelper::Purchase(commodity);
        return CommodityHelper::PopupGeneralView(commodity, endCall);
    default: EngineLog::Error(Format("未定义处理类型, popupType: {0}", type));
    }
    if (endCall) endCall(); // nothing was opened
}

// Looking at a triggered gift for the first time starts its countdown.
void BeginGiftCountdown(const Commodity& commodity) {
    TriggerGiftController& gifts = TriggerGiftController::Instance();
    const int32_t giftID = gifts.GetNeedTriggerBeginGift(commodity.ID);
    if (giftID == 0) return;
    GAME_LOG_T(LogTag::TriggerGift, "商品ID:{0}对应的触发礼包ID{1}手动触发了倒计时", commodity.ID, giftID);
    gifts.RequestTriggerGiftBeginTimer(giftID, [] { ShopController::Instance().SendCmd(UICMD::RefreshShop); });
}

} // namespace

void CommodityHelper::OnCommodityClicked(Commodity& commodity) {
    const PurchaseFailedReason reason = ShopController::Instance().IsPurchasableByAny(commodity).Reason;
    const bool isUnavailable = reason != PurchaseFailedReason::None && reason != PurchaseFailedReason::CannotAfford;
    if (reason == PurchaseFailedReason::InAdvertisingCD ||
        (isUnavailable && commodity.PurchasePopupType() == OfferPopup::General))
        return Tips::ShowTips(reason, &commodity, 0);
    if (commodity.IsAdIncentives(0)) return OnAdCommodityClicked(commodity);
    const std::optional<int32_t> free = commodity.FreePriceIndex();
    if (free && !isUnavailable && commodity.PurchasePopupType() == OfferPopup::General)
        return Purchase(commodity, {}, *free); // a gift needs no question
    ShowPopup(commodity);
    BeginGiftCountdown(commodity);
}

void CommodityHelper::OnAdCommodityClicked(Commodity& commodity) {
    Purchase(commodity);
    ShopController::Instance().AddCheckCommodityCount(commodity.PurchasePopupType());
}

void CommodityHelper::ShowPopup(Commodity& commodity, Action autoEjectEndCall) {
    const OfferPopup type = commodity.PurchasePopupType();
    OpenOfferPopup(commodity, autoEjectEndCall);
    ShopController::Instance().AddCheckCommodityCount(type);
}

void CommodityHelper::PopupGeneralView(Commodity& commodity, Action autoEjectEndCall) {
    if (commodity.StuffType() == config::GoodsType::GiftPack)
        GiftPackPopupView::Show(commodity, std::move(autoEjectEndCall));
    else
        GeneralPurchasePopupView::Show(commodity, true, std::move(autoEjectEndCall));
}

void CommodityHelper::Purchase(const Commodity& commodity, Action onShown, int32_t costIdx,
                               config::GeneralRewardWnd window) {
    const auto showItems = [onShown, window](const StuffData::Stuffs& items) {
        const Action onClosed = [onShown] {
            if (onShown) onShown();
            ShopController::Instance().SendCmd(UICMD::RefreshShop);
        };
        RewardFlow::Show(items, onClosed, window);
    };
    const PurchaseFailedReason reason = ShopController::Instance().Purchase(commodity, costIdx, showItems);
    if (reason != PurchaseFailedReason::None) Tips::ShowTips(reason, &commodity, costIdx);
}

StuffData::Stuffs CommodityHelper::CurrenciesOf(const std::vector<Ref<Commodity>>& goods) {
    StuffData::Stuffs currencies;
    if (TokenController::Instance().GetToken(config::Token::VorlaCoin) >= 1)
        currencies.push_back(StuffFactory::GenerateToken(config::Token::VorlaCoin, 0));
    for (const Ref<Commodity>& commodity : goods)
        for (int32_t i = 0; i < commodity->Prices().Count(); i++)
            if (commodity->Prices()[i] > 0 && !commodity->IsMoneyPrice(i) && commodity->CostStuff(i))
                currencies.emplace_back(commodity->CostStuff(i).Get());
    return currencies;
}

StuffData::Stuffs CommodityHelper::GetTopBarShowStuffs(const Commodity& commodity) {
    StuffData::Stuffs shown;
    const auto addOnce = [&](const Ref<StuffData>& stuff) {
        if (std::ranges::none_of(shown, [&](const auto& other) { return other->IsSimilar(*stuff); }))
            shown.push_back(stuff);
    };
    bool takesCoins = commodity.CostTypeHasMoney();
    for (int32_t i = 0; i < commodity.Prices().Count(); i++) {
        const auto cost = commodity.CostStuff(i);
        if (ItemUtility::IsToken(cost, config::Token::VorlaCoin))
            takesCoins = true;
        else if (cost && cost->ID != 0 &&
                 (cost->Type == config::GoodsType::Token || cost->Type == config::GoodsType::Fodder))
            addOnce(StuffFactory::Generate(cost->Type, cost->ID, 0));
    }
    if (takesCoins && TokenController::Instance().GetToken(config::Token::VorlaCoin) >= 1)
        addOnce(StuffFactory::GenerateToken(config::Token::VorlaCoin, 0));

    if (commodity.CustomizedFunctionsType() == config::CustomizedFunctionsType::GrowthReward)
        for (const Ref<GrowthRewardData>& reward : GrowthRewardController::Instance().AllRewards())
            std::ranges::for_each(reward->RewardStuffs, addOnce);
    const StuffData::Stuffs& contents = commodity.StuffData->Contents;
    for (const Ref<StuffData>& sold : contents.empty() ? StuffData::Stuffs{commodity.StuffData} : contents)
        if (sold->Type == config::GoodsType::Token && sold->ID != 0) addOnce(sold);
    std::ranges::sort(shown, {}, [](const Ref<StuffData>& stuff) { return std::pair(stuff->Type, stuff->ID); });
    return shown;
}

} // namespace client
