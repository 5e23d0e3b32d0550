// A piggy bank: how full it is, and its price. It can be bought when it is full.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::PiggyBank {
class UI_PiggyBankWnd;
}

namespace client {

class PiggyBankData;

class PiggyBankMainView final : public OfferView {
public:
    // A bank that nothing sells now only runs the end call.
    static void Show(PiggyBankData& piggyBankData, Action autoEjectEndCall = {});
    static void Show(int32_t bankID, Action autoEjectEndCall);

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshOffer() override;
    void OnBtnBuyCall();

    Maybe<ui::PiggyBank::UI_PiggyBankWnd> main_;
    Ref<PiggyBankData> bank_;
};

} // namespace client
