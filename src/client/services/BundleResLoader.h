// Packaged assets for the client's resource front, out of the platform's asset package. Values that the servers give
// for it, and the files of settings that the build makes, are here too.
#pragma once

#include "base/TypeInfo.h"
#include "client/Names.h"
#include "framework/resource/IResLoader.h"
#include "framework/time/DateTime.h"
#include "platform/assets/AssetPackage.h"

#include <optional>
#include <string>
#include <string_view>

namespace client {

// PlayModeSettings.json, among the packaged files.
struct PlayModeSettings {
    AssetPlayMode PlayMode = AssetPlayMode::Offline;
    bool EnableSplitPackage = false;   // the rest is downloaded while the player plays
    bool EarlyInitCrashReport = false; // before anything else, in place of after the consent
    BASE_RECORD(PlayModeSettings, PlayMode, EnableSplitPackage, EarlyInitCrashReport)

    static const PlayModeSettings& Instance();
};

// Where the newest assets are, as the entry server told.
struct PatchUpdater {
    static inline std::string ResUrl;
    static inline std::string FallbackResUrl;
    static inline int64_t PackageVersion = 0;
    static inline Ref<platform::Downloader> Downloader;

    // "12.50MB"
    static std::string GetDisplaySize(int64_t bytes);
    static std::string GetDisplayDownloadSize();
};

class BundleResLoader final : public IResLoader {
public:
    // The groups of files that are downloaded: the first one before the game starts.
    static constexpr std::string_view Groups[] = {"first_group", "b_group"};

    // Completes whatever came of it: what failed is logged, and later loads find what is packaged.
    Task<> Init(AssetPlayMode playMode);

    bool Exist(std::string_view path, std::string_view extName) override;
    Ref<IRes> LoadSync(std::string_view path, std::string_view extName) override;
    Task<Ref<IRes>> LoadAsync(std::string path, std::string extName) override;
    void ReleaseUnusedAssets() override;

    // Address, system, version of the game and of its assets.
    static std::string GetHostServerURL(std::string_view address);
    // From now on the servers of PatchUpdater, as they stand.
    void ChangeResUrl();
    Ref<platform::Downloader> CreateFirstGroupDownloader();
    Ref<platform::Downloader> CreateAllGroupDownloader();
    Ref<platform::Downloader> CreateResourceDownloader(const std::string& tag, int downloadingMaxNum,
                                                       int failedTryAgain);
};

// "20240131_235900"; nothing for anything else.
std::optional<DateTime> TryGetTimeByBundleFormat(std::string_view text);

} // namespace client
