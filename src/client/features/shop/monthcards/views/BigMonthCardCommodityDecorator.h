// One card of the big month cards' window: what it gives, how long it still runs, and its buttons. The three kinds
// differ in what they sell.
#pragma once

#include "base/OwnerScope.h"
#include "client/features/shop/monthcards/views/MonthCardItems.h"
#include "client/features/shop/store/CommodityFactory.h"
#include "client/ui/common/ComponentDecorator.h"

namespace client {

class BigMonthCardCommodityDecorator : public ComponentDecorator {
public:
    void Refresh(BigMonthCardType type);

private:
    void OnInitializeComponent() override;
    void OnHide() override;

    void RefreshCommodity();
    void RefreshRewards();
    void RefreshCD();
    void RefreshState();
    void RefreshBuyBtn();
    void RefreshList();
    void Claim();
    Task<> Purchase();

    BigMonthCardType type_{};
    Ref<SubscribeCommodity> commodity_;
    Ref<SubscribeCommodity> nextCommodity_; // follows a free first card
    Ref<SubscribeData> card_;
    Subscription countdown_;
    Subscription lastDay_;
    OwnerScope scope_;
};

} // namespace client
