// The skill-stone gift bag, with a video about skill stones that is rewarded once.
#pragma once

#include "client/features/shop/offers/views/OfferView.h"
#include "client/services/VideoResource.h"

namespace platform::ui::GiftBagSkillStone {
class UI_GiftBagSkillStoneWnd;
}

namespace client {

class GiftBagSkillStoneView final : public OfferView {
public:
    static void Show(Commodity& commodity, Action autoEjectEndCall = {});

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void RefreshOffer() override;
    void RefreshVideoBtn();
    void OnPlayVideoViewClosed();

    VideoResource video_;
    Maybe<ui::GiftBagSkillStone::UI_GiftBagSkillStoneWnd> main_;
};

} // namespace client
