// Invites a guest to bind the account and shows the reward. Declining asks for confirmation.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::Login {
class UI_BindAccountPopup;
}

namespace client {

class BindAccountPopupView final : public FGUIBase {
public:
    using FGUIBase::Show;
    static void Show(Action closeCall);
    void CloseSelf() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void ShowRewards();
    void OnBindAccountCall();
    void CloseForGood();
    void RunCloseCall();

    Maybe<ui::Login::UI_BindAccountPopup> main_;
    Action closeCall_;
};

} // namespace client
