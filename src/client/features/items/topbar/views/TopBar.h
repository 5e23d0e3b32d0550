// The top bar of the hall and of a few full pages: the player's portrait, the resource bars, a bar for premium coins
// while the player holds any, and a settings or reset button.
#pragma once

#include "client/features/items/topbar/views/TopBarCom.h"

namespace platform::ui::General {

class UI_TopBar : public UI_TopBarBase {
public:
    // Call Init when the screen shows, and UnInit when it hides.
    void Init(bool showPortrait);
    void UnInit();
    void Dispose() override;

    void InitBar(Ref<client::StuffData> stuff, bool showVorlaCoin);
    void InitBar(client::StuffData::Stuffs stuffs, bool showVorlaCoin);
    void InitBar(const std::vector<config::Token>& tokens, bool showVorlaCoin);

    bool IconVisible() const { return m_CtrlShowPlayerIcon->SelectedIndex() == 1; }
    void SetIconVisible(bool isVisible);
    bool SettingVisible() const { return m_CtrlShowSetting->SelectedIndex() == 1; }
    void SetSettingVisible(bool isVisible);
    bool ResetVisible() const { return m_CtrlShowReset->SelectedIndex() == 1; }
    void SetResetVisible(bool isVisible);
    // Loads the portrait and its frame again.
    void RefreshIcon();

private:
    void InitVorlaCoinBar(bool showVorlaCoin);
    void TryRefreshTopBar();
    void TrySetVorlaCoinBarVisibility();
    void ShowSettingDot(std::string_view path);

    bool showVorlaCoin_ = false;
    base::OwnerScope events_;
};

} // namespace platform::ui::General
