// The hall's settings: the player's id, the version, and the ways to the account, the preferences and the services.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SettingsView {
class UI_SystemSettingWnd;
}

namespace client {

class SystemSettingView final : public FGUIBase {
public:
    void ClearArchive(); // asks first

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;
    void RefreshBtn();
    void OnTxtVersionClick();
    static Task<> AskToClearArchive();

    Maybe<ui::SettingsView::UI_SystemSettingWnd> main_;
    int clickCount_ = 0; // quick taps on the version, which reveal the fights with others
    double clickTime_ = 0;
};

} // namespace client
