// Downloads the rest of the game during play, for builds whose files are split in two.
//
//   if (SplitPackageManager::Instance().IsForceUpdate()) ResDownloadView::Show();
//
// SplitPackageManager::DownloadState is raised on the client's event bus whenever the state changes.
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
    // Whether the player has reached the end of the content that is already installed.
    bool IsForceUpdate() const;
    bool IsStarted() const { return !splitResComplete_ && state_.Progress > 0; }

    // Starts the download if anything is missing.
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
