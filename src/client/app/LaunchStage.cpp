/*
 * Takes the game from its start, or a restart, to the update stage by way of the player's consent
 * and the SDK's start. OnEnter sets up the listeners and runs ShowPreLoading, which waits for a
 * usable server address and for the warnings to be read, then moves on, starts the SDK or asks for
 * consent. Consent and the SDK's result come back as events, handled by OnCheckPrivacySuccess and
 * OnSDKInitResult. Their flags outlive the visit, so a restart skips what has already succeeded.
 */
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
#include "platform/files/Folders.h"
#include "platform/system/Device.h"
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
    // Listening has to begin before ShowPreLoading runs, because consent and the SDK's result
    // reach this stage only through these two events.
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
    // Each try reads the address anew, so one that turns up later ends the loop below, which tries
    // again every frame.
    if (!InitializeEntry()) {
        EngineLog::Error("No address of an entry server: \"" + NetworkHelper::GetServerAddress() + "\"");
        LoadMessage{.Tips = TextOf(BuiltInText::NoServer)}.Send();
        LoadMessage::ProgressVisible(false, true);
        while (!InitializeEntry()) co_await EndOfFrame();
    }

    if (!std::exchange(hasWarned_, true)) co_await WarnOfLosses();
    if (isSDKReady_)
        ChangeToNextStage();
    else if (checkedPrivacy_)
        InitSDK();
    else
        PlatformUtil::Instance().CheckPrivacy();
}

// Tells players what they have lost, or will lose when they close the game.
Task<> LaunchStage::WarnOfLosses() {
    const auto warn = [](BuiltInText text, const std::filesystem::path& place) {
        // The callback holds a copy of the source, and pressing the button completes the task. The
        // next warning therefore waits until this one has been dismissed.
        const TaskSource<> read;
        PreMessageBoxView::DirectShow({.content = Format(TextOf(text), place.string()),
                                       .onYes = [read] { read.Complete(); },
                                       .yes = TextOf(BuiltInText::GoOn)});
        return read.GetTask();
    };
    if (const auto file = Device::BrokenIdFile()) co_await warn(BuiltInText::BrokenId, *file);
    const ArchiveSaver* archive = ArchiveManager::Instance().GetSaver(ArchiveType::Client);
    // No second warning is needed when the client archive is initialized and the id is saved. If
    // either fails, the text depends on whether the id is saved.
    if (archive && archive->Initialized() && Device::IsIdSaved()) co_return;
    co_await warn(Device::IsIdSaved() ? BuiltInText::NoFolder : BuiltInText::NoFolderForPlayer,
                  Folders::Persistent().Root());
}

void LaunchStage::OnCheckPrivacySuccess() {
    checkedPrivacy_ = true;
    InitSDK();
}

void LaunchStage::InitSDK() {
    // Counts 0 to 3 pass, so a visit makes up to four attempts. After the fourth failure the
    // player is offered a restart instead.
    if (initSDKRetryCount_ > MaxInitSDKRetryCount)
        return PreMessageBoxView::Show(config::MessageType::Network_ConnectTimeout, &Restart);
    initSDKRetryCount_++;
    PlatformUtil::Instance().InitSDK();
}

void LaunchStage::OnSDKInitResult(bool isSuccess) {
    if (!isSuccess) return InitSDK();
    // Stays set after the stage is left, so the next visit goes straight on and doesn't run
    // InitThirdPartySDK again.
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
    // The recorder is added before AppLaunch is raised below, so it is already in place for that
    // event.
    SDKManager::Instance().AddEventRecorder(std::make_shared<EventLogRecorder>());
    PlatformUtil::Instance().InitAdsModule();
    EventDispatcher::TriggerEvent(LaunchEventDef::AppLaunch);
}

void LaunchStage::ChangeToNextStage() {
    StageManager::Instance().ChangeStage<UpdateStage>();
}

} // namespace client
