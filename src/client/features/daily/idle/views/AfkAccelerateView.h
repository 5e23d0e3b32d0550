// Sells some hours of production at once: for an advert or for a token.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::AfkSystem {
class UI_AfkAccelerateWnd;
}

namespace client {

class AfkAccelerateView final : public FGUIBase {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshView();
    void RefreshRewardList();
    void RefreshFreeButton();
    void RefreshTokenButton();
    void OnFreeClicked();
    void OnTokenClicked();
    Action Acceleration(bool isFree);

    Maybe<ui::AfkSystem::UI_AfkAccelerateWnd> main_;
    Subscription cooldown_;
};

} // namespace client
