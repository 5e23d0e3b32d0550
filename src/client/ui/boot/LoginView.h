// The login screen: the selected server, the start button and the entries around it.
//
//   LoginView::Show({}, Bind<&LoginStage::OnPlayerLogin>(this));
#pragma once

#include "client/ui/common/FGUIBase.h"

namespace platform::ui::General {
class UI_BtnDownload;
}
namespace platform::ui::Login {
class UI_LoginMain;
}

namespace client {

struct LogicServerData;

class LoginView final : public FGUIBase {
public:
    // Gets the game session's id.
    using LoginCall = Delegate<void(const std::string&)>;

    using FGUIBase::Show;
    static void Show(Action closeCall, LoginCall onPlayerLoginSuccess);
    void CloseSelf() override;
    // Asks whether to end the game.
    bool OnEscapeButtonDown() override;

private:
    void OnBind(ui::Component& pane) override;
    void OnShow() override;
    void OnHide() override;
    void OnCmd(const ViewCmd& cmd) override;
    void OnModelChangedEvent(const ModelEventArgs& args) override;

    void PopupAnnounce();
    void RefreshCommunity();
    void RefreshUnreadMark();
    void SelectServer(const LogicServerData& server);
    void SwitchServer();
    Task<> Start();
    Task<> ClearArchive();

    Maybe<ui::Login::UI_LoginMain> main_;
    Maybe<ui::General::UI_BtnDownload> btnDownload_;
    int32_t selectedServerID_ = 0;
    bool popupAnnounce_ = false; // announcements open by themselves once
};

} // namespace client
