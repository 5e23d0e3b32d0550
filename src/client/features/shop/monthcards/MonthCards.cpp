/*
 * Finds the month cards by way of the trigger gifts: a kind gives the gift, and a position in the
 * gift's commodity list gives the card. Nothing is stored, so each call reflects the current gifts
 * and commodities. The same lookups decide the red dot of the hall's entry.
 */
#include "client/features/shop/monthcards/MonthCards.h"

#include "client/features/progress/reddots/RedPointController.h"
#include "client/features/shop/monthcards/SubscribeController.h"
#include "client/features/shop/offers/TriggerGiftController.h"
#include "client/features/shop/store/ShopController.h"
#include "config/records/GiftBagTriggerDefine.h"
#include "framework/reddot/RPath.h"

#include <algorithm>

namespace client {

namespace {

Maybe<TriggerGift> CardGift(config::AutoEjectType kind) {
    return TriggerGiftController::Instance().GetTriggerGift(kind);
}

// Takes a missing gift and an index out of range, so callers needn't check either. The cast gives
// null for a commodity that isn't a subscription, and also for a null one.
Ref<SubscribeCommodity> CardAt(Maybe<TriggerGift> gift, int32_t index) {
    if (!gift || index < 0 || index >= gift->Define.ShopCommodityID.Count()) return nullptr;
    const auto commodity = ShopController::Instance().GetCommodity(gift->Define.ShopCommodityID[index]);
    return dynamic_cast<SubscribeCommodity*>(commodity.Get());
}

// Commodities of other kinds in the gift are passed over, and a missing gift has nothing to claim.
bool CanClaimCard(Maybe<TriggerGift> gift) {
    return gift && std::ranges::any_of(gift->ShopCommodities(), [](const Ref<Commodity>& commodity) {
               const auto* card = dynamic_cast<const SubscribeCommodity*>(commodity.Get());
               return card && card->SubscriptionData()->CanRewarded();
           });
}

} // namespace

Maybe<TriggerGift> MonthCards::BigMonthCardTriggerGift() {
    return CardGift(config::AutoEjectType::BigMonthCard);
}

Maybe<TriggerGift> MonthCards::RetinueMonthCardTriggerGift() {
    return CardGift(config::AutoEjectType::RetinueMonthCard);
}

Ref<SubscribeCommodity> MonthCards::FirstCommodity() {
    return CardAt(BigMonthCardTriggerGift(), 0);
}

bool MonthCards::HasSecondCommodity() {
    const auto gift = BigMonthCardTriggerGift();
    // Exactly three commodities mean that a card stands between the first and the last. With two,
    // position 1 is already the last card, so SecondCommodity must not return it.
    return gift && gift->Define.ShopCommodityID.Count() == 3;
}

Ref<SubscribeCommodity> MonthCards::SecondCommodity() {
    return HasSecondCommodity() ? CardAt(BigMonthCardTriggerGift(), 1) : nullptr;
}

Ref<SubscribeCommodity> MonthCards::LastCommodity() {
    const auto gift = BigMonthCardTriggerGift();
    // Three commodities give index 2, two give index 1. An empty list gives -1, which CardAt turns
    // into null.
    return gift ? CardAt(gift, gift->Define.ShopCommodityID.Count() - 1) : nullptr;
}

Ref<SubscribeCommodity> MonthCards::RetinueMonthCardCommodity() {
    return CardAt(RetinueMonthCardTriggerGift(), 0);
}

// Sets the dot in both directions, so it has to be called again after a claim or purchase to take
// the dot away.
void MonthCards::CheckShowMonthCardRedPoint() {
    const Ref<SubscribeCommodity> first = FirstCommodity();
    // The first card is free only in a gift of three. In a gift of two it costs money, and being
    // purchasable is no reason for a dot.
    const bool isFree = HasSecondCommodity() && first && first->IsPurchasable(0);
    RedPointController::Instance().Active(
        RPath::GiftBagEntry_GiftBagBigMonthCard,
        isFree || CanClaimCard(BigMonthCardTriggerGift()) || CanClaimCard(RetinueMonthCardTriggerGift()));
}

} // namespace client
