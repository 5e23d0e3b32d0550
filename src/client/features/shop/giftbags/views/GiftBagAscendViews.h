// The windows of the ascend gift bags. The richer one also shows what the bag makes of the player's item.
#pragma once

#include "client/features/shop/giftbags/GiftBagAscendController.h"
#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::GiftBagAscend {
class UI_GiftBagAscend0Wnd;
class UI_GiftBagAscend1Wnd;
} // namespace platform::ui::GiftBagAscend

namespace client {

class GiftBagAscendView : public OfferView {
public:
    // Opens the window that the bag asks for. `endCall` runs at once if the bag isn't on offer.
    static void Show(int32_t giftBagID, Action endCall = {});

protected:
    void OnShow() override;
    // What both windows have in common.
    template <class Pane>
    void ShowBag(Pane& pane);

    Ref<GiftBagAscendData> bag_;
};

class GiftBagAscend0View final : public GiftBagAscendView {
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override;

    Maybe<ui::GiftBagAscend::UI_GiftBagAscend0Wnd> main_;
};

class GiftBagAscend1View final : public GiftBagAscendView {
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override;
    void ShowFormula();

    Maybe<ui::GiftBagAscend::UI_GiftBagAscend1Wnd> main_;
};

} // namespace client
