// The month cards on offer. The gift of the big cards sells a card and an advanced one, or three: a free first card,
// the card that follows it, and the advanced one.
#pragma once

#include "client/features/shop/offers/TriggerGift.h"
#include "client/features/shop/store/CommodityFactory.h"

namespace client::MonthCards {

Maybe<TriggerGift> BigMonthCardTriggerGift();
Maybe<TriggerGift> RetinueMonthCardTriggerGift();
Ref<SubscribeCommodity> FirstCommodity();
bool HasSecondCommodity();
Ref<SubscribeCommodity> SecondCommodity();
Ref<SubscribeCommodity> LastCommodity();
Ref<SubscribeCommodity> RetinueMonthCardCommodity();
// Sets the red dot of the hall's entry.
void CheckShowMonthCardRedPoint();

} // namespace client::MonthCards
