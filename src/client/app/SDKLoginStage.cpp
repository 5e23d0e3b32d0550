#include "client/app/SDKLoginStage.h"

#include "base/Logger.h"
#include "client/app/LoginStage.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/services/CrashReportHelper.h"
#include "client/session/LaunchEvents.h"
#include "client/session/SessionEvents.h"
#include "client/ui/boot/BootEvents.h"
#include "client/ui/boot/BuildInfoView.h"
#include "client/ui/boot/PreLoadingView.h"
#include "client/utility/Utility.h"
#include "framework/mvc/UIManager.h"

namespace client {

class HallView;
class LoginView;

void SDKLoginStage::OnEnter() {
    StageBase::OnEnter();
    enableClickCallSDK_ = false;
    manualLoginCancel_ = false;
    BuildInfoView::Show();
    PreLoadingView::Show();
    CrashReportHelper::SetScene(4);
    LoadMessage::ProgressVisible(false, false);
    EventDispatcher::TriggerEvent(LaunchEventDef::SDKLoginStage);
    visit_.Add(EventDispatcher::Listen(SDKEventDef::SDKLoginCallback, Bind<&SDKLoginStage::OnSDKLoginResult>(this)));
    visit_.Add(
        EventDispatcher::Listen(EventDef::OnClickPreLoadingView, Bind<&SDKLoginStage::OnClickPreLoadingView>(this)));
    visit_.Add(EventDispatcher::Listen(EventDef::OnPreLoadingViewEscapeButtonDown,
                                       Bind<&SDKLoginStage::OnPreLoadingViewEscapeButtonDown>(this)));
    visit_.Add(EventDispatcher::Listen(EventDef::OnApplicationPause, Bind<&SDKLoginStage::OnApplicationPause>(this)));
    UIManager::Instance().CloseAndDestroyImmediately<HallView>();
    LoginSDK();
}

void SDKLoginStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
}

void SDKLoginStage::LoginSDK() {
    manualLoginCancel_ = false;
    PlatformUtil::Instance().Login();
}

void SDKLoginStage::OnSDKLoginResult(SDKLoginResult result, const std::string& /*json*/) {
    if (result != SDKLoginResult::Success) {
        enableClickCallSDK_ = manualLoginCancel_ = true;
        return;
    }
    message_.Set(config::ProgressStep::LoginUser, 0, 0);
    EventDispatcher::TriggerEvent(LaunchEventDef::ChannelUserLogin,
                                  UserUtility::PublicId(PlatformUtil::Instance().GetUserID()));
    UIManager::Instance().Close<LoginView>();
    PlatformUtil::Instance().StartUnreadMessageCountPolling();
    StageManager::Instance().ChangeStage<LoginStage>();
}

void SDKLoginStage::OnClickPreLoadingView() {
    GAME_LOG("[SDKLoginStage:OnClickPreLoadingView] _enableClickCallSDK: {0}", enableClickCallSDK_);
    if (std::exchange(enableClickCallSDK_, false)) LoginSDK();
}

void SDKLoginStage::OnPreLoadingViewEscapeButtonDown() {
    GAME_LOG("[SDKLoginStage:OnPreLoadingViewEscapeButtonDown] _enableClickCallSDK: {0}", enableClickCallSDK_);
    if (enableClickCallSDK_) PlatformUtil::Instance().Quit();
}

// A player who left the publisher's window without an answer can try again.
void SDKLoginStage::OnApplicationPause(bool isPaused) {
    GAME_LOG(
        "[SDKLoginStage:OnApplicationPause] pause: {0}, IsExiting: {1}, _manualLoginCancel: {2}, "
        "_enableClickCallSDK: {3}",
        isPaused, IsExiting(), manualLoginCancel_, enableClickCallSDK_);
    if (!IsExiting() && !isPaused && !manualLoginCancel_) enableClickCallSDK_ = true;
}

} // namespace client
