// Announces a growth fund that has just been offered, and leads to it.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace client {

class GrowthRewardActiveView final : public OfferView {
public:
    static void Show(Commodity& commodity, Action autoEjectEndCall = {});
    bool OnEscapeButtonDown() override { return false; }

private:
    void OnBind(ui::Component& pane) override;
    void RefreshOffer() override;
    void OnBtnCheckCall();
};

} // namespace client
