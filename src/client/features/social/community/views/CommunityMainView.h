// The community channels as tabs, each with its rewards and a button that opens it.
#pragma once

#include "client/features/social/community/CommunityController.h"
#include "client/ui/common/FGUIBase.h"
#include "ui/SettingsView.h"

namespace platform::ui::SettingsView {

class UI_BtnTab : public UI_BtnTabBase {
public:
    void Refresh(const client::CommunityEntry& entry);
};

class UI_BtnCommunity : public UI_BtnCommunityBase {
public:
    void Refresh(const client::CommunityEntry& entry);
};

} // namespace platform::ui::SettingsView

namespace client {

class CommunityMainView final : public FGUIBase {
public:
    static void Show();

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnCmd(const ViewCmd& cmd) override;

    void Refresh();
    void RefreshByEntry(int index);

    Maybe<ui::SettingsView::UI_CommunityWnd> main_;
    std::vector<CommunityEntry> entries_;
};

} // namespace client
