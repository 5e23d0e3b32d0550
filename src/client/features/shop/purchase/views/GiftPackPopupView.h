// Sells a gift pack: its contents, or what it always holds and what the player may choose from.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::ShopView {
class UI_GiftPackPopup;
}

namespace client {

class GiftPackPopupView final : public OfferView {
public:
    static void Show(Commodity& commodity, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override;
    void OnBought() override;

    Maybe<ui::ShopView::UI_GiftPackPopup> main_;
};

} // namespace client
