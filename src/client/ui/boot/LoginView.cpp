/*
 * Runs the login screen, from choosing a server to handing over a session id. OnShow takes over
 * the player's current server, the selection view can replace it through SelectServer, and Start
 * sends the stored id with the login request. A successful login runs the caller's success call
 * and then closes the view, which runs the close call too. Around this path, events and commands
 * keep the announcements, the community entry, the unread mark and the download button up to date.
 */
#include "client/ui/boot/LoginView.h"

#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/hall/announcements/NewPlayerController.h"
#include "client/features/hall/announcements/views/AnnouncerView.h"
#include "client/features/social/community/CommunityController.h"
#include "client/features/social/community/CommunityEvents.h"
#include "client/features/social/community/views/CommunityMainView.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BuiltInTexts.h"
#include "client/session/LogicServerData.h"
#include "client/session/PlayerController.h"
#include "client/session/SplitPackageManager.h"
#include "client/ui/boot/PreLoadingView.h"
#include "client/ui/boot/ServersSelectView.h"
#include "client/ui/common/MessageBoxView.h"
#include "client/ui/common/UiToolkitExtension.h"
#include "client/ui/common/kit/BtnDownload.h"
#include "framework/event/EventDispatcher.h"
#include "framework/mvc/ModelEvent.h"
#include "framework/mvc/Registry.h"
#include "framework/mvc/UIManager.h"
#include "ui/Login.h"

namespace client {

// The command named here is the one OnCmd handles.
VIEW(LoginView, UICMD::OnUpdateCommunitySetting)

void LoginView::Show(Action closeCall, LoginCall onPlayerLoginSuccess) {
    UIManager::Instance().Show<LoginView>(std::move(closeCall), std::move(onPlayerLoginSuccess));
}

void LoginView::OnBind(ui::Component& pane) {
    main_ = pane.As<ui::Login::UI_LoginMain>();
    // Null if the layout holds another type of button, hence the checks before Init and UnInit.
    btnDownload_ = dynamic_cast<ui::General::UI_BtnDownload*>(main_->m_BtnDownload.Get());
    PlatformUtil& platform = PlatformUtil::Instance();
    const auto showUserCenter = [] { PlatformUtil::Instance().ShowUserCenter(); };

    main_->m_StartButton->OnClick().Set(Bind(this, [this] { Shown().Run(Start()); }));
    main_->m_AnnounceButton->OnClick().Set([] { AnnouncerView::Show(true); });
    main_->m_AnnounceButton->m_CtrlNew->SetSelectedIndex(0);
    main_->m_BtnCheckoutServerEntry->OnClick().Set(Bind<&LoginView::SwitchServer>(this));
    main_->m_BtnClearArchive->OnClick().Set(Bind(this, [this] { Shown().Run(ClearArchive()); }));
    main_->m_TipButton->OnClick().Set([] { MessageBoxView::Show(config::MessageType::CADPATips); });
    main_->m_ButtonBindAccount->OnClick().Set(showUserCenter);

    const bool hasUserCenter = platform.IsShowUserCenter();
    // The flag serves as the page index: false selects 0, true selects 1.
    main_->m_CtrlShowUserCenter->SetSelectedIndex(hasUserCenter);
    if (hasUserCenter) main_->m_UserCenterButton->OnClick().Set(showUserCenter);
    const bool hasService = platform.IsShowCustomerService();
    main_->m_CtrlShowCustomerService->SetSelectedIndex(hasService);
    if (hasService) main_->m_CustomerServiceButton->OnClick().Set([] { PlatformUtil::Instance().OpenServiceChat(); });
}

void LoginView::OnShow() {
    const PlayerController& player = PlayerController::Instance();
    main_->m_Title->SetText(TextOf(BuiltInText::GameName));
    main_->m_CtrlBtnAccountBinding->SetSelectedIndex(0); // the login screen never offers account binding
    RefreshCommunity();
    PopupAnnounce();
    RefreshUnreadMark();
    const auto showDownload = [this](const SplitPackageManager::DownloadState& state) {
        main_->m_CtrlShowDownload->SetSelectedIndex(!state.IsDone);
    };
    // Called once by hand for the present state; the listener added below passes later states to
    // the same function.
    showDownload(SplitPackageManager::Instance().State());
    if (btnDownload_) btnDownload_->Init();

    // Anything but exactly one server selects page 1, and that includes an empty list.
    main_->m_CtrlShowServerSelect->SetSelectedIndex(player.AllLogicServerList().size() != 1);
    // Without a current server the id keeps its value, which is 0 if no server was ever selected.
    if (const auto server = player.CurrentLogicServerData()) SelectServer(*server);
    GAME_LOG_T("构建信息", "Build Info: {0}", BuildInfoUtility::GetBuildInfo().Detail());

    Shown().Add(
        EventDispatcher::Listen(SDKEventDef::ServiceMsgUnreadChanged, Bind<&LoginView::RefreshUnreadMark>(this)));
    Shown().Add(EventDispatcher::Listen<SplitPackageManager::DownloadState>(showDownload));
}

void LoginView::OnHide() {
    if (btnDownload_) btnDownload_->UnInit();
}

void LoginView::CloseSelf() {
    // Read before the base class closes the view, and run after it, so the caller's action finds
    // the login screen already closed.
    const Action closeCall = Param<Action>(0);
    FGUIBase::CloseSelf();
    if (closeCall) closeCall();
}

bool LoginView::OnEscapeButtonDown() {
    if (PlatformUtil::IsSupportQuitApp())
        PlatformUtil::Instance().Quit();
    else
        MessageBoxView::Show(config::MessageType::QuitApp, &QuitGame);
    return false;
}

void LoginView::OnCmd(const ViewCmd& cmd) {
    if (cmd.Cmd == UICMD::OnUpdateCommunitySetting) RefreshCommunity();
}

void LoginView::OnModelChangedEvent(const ModelEventArgs& args) {
    // Announcements may arrive after OnShow has found none, so the popup gets another try here.
    if (args.EventID == ModelEvent::OnAnnounceChanged) PopupAnnounce();
}

void LoginView::PopupAnnounce() {
    // OnShow doesn't reset this flag, so showing the same view again doesn't repeat the popup.
    if (popupAnnounce_) return;
    NewPlayerController& welcome = NewPlayerController::Instance();
    const bool isWelcome = welcome.CanNewPlayerAnnouncerPopup();
    // Leaves the flag unset when there is nothing to show, so that a later change of the
    // announcements can still open them.
    if (!isWelcome && AnnounceController::Instance().GetAnnounceDataList().empty()) return;
    popupAnnounce_ = true; // first: showing an entry marks it as read, which leads here again
    AnnouncerView::Show(true);
    // The announcer view has to be requested first, as the welcome entry is popped up after it.
    if (isWelcome) welcome.AutoPopupNewPlayerAnnouncerView();
}

void LoginView::RefreshCommunity() {
    main_->m_CtrlShowCummunityEntry->SetSelectedIndex(CommunityController::Instance().IsShow());
    main_->GetChild("CommunityButton")->OnClick().Set(&CommunityMainView::Show);
}

void LoginView::RefreshUnreadMark() {
    const bool hasUnread = PlatformUtil::Instance().ServiceMsgUnreadCount() > 0;
    main_->m_CustomerServiceButton->m_CtrlNew->SetSelectedIndex(hasUnread);
}

// --- the server, and in

void LoginView::SelectServer(const LogicServerData& server) {
    // Start sends this id, so the name and state on the screen must change together with it, as
    // they do here.
    selectedServerID_ = server.ID;
    main_->m_ComServerState->m_CtrlState->SetSelectedIndex(static_cast<int>(server.State));
    UiToolkitExtension::Set(main_->m_TxtServerName, server.Name());
}

void LoginView::SwitchServer() {
    // SelectServer is the callback, so a choice made there takes the same path as the default
    // server in OnShow.
    ServersSelectView::Show(Bind<&LoginView::SelectServer>(this));
}

// The pre-loading view covers this one during the login. After a failure the player can try again.
Task<> LoginView::Start() {
    PreLoadingView::Show();
    const std::string session = co_await PlayerController::Instance().RequestLoginPlayer(selectedServerID_);
    // An empty session id stands for a failed login. Closing the pre-loading view uncovers this
    // screen, with the selected server unchanged.
    if (session.empty()) {
        UIManager::Instance().Close<PreLoadingView>();
        co_return;
    }
    // Runs before CloseSelf, while the view's parameters are still in place. The order for the
    // caller is therefore the success call first, the close call second. The pre-loading view
    // isn't closed on this path.
    if (const auto onPlayerLoginSuccess = Param<LoginCall>(1)) onPlayerLoginSuccess(session);
    CloseSelf();
}

Task<> LoginView::ClearArchive() {
    const MsgBoxChoice choice = co_await MessageBoxView::ShowASyncForChoice(config::MessageType::ClearArchiveAlert);
    // Any other choice, such as no, leaves the data alone.
    if (choice == MsgBoxChoice::Yes) ClearPlayerData();
}

} // namespace client
