// The big month cards that are on offer, up to three.
#pragma once

#include "client/features/shop/monthcards/views/BigMonthCardCommodityDecorator.h"
#include "client/features/shop/offers/TriggerGift.h"
#include "client/features/shop/offers/views/OfferView.h"

namespace client {

class BigMonthCardView final : public OfferView {
public:
    // The gift of the big cards or of the retinue's card.
    static void Show(TriggerGift& triggerGift, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshOffer() override;
    void AddCard(std::string_view url, BigMonthCardType type);
    StuffData::Stuffs GetTopBarStuffs() const;

    Maybe<ui::Subscription::UI_BigMonthCardWnd> main_;
    Ref<TriggerGift> triggerGift_;
    std::vector<Ref<BigMonthCardCommodityDecorator>> cards_;
};

} // namespace client
