// Loads packaged assets for the resource manager. Also holds the servers' download settings and the settings files that
// the build writes.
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
    bool EarlyInitCrashReport = false; // start crash reporting at once instead of after the consent
    std::string QAAssistantUrl;        // a page for testers
    BASE_RECORD(PlayModeSettings, PlayMode, EnableSplitPackage, EarlyInitCrashReport, QAAssistantUrl)

    static const PlayModeSettings& Instance();
};

// Where the newest assets are, according to the entry server.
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
    // The groups of downloaded files. The first is downloaded before the game starts.
    static constexpr std::string_view Groups[] = {"first_group", "b_group"};

    // Whether the active files have all tables, the look of the windows, and those that report errors. Without them the
    // client could not start, nor fetch better ones.
    static bool CanStart();
    // Also reads all JSON that a new release brings: with one broken layout, the hall would be a jumble until the next.
    static bool IsSound();

    // Always completes. Failures are logged, and later loads then use the packaged files.
    Task<> Init(AssetPlayMode playMode);

    bool Exist(std::string_view path, std::string_view extName) override;
    Ref<IRes> LoadSync(std::string_view path, std::string_view extName) override;
    Task<Ref<IRes>> LoadAsync(std::string path, std::string extName) override;
    void ReleaseUnusedAssets() override;

    // Joins the address, the system, the game's version and the assets' version.
    static std::string GetHostServerURL(std::string_view address);
    // Switches to the servers that PatchUpdater now names.
    void ChangeResUrl();
    Ref<platform::Downloader> CreateFirstGroupDownloader();
    Ref<platform::Downloader> CreateAllGroupDownloader();
    Ref<platform::Downloader> CreateResourceDownloader(const std::string& tag, int downloadingMaxNum,
                                                       int failedTryAgain);
};

// Parses "20240131_235900"; returns nothing for any other form.
std::optional<DateTime> TryGetTimeByBundleFormat(std::string_view text);

} // namespace client
