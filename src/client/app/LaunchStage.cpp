#include "client/app/LaunchStage.h"

#include "base/EngineLog.h"
#include "client/analytics/EventLogRecorder.h"
#include "client/analytics/SDKManager.h"
#include "client/app/Restart.h"
#include "client/app/UpdateStage.h"
#include "client/archive/ArchiveManager.h"
#include "client/archive/ClientArchive.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SDKEvents.h"
#include "client/services/BuiltInTexts.h"
#include "client/services/BundleResLoader.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/LoadMessage.h"
#include "client/session/LaunchEvents.h"
#include "client/session/NetworkHelper.h"
#include "client/session/NetworkNotices.h"
#include "client/ui/boot/BuildInfoView.h"
#include "client/ui/boot/PreLoadingView.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/MessageBoxView.h"
#include "framework/mvc/UIManager.h"
#include "network/ServerEntry.h"
#include "platform/time/Waits.h"

namespace client {

namespace {

bool InitializeEntry() {
    return network::ServerEntry::Initialize(NetworkHelper::GetServerAddress());
}

} // namespace

void LaunchStage::OnEnter() {
    StageBase::OnEnter();
    initSDKRetryCount_ = 0;
    visit_.Add(
        EventDispatcher::Listen(SDKEventDef::CheckPrivacySuccess, Bind<&LaunchStage::OnCheckPrivacySuccess>(this)));
    visit_.Add(EventDispatcher::Listen(SDKEventDef::InitSDKCallback, Bind<&LaunchStage::OnSDKInitResult>(this)));
    MessageBoxView::CloseAndClear(); // the earlier questions are no longer of use
    PreMessageBoxView::Close();
    UIManager::Instance().CloseAllInStack(true);
    NetworkNotices::Watch();
    visit_.Run(ShowPreLoading());
}

void LaunchStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
}

Task<> LaunchStage::ShowPreLoading() {
    BuildInfoView::Show();
    PreLoadingView::Show();
    if (!InitializeEntry()) {
        EngineLog::Error("No address of an entry server: \"" + NetworkHelper::GetServerAddress() + "\"");
        LoadMessage{.Tips = TextOf(BuiltInText::NoServer)}.Send();
        LoadMessage::ProgressVisible(false, true);
        while (!InitializeEntry()) co_await EndOfFrame();
    }

    ArchiveLoader* archive = ArchiveManager::Instance().GetLoader(ArchiveType::Client);
    if ((!archive || !archive->Initialized()) && !std::exchange(toldOfArchive_, true)) {
        const TaskSource<> read;
        PreMessageBoxView::DirectShow(
            {.content = Format(TextOf(BuiltInText::NoFolder), ClientArchiveFile().parent_path().string()),
             .onYes = [read] { read.Complete(); },
             .yes = TextOf(BuiltInText::GoOn)});
        co_await read.GetTask();
    }
    if (isSDKReady_)
        ChangeToNextStage();
    else if (checkedPrivacy_)
        InitSDK();
    else
        PlatformUtil::Instance().CheckPrivacy();
}

void LaunchStage::OnCheckPrivacySuccess() {
    checkedPrivacy_ = true;
    InitSDK();
}

void LaunchStage::InitSDK() {
    if (initSDKRetryCount_ > MaxInitSDKRetryCount)
        return PreMessageBoxView::Show(config::MessageType::Network_ConnectTimeout, &Restart);
    initSDKRetryCount_++;
    PlatformUtil::Instance().InitSDK();
}

void LaunchStage::OnSDKInitResult(bool isSuccess) {
    if (!isSuccess) return InitSDK();
    isSDKReady_ = true;
    InitThirdPartySDK();
    PlatformUtil::Instance().StartUnreadMessageCountPolling();
    ChangeToNextStage();
}

void LaunchStage::InitThirdPartySDK() {
    if (!PlayModeSettings::Instance().EarlyInitCrashReport) {
        CrashReportHelper::InitCrashReport();
        CrashReportHelper::SetScene(1);
    }
    SDKManager::Instance().AddEventRecorder(std::make_shared<EventLogRecorder>());
    PlatformUtil::Instance().InitAdsModule();
    EventDispatcher::TriggerEvent(LaunchEventDef::AppLaunch);
}

void LaunchStage::ChangeToNextStage() {
    StageManager::Instance().ChangeStage<UpdateStage>();
}

} // namespace client
