// Downloads the rest of the game while the player is already in it, for builds that split their files in two.
//
//   if (SplitPackageManager::Instance().IsForceUpdate()) ResDownloadView::Show();
//
// SplitPackageManager::DownloadState is raised on the client's bus of events whenever there is something new to show.
#pragma once

#include "base/OwnerScope.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"
#include "framework/event/EventArgs.h"
#include "platform/assets/AssetPackage.h"

#include <cstdint>
#include <string>

namespace client {

class SplitPackageManager final : public engine::Singleton<SplitPackageManager, engine::InClient> {
public:
    struct DownloadState final : EventArgs {
        bool IsDone = false;
        bool IsPaused = false;
        float Progress = 0; // of its files, 0 to 1
        int64_t CurrentDownloadSizeBytes = 0;
        int64_t TotalDownloadSizeBytes = 0;
        float Speed = 0; // bytes a second

        int32_t DisplayProgress() const { return static_cast<int32_t>(Progress * 100); }
        std::string CurrentDownloadSize() const;
        std::string TotalDownloadSize() const;
        std::string DisplaySpeed() const;
        std::string LeftTime() const;
    };

    const DownloadState& State() const { return state_; }
    bool IsPaused() const { return state_.IsPaused; }
    void SetPaused(bool isPaused);
    // The player has come as far as the first half of the game goes.
    bool IsForceUpdate() const;
    bool IsStarted() const { return !splitResComplete_ && state_.Progress > 0; }

    // Begins, where there is something to download.
    void CheckSplitPackage();

private:
    Task<> StartUpdate();
    void OnProgress(int total, int done, int64_t totalBytes, int64_t doneBytes);
    void UpdateDone();

    Ref<platform::Downloader> downloader_;
    bool splitResComplete_ = false;
    DownloadState state_;
    double speedSeconds_ = 0; // since the speed was last measured
    int64_t speedBytes_ = 0;
    OwnerScope scope_;
};

} // namespace client
