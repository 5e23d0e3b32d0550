// The mail from which the player claims the first big month card for free.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace client {

class FreeMonthCardMailView final : public OfferView {
public:
    static void Show(Commodity& firstCard);

private:
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override {}
};

} // namespace client
