// A timed offer beside the first payment's gift, with a preview of that gift while it is still to come.
#pragma once

#include "client/features/shop/offers/TriggerGift.h"
#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::GiftBagFirstCharge {
class UI_GiftBagFirstChargeMain2;
}

namespace client {

class GiftBagFirstCharge2View final : public OfferView {
public:
    // The gift sells one commodity.
    static void Show(TriggerGift& triggerGift, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override;

    Maybe<ui::GiftBagFirstCharge::UI_GiftBagFirstChargeMain2> main_;
};

} // namespace client
