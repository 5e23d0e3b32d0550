// A single month card: its privileges, its daily reward and those for many claims, and the button that buys or renews
// it.
#pragma once

#include "client/features/shop/monthcards/SubscribeData.h"
#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::Subscription {
class UI_MiniMonthCardWnd;
}

namespace client {

class MiniMonthCardView final : public OfferView {
public:
    static void Show(Commodity& commodity, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshOffer() override;
    void RefreshCD();
    void RefreshList();
    void OnBought() override {}
    Task<> Purchase();

    Maybe<ui::Subscription::UI_MiniMonthCardWnd> main_;
    Ref<SubscribeData> data_;
    Subscription countdown_;
};

} // namespace client
