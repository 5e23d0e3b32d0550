// A gift bag for reaching a level.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"
#include "client/features/shop/purchase/views/GiftBagDecorators.h"

namespace platform::ui::GiftBagProgress {
class UI_GiftBagProgressWnd;
}

namespace client {

class GiftBagProgressView final : public OfferView {
public:
    // `ctrlIdx` is the page of the content: the step of levels.
    static void Show(Commodity& commodity, int32_t ctrlIdx, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnHide() override;
    void RefreshOffer() override;

    Ref<GiftBagProgressDecorator> content_;
    Maybe<ui::GiftBagProgress::UI_GiftBagProgressWnd> main_;
};

} // namespace client
