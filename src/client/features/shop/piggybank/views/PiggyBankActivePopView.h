// Announces a new piggy bank. The player accepts it, sees it, and then finds it in the hall.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace client {

class PiggyBankData;

class PiggyBankActivePopView final : public OfferView {
public:
    // The bank has a gift.
    static void Show(PiggyBankData& piggyBankData, Action autoEjectEndCall);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshOffer() override;
    // Only its button leads on.
    bool OnEscapeButtonDown() override { return false; }
    void OnBtnCheckCall();

    Ref<PiggyBankData> bank_;
};

} // namespace client
