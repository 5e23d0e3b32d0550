// What helps one hero to grow: a timed offer of several commodities.
#pragma once

#include "client/features/shop/offers/TriggerGift.h"
#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::GiftBagHeroCultivation {
class UI_GiftBagHeroCultivationWnd;
}

namespace client {

class GiftBagHeroCultivationView final : public OfferView {
public:
    // `autoEjectEndCall` runs at once if there is no content for the gift's hero.
    static void Show(TriggerGift& gift, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override;

    Maybe<ui::GiftBagHeroCultivation::UI_GiftBagHeroCultivationWnd> main_;
};

} // namespace client
