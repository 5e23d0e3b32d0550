// Refills energy: for another token a few times a day, or for watching an advert.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_EnergyPurchaseWnd;
}

namespace client {

class EnergyPurchaseWnd final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;

    void RefreshPurchase();
    void RefreshAdvert();
    void RefreshCooldown();
    void OnPayClicked();
    void OnAdvertClicked();

    Maybe<ui::General::UI_EnergyPurchaseWnd> main_;
    Subscription cooldown_;
};

} // namespace client
