// The choice of the interface language. A new language restarts the client.
#pragma once

#include "client/ui/common/FGUIBase.h"
#include "config/enums/LanguageSwitch.h"

namespace platform::ui::SettingsView {
class UI_LanguageSwitchWnd;
}

namespace client {

class LanguageSwitchWnd final : public FGUIBase {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void RefreshLanguageList();
    Task<> Choose(config::LanguageSwitch language);

    Maybe<ui::SettingsView::UI_LanguageSwitchWnd> main_;
};

} // namespace client
