// The growth funds: one tab for each that is offered, and the rewards of its grades by character level.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"

namespace platform::ui::GrowthReward {
class UI_CatalogueLabel;
class UI_GrowthRewardWnd;
} // namespace platform::ui::GrowthReward

namespace client {

class GrowthRewardView final : public OfferView {
public:
    // If there is no fund to show, shows a tip and runs the end call at once.
    static void Show(Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshOffer() override;
    void Select(int32_t label);

    Maybe<ui::GrowthReward::UI_GrowthRewardWnd> main_;
    int32_t label_ = 0;
};

} // namespace client
