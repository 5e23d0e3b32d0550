// The preferences of this device: sound, picture, controls and what a run displays. Changes apply at once.
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::SettingsView {
class UI_GameSettingWnd;
}

namespace client {

class GameSettingView final : public FGUIBase {
private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void Refresh();
    void SetFrameRate(bool isHigh);
    void SetLowBattery(bool isOn);

    Maybe<ui::SettingsView::UI_GameSettingWnd> main_;
};

} // namespace client
