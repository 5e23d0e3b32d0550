/*
 * Checks for missing game files and fetches them in a background task, keeping one DownloadState
 * that is raised anew with each progress report. CheckSplitPackage creates the downloader and
 * starts StartUpdate, whose callback feeds OnProgress. Success ends in UpdateDone, as do the cases
 * with nothing to fetch, so listeners get a done state either way. A failed run leaves the state
 * unfinished and shows a message box instead.
 */
#include "client/session/SplitPackageManager.h"

#include "base/EngineLog.h"
#include "base/Logger.h"
#include "client/app/Restart.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/services/BundleResLoader.h"
#include "client/ui/boot/PreMessageBoxView.h"
#include "client/utility/TimeFormulateHelper.h"
#include "config/Global.h"
#include "config/records/GlobalDefine.h"
#include "framework/event/EventDispatcher.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/time/Time.h"

#include <cmath>

namespace client {

namespace {

// Speed is measured over at least 1 MiB, so that it doesn't jump with each small report.
constexpr int64_t SpeedSampleBytes = 1 << 20;

} // namespace

std::string SplitPackageManager::DownloadState::CurrentDownloadSize() const {
    return PatchUpdater::GetDisplaySize(CurrentDownloadSizeBytes);
}
std::string SplitPackageManager::DownloadState::TotalDownloadSize() const {
    return PatchUpdater::GetDisplaySize(TotalDownloadSizeBytes);
}
std::string SplitPackageManager::DownloadState::DisplaySpeed() const {
    return IsPaused || IsDone ? "0" : PatchUpdater::GetDisplaySize(static_cast<int64_t>(Speed));
}
std::string SplitPackageManager::DownloadState::LeftTime() const {
    // Until the first sample the speed is 0, which would also break the division below.
    if (IsPaused || IsDone || Speed <= 0) return "--:--:--";
    const auto left = static_cast<float>(TotalDownloadSizeBytes - CurrentDownloadSizeBytes);
    // Rounded up: 2.5 MB left at 1 MB a second counts as 3 seconds.
    return TimeFormulateHelper::TimeFormulate(static_cast<int64_t>(std::ceil(left / Speed)));
}

void SplitPackageManager::SetPaused(bool isPaused) {
    // The flag is stored even without a downloader; an unchanged value doesn't reach the
    // downloader again.
    if (std::exchange(state_.IsPaused, isPaused) == isPaused || !downloader_) return;
    if (isPaused)
        downloader_->Pause();
    else
        downloader_->Resume();
}

bool SplitPackageManager::IsForceUpdate() const {
    const int32_t level = CharacterController::Instance().CharacterLv();
    return !splitResComplete_ && level >= config::Global::Define()->NovicePlayerKnightsLevel;
}

void SplitPackageManager::CheckSplitPackage() {
    if (!PlayModeSettings::Instance().EnableSplitPackage) return UpdateDone();
    state_ = {};
    // Only host mode downloads files; in the others the package counts as complete.
    if (AssetPackage::Default().Mode() != AssetPlayMode::Host) return UpdateDone();
    downloader_ = ResLoaderManager::Instance().GetLoader<BundleResLoader>()->CreateResourceDownloader(
        std::string(BundleResLoader::Groups[1]), 1, 3);
    splitResComplete_ = downloader_->TotalCount() == 0;
    if (!splitResComplete_) {
        scope_.End(); // an earlier one
        scope_.Run(StartUpdate());
        return;
    }
    GAME_LOG(Tag::Network, "没有要下载的资源");
    UpdateDone();
}

Task<> SplitPackageManager::StartUpdate() {
    // Its own reference, because CheckSplitPackage may replace downloader_ while this task waits.
    const Ref<Downloader> downloader = downloader_;
    speedSeconds_ = Time::RealSinceStart();
    speedBytes_ = 0;
    EventDispatcher::TriggerEvent(state_);
    downloader->OnError = [](const std::string& file, const std::string& error) {
        EngineLog::Error("下载失败：" + file + ", error: " + error);
    };
    downloader->OnProgress = [this](int total, int done, int64_t totalBytes, int64_t doneBytes) {
        OnProgress(total, done, totalBytes, doneBytes);
    };
    const bool isComplete = co_await downloader->Run();
    // OnProgress clears IsDone, so a report arriving after UpdateDone would undo it.
    downloader->OnProgress = {};
    if (isComplete) {
        AssetPackage::Default().ClearUnusedCache();
        UpdateDone();
        co_return;
    }
    EngineLog::Error("下载异常: Failed");
    PreMessageBoxView::Show(config::MessageType::Network_NotReachable, &Restart, {}, std::string("not reachable"));
}

void SplitPackageManager::OnProgress(int total, int done, int64_t totalBytes, int64_t doneBytes) {
    state_.IsDone = false;
    // Counted in files, not bytes: 3 of 12 files give 0.25, shown as 25.
    state_.Progress = static_cast<float>(done) / static_cast<float>(total);
    state_.CurrentDownloadSizeBytes = doneBytes;
    state_.TotalDownloadSizeBytes = totalBytes;
    const double now = Time::RealSinceStart();
    // Between samples the last speed stands. 3 MiB in 2 seconds give 1.5 MiB a second; the time
    // check keeps the divisor above zero.
    if (doneBytes - speedBytes_ >= SpeedSampleBytes && now > speedSeconds_) {
        state_.Speed = static_cast<float>(static_cast<double>(doneBytes - speedBytes_) / (now - speedSeconds_));
        speedBytes_ = doneBytes;
        speedSeconds_ = now;
    }
    EventDispatcher::TriggerEvent(state_);
}

void SplitPackageManager::UpdateDone() {
    // From here on IsForceUpdate and IsStarted are both false.
    splitResComplete_ = true;
    state_.IsDone = true;
    EventDispatcher::TriggerEvent(state_);
}

} // namespace client
