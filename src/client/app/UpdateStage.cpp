/*
 * Takes the player from start-up to the loading stage: ask the entry server, show the terms, sit
 * out maintenance, compare program versions, then update the assets. Enter runs these steps as one
 * coroutine and begins again with a new question after the assets have changed. CheckVersion
 * leaves the download addresses and the wanted version in PatchUpdater, where UpdateResources and
 * its helpers find them, so the two can't change places. A step that can't go on opens a dialog of
 * its own and reports failure, which ends the coroutine without a change of stage. message_
 * carries the progress display through the visit.
 */
#include "client/app/UpdateStage.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/analytics/EventTracker.h"
#include "client/analytics/UpdateContent.h"
#include "client/app/LoadingStage.h"
#include "client/app/Restart.h"
#include "client/features/hall/announcements/AnnounceController.h"
#include "client/features/progress/guide/GuideManager.h"
#include "client/sdk/PlatformBridge.h"
#include "client/sdk/PlatformUtil.h"
#include "client/sdk/SdkSettings.h"
#include "client/services/ARPGBasicConfig.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/BundleResLoader.h"
#include "client/services/CrashReportHelper.h"
#include "client/services/UpdateStageEventArgs.h"
#include "client/session/LaunchEvents.h"
#include "client/session/PlayerController.h"
#include "client/ui/boot/ExplainView.h"
#include "client/ui/boot/ForceUpdateAnnouncer.h"
#include "client/ui/boot/MaintenanceAnnouncer.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/ui/common/ApplicationUtil.h"
#include "framework/mvc/ControllerManager.h"
#include "framework/mvc/ModelManager.h"
#include "framework/resource/ResLoaderManager.h"
#include "network/ServerEntry.h"
#include "platform/http/HttpClient.h"
#include "platform/system/Device.h"
#include "platform/time/Random.h"
#include "platform/time/Waits.h"
#include "protocol/Entry.h"

namespace client {

using config::MessageType;
using config::ProgressStep;
using protocol::EntryRsp;

namespace {

constexpr float UpdatePercentPerSecond = 40;
// Each update may reveal a newer version. After this many checks the servers are taken to disagree.
constexpr int32_t MostEntryChecks = 5;

// The address is stripped of credentials for the log alone; the browser gets it unchanged. The
// branch for the in-app update ignores the address.
void OpenStore(const std::string& appUrl) {
    if (PlatformUtil::GetChannelName() == "tap") { // this store has an in-app update; cancelling it quits
        const SdkSettings& settings = SdkSettings::Instance();
        PlatformBridge::CallJava("UpdateByStore", {Value(settings.StoreClientId), Value(settings.StoreClientToken)});
        return;
    }
    GAME_LOG("打开链接：url: {0}", WithoutCredentials(appUrl));
    ApplicationUtil::OpenURL(appUrl);
}

} // namespace

void UpdateStage::OnEnter() {
    StageBase::OnEnter();
    // std::exchange returns the former flag and sets it in one go, so models are registered on the
    // first visit only, while controllers are registered again on later ones.
    if (!std::exchange(hasModels_, true)) ModelManager::Instance().RegisterAll();
    ControllerManager::Instance().RegisterAll();
    ControllerManager::Instance().InitAllControllers();
    GuideManager::Instance().Reset();
    ModelManager::Instance().ResetAllModels();
    // These two belong to a single visit. Left over from an earlier one, they would suppress the
    // analytics of skipped steps and use up entry checks before the first question.
    isUpdateRes_ = false;
    checkEntryTimes_ = 0;
    CrashReportHelper::SetScene(2);
    message_.Set(ProgressStep::Init, 0, 0);
    message_.Set(ProgressStep::Init, 10, 0.25f);
    // The coroutine belongs to visit_, which OnExit ends, because its steps use members of this
    // stage across long waits for the server and the player.
    visit_.Run(OrRestart(Enter()));
}

void UpdateStage::OnExit() {
    StageBase::OnExit();
    visit_.End();
}

// A round ends in one of three ways: co_return after a failure, co_return after moving on to the
// loading stage, or another question. CheckEntry does the counting, so five rounds can run; if the
// fifth also asks again, the loop ends and the player gets the error dialog with Restart.
Task<> UpdateStage::Enter() {
    while (checkEntryTimes_ < MostEntryChecks) {
        std::optional<EntryRsp> entry = co_await CheckEntry();
        if (!entry) co_return;
        co_await ShowTerms(*entry);
        // The first reply is moved away here and must not be read afterwards. From now on only the
        // returned one counts, since versions and login server may have changed during the
        // maintenance.
        const EntryRsp open = co_await WaitForMaintenance(std::move(*entry));
        if (!CheckVersion(open)) co_return;
        const Result result = co_await UpdateResources();
        if (result == Result::Failed) co_return;
        // The installed assets have just changed, so the server is asked again with the new local
        // version. Its answer may name yet another one.
        if (result == Result::AskAgain) continue;
        co_await OnUpdateStageDone();
        co_return;
    }
    EngineLog::Error("The entry server keeps naming other assets than it gives out.");
    PreMessageBoxView::Show(MessageType::Network_UpdateManifestError, &Restart);
}

Task<std::optional<EntryRsp>> UpdateStage::CheckEntry() {
    // The count rises before the request, so a check without a reply counts too. The first check
    // and the later ones report to different analytics events.
    const bool isFirst = ++checkEntryTimes_ == 1;
    if (isFirst)
        EventDispatcher::TriggerEvent(LaunchEventDef::EntryReq);
    else
        EventDispatcher::TriggerEvent(LaunchEventDef::EntryReqAfterResUpdate, true);
    std::optional<EntryRsp> entry = co_await PlayerController::Instance().CheckEntry();
    // Without a reply no response event is sent, and Enter stops.
    if (!entry) co_return std::nullopt;

    EventDispatcher::TriggerEvent(
        UpdateStageEventArgs(UpdateStageEventArgs::Stage::UpdateStageCheckEntryResult, true, 0, 0, ""));
    const protocol::AppInfo local = BuildInfoUtility::GetAppInfoForServer();
    // Any difference counts, not just a higher number on the server: a server that was rolled back
    // also makes the program "other". A reply without version information counts as no difference.
    const bool isOtherApp = entry->Version && entry->Version->AppVersion != local.Version;
    const bool isOtherRes = entry->Version && entry->Version->ResVersion != local.ResVersion;
    const bool isMaintained = static_cast<bool>(entry->Maintain);
    PlayerController::Instance().ServerEnv = entry->EnvType;
    AnnounceController::Instance().ReqAnnouncement();
    if (isFirst)
        EventDispatcher::TriggerEvent(LaunchEventDef::EntryRsp, isMaintained, isOtherApp, isOtherRes);
    else
        EventDispatcher::TriggerEvent(LaunchEventDef::EntryRspAfterResUpdate, true, isMaintained, isOtherApp,
                                      isOtherRes);
    co_return entry;
}

// Ends only when the player accepts; refusing quits the game.
Task<> UpdateStage::ShowTerms(const EntryRsp& entry) {
    if (ARPGBasicConfig::Instance().EnableExplainView && entry.Legal) {
        // The callback holds a copy of this source, and completing the copy resumes the wait
        // below. The entry is only a reference, which stays valid because Enter keeps the reply in
        // its own frame until this task has ended.
        const TaskSource<> agreed;
        ExplainView::Show(
            *entry.Legal, [agreed] { agreed.Complete(); },
            [] { EventDispatcher::TriggerEvent(LaunchEventDef::ShowExplainView); });
        co_await agreed.GetTask();
    }
    EventDispatcher::TriggerEvent(LaunchEventDef::ShowExplainView);
}

// Returns the entry server's reply after the maintenance has ended.
Task<EntryRsp> UpdateStage::WaitForMaintenance(EntryRsp entry) {
    // Both flags are false during maintenance, so the progress display gives way to the
    // announcement.
    LoadMessage::ProgressVisible(!entry.Maintain, !entry.Maintain);
    if (!entry.Maintain) co_return entry;
    // Completed with the fresh reply that the announcer hands over, which replaces the one passed
    // in. The parameter is taken by value so that it outlives the wait.
    const TaskSource<EntryRsp> ended;
    MaintenanceAnnouncer::Show(*entry.Maintain, [ended](const EntryRsp& fresh) { ended.Complete(fresh); });
    co_return co_await ended.GetTask();
}

// Returns false if the player needs a newer version of the program.
bool UpdateStage::CheckVersion(const EntryRsp& entry) {
    // Has side effects beyond the answer: on success the asset addresses, the wanted version and
    // the login server are set for later steps. A refusal leaves them untouched.
    const protocol::AppInfo local = BuildInfoUtility::GetAppInfoForServer();
    if (entry.Version) {
        const protocol::VersionInfo& version = *entry.Version;
        if (version.AppVersion != local.Version) {
            // The address is copied into the callback, because the reply is gone by the time the
            // player presses the button.
            ForceUpdateAnnouncer::Show(version.AppUpdateContent, [url = version.AppUrl] { OpenStore(url); });
            return false;
        }
        // Without version information these keep what they held before, and the log line below
        // shows those values.
        PatchUpdater::PackageVersion = version.ResVersion;
        PatchUpdater::ResUrl = version.ResUrl;
        PatchUpdater::FallbackResUrl = version.ResFallbackUrl;
    }
    GAME_LOG(Tag::Network, "资源更新地址: {0}, 远端资源版本号: {1}, 本地资源版本号: {2}", PatchUpdater::ResUrl,
             PatchUpdater::PackageVersion, local.ResVersion);
    network::ServerEntry::SetLogin(entry.LoginServer.OrEmpty(), entry.EnvType);
    return true;
}

// --- the game's files

Task<UpdateStage::Result> UpdateStage::UpdateResources() {
    // Only the host mode fetches assets from a server. Other modes report both events with false
    // and finish at once, without touching the manifest.
    const bool isHost = AssetPackage::Default().Mode() == AssetPlayMode::Host;
    EventDispatcher::TriggerEvent(LaunchEventDef::UpdateResVersionFile, isHost);
    EventDispatcher::TriggerEvent(LaunchEventDef::UpdatePatchSheet, isHost);
    if (!isHost) {
        message_.TargetProgress = 80;
        co_return Result::Done;
    }
    BundleResLoader* loader = ResLoaderManager::Instance().GetLoader<BundleResLoader>();
    // Must come after CheckVersion, which put the current addresses into PatchUpdater.
    loader->ChangeResUrl();
    if (!co_await UpdateManifest()) co_return Result::Failed;

    // Created after the manifest update, so that the files to fetch are worked out from the new
    // manifest. With split packages only the first group is fetched here.
    PatchUpdater::Downloader = PlayModeSettings::Instance().EnableSplitPackage ? loader->CreateFirstGroupDownloader()
                                                                               : loader->CreateAllGroupDownloader();
    if (PatchUpdater::Downloader->TotalCount() > 0) {
        if (!co_await Download()) co_return Result::Failed;
    } else {
        GAME_LOG(Tag::Network, "没有要下载的资源");
        // With nothing to fetch and equal versions the work is done. If the versions differ
        // although no file is needed, the new version still has to be flushed below, and the
        // server is asked again.
        if (BuildInfoUtility::BuildInfo::ResVersion() == PatchUpdater::PackageVersion) co_return Result::Done;
    }
    // With a broken release the player goes on with the last one that worked.
    if (!AssetPackage::Default().FlushVersion(&BundleResLoader::IsSound)) co_return Result::Done;
    // Only after the new version has been accepted. Clearing earlier could take away files that
    // the last working version needs.
    AssetPackage::Default().ClearUnusedCache();
    co_return Result::AskAgain;
}

Task<bool> UpdateStage::UpdateManifest() {
    EventTracker::StartTrackUpdateManifestResult();
    // The bar creeps towards a random point short of the end while the request runs, since its
    // real progress isn't known. At 40 percent a second, going from 10 to 90 takes two seconds.
    message_.MoveTo(ProgressStep::Init, Random::Range(85, 96), UpdatePercentPerSecond);
    AssetPackage& package = AssetPackage::Default();
    const bool isUpdated = co_await package.UpdateManifest(std::to_string(PatchUpdater::PackageVersion), 30);
    EventTracker::TrackUpdateManifestResult(isUpdated);
    if (!isUpdated) {
        PreMessageBoxView::Show(MessageType::Network_UpdateManifestError, &Restart);
        EngineLog::Error("补丁清单文件下载失败: " + package.Error());
        co_return false;
    }
    // Waits until the bar has arrived: from 90 to 100 that is 10 / 40, a quarter of a second.
    co_await Seconds(message_.MoveTo(ProgressStep::Init, 100, UpdatePercentPerSecond));
    co_return true;
}

Task<bool> UpdateStage::Download() {
    // Shared by the two ways to fail: no network at the start, and a download that didn't
    // complete.
    const auto fail = [] {
        PreMessageBoxView::Show(MessageType::Network_NotReachable, &Restart, {}, std::string("not reachable"));
    };
    // Set before the first event, so that CheckEventTrack won't report these steps as skipped
    // later on.
    isUpdateRes_ = true;
    EventDispatcher::TriggerEvent(LaunchEventDef::ShowCarrierWarning, true);
    TrackUpdateContent();
    const Reachability reachability = Device::GetReachability();
    if (reachability == Reachability::None) {
        fail();
        co_return false;
    }
    if (reachability == Reachability::CarrierData) {
        // Declining asks again, because the game can't run without its files.
        bool isAgreed = false;
        while (!isAgreed) {
            // A new source for each question, since one that has been completed can't wait for a
            // second answer.
            const TaskSource<bool> choice;
            PreMessageBoxView::Show(
                MessageType::Network_CarrierDataWarning, [choice] { choice.Complete(true); },
                [choice] { choice.Complete(false); }, PatchUpdater::GetDisplayDownloadSize());
            isAgreed = co_await choice.GetTask();
            // Keeps the dialog from returning at once. Unscaled time passes even if game time is
            // halted.
            if (!isAgreed) co_await Seconds(1, TimeKind::Unscaled);
        }
    }

    EventDispatcher::TriggerEvent(LaunchEventDef::ResUpdate, true);
    const Ref<Downloader> downloader = PatchUpdater::Downloader;
    downloader->OnError = [](const std::string& file, const std::string& error) {
        EngineLog::Error("下载失败：" + file + ", error: " + error);
    };
    // The total can't be zero here, because UpdateResources calls Download only when there are
    // files to fetch. The percentage is whole-number division: 7 of 9 files give 700 / 9 = 77,
    // while the event gets the fraction 0.78.
    downloader->OnProgress = [this](int total, int done, int64_t totalBytes, int64_t doneBytes) {
        EventDispatcher::TriggerEvent(LaunchEventDef::ResUpdateProgress,
                                      static_cast<float>(done) / static_cast<float>(total), true);
        message_.Set(ProgressStep::Downloading, done * 100 / total, 0.1f, done, total,
                     PatchUpdater::GetDisplaySize(doneBytes), PatchUpdater::GetDisplaySize(totalBytes));
    };
    const bool isComplete = co_await downloader->Run();
    // The callback captures this stage, but PatchUpdater keeps the downloader beyond this call, so
    // the link is cut on success and failure alike. OnError captures nothing and can stay.
    downloader->OnProgress = {};
    if (!isComplete) {
        EngineLog::Error("下载异常: Failed");
        fail();
        co_return false;
    }
    EventDispatcher::TriggerEvent(LaunchEventDef::ResUpdateDone, true);
    co_return true;
}

// Reports every start-up step to analytics, including those that were skipped.
void UpdateStage::CheckEventTrack() const {
    // After a download the real events have been sent already. Otherwise the same events follow
    // with false, the progress at three sample points.
    if (isUpdateRes_) return;
    EventDispatcher::TriggerEvent(LaunchEventDef::ShowCarrierWarning, false);
    EventDispatcher::TriggerEvent(LaunchEventDef::ResUpdate, false);
    for (const float progress : {0.25f, 0.5f, 0.75f})
        EventDispatcher::TriggerEvent(LaunchEventDef::ResUpdateProgress, progress, false);
    EventDispatcher::TriggerEvent(LaunchEventDef::ResUpdateDone, false);
    EventDispatcher::TriggerEvent(LaunchEventDef::EntryReqAfterResUpdate, false);
    EventDispatcher::TriggerEvent(LaunchEventDef::EntryRspAfterResUpdate, false, false, false, false);
}

Task<> UpdateStage::OnUpdateStageDone() {
    CheckEventTrack();
    ResLoaderManager::Instance().ReleaseUnusedAssets();
    // The extra 0.2 seconds let the player see the full bar before the stage changes.
    co_await Seconds(message_.MoveTo(ProgressStep::UpdateDone, 100, UpdatePercentPerSecond) + 0.2f);
    // Keep this last: leaving the stage runs OnExit, which ends the scope that this very coroutine
    // runs in.
    StageManager::Instance().ChangeStage<LoadingStage>();
}

} // namespace client
