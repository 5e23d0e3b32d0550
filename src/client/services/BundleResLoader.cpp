#include "client/services/BundleResLoader.h"

#include "base/EngineLog.h"
#include "base/Json.h"
#include "base/Text.h"
#include "client/services/BuildInfoUtility.h"
#include "client/services/TestEnv.h"
#include "config/Manifest.h"
#include "framework/common/PathUtils.h"
#include "framework/resource/ResLoaderManager.h"
#include "platform/assets/TextAsset.h"

#include <algorithm>
#include <cctype>

namespace client {

namespace {

class BundleRes final : public IRes {
public:
    explicit BundleRes(Ref<AssetHandle> handle) : handle_(std::move(handle)) {}
    base::Object* Asset() const override { return handle_ ? handle_->Asset() : nullptr; }
    Ref<IRes> Copy() const override { return Make<BundleRes>(handle_ ? handle_->Copy() : nullptr); }

private:
    Ref<AssetHandle> handle_;
};

std::string LocationOf(std::string_view path, std::string_view extName) {
    return std::string(path) + "." + std::string(extName);
}

PlayModeSettings ReadPlayModeSettings() {
    try {
        if (const auto text = PathUtils::ReadStreamingAssetsText("PlayModeSettings.json"))
            return FromJson<PlayModeSettings>(*text);
    } catch (const std::exception& error) {
        EngineLog::Error("PlayModeSettings.json can't be read: " + std::string(error.what()));
    }
    EngineLog::Error("获取不到PlayModeSettings");
    return {};
}

} // namespace

const PlayModeSettings& PlayModeSettings::Instance() {
    static const PlayModeSettings settings = ReadPlayModeSettings();
    return settings;
}

std::string PatchUpdater::GetDisplaySize(int64_t bytes) {
    const auto size = static_cast<float>(bytes);
    if (size >= 1073741824.0f) return Format("{0:f2}GB", size / 1073741824.0f);
    if (size >= 1048576.0f) return Format("{0:f2}MB", size / 1048576.0f);
    if (size > 1024.0f) return Format("{0:f2}KB", size / 1024.0f);
    return Format("{0:f2}B", bytes);
}

std::string PatchUpdater::GetDisplayDownloadSize() {
    if (Downloader) return GetDisplaySize(Downloader->TotalBytes());
    EngineLog::Error("下载器为空");
    return {};
}

bool BundleResLoader::CanStart() {
    try {
        for (const char* file : {"PreLoad/PreLoad", "PreLoad/PreLoad_layout", "General/General",
                                 "General/General_layout", "Theme/Theme", "Theme/Frames", "Theme/Art"}) {
            const auto name = Format("Assets/Res/FGUI/{0}.json", file);
            const Ref<AssetHandle> asset = AssetPackage::Default().Load(name);
            const auto* text = asset->As<platform::TextAsset>();
            if (!text) throw IOException(name + " is missing");
            if (Json::Parse(text->Bytes).Size() == 0) throw FormatException(name + " is empty");
        }
        const config::Config::Loader load = [](std::string_view name, std::string_view ext) {
            return ResLoaderManager::Instance().LoadRawDefineSync(name, ext);
        };
        config::Config::Manifest(load).CheckTables();
        return true;
    } catch (const std::exception& error) {
        EngineLog::Error("The client can't start with these assets: " + std::string(error.what()));
        return false;
    }
}

bool BundleResLoader::IsSound() {
    constexpr std::string_view Endings[] = {".json", ".asset", ".controller", ".mat", ".scene", ".template"};
    const AssetPackage& package = AssetPackage::Default();
    for (const platform::AssetFile& file : package.Files()) {
        const auto endsFile = [&file](std::string_view ending) { return file.Path.ends_with(ending); };
        if (!std::ranges::any_of(Endings, endsFile)) continue;
        const auto text = package.Read(file.Path);
        if (!text) continue; // it is downloaded later
        try {
            if (Json::Parse(*text).Size() == 0) throw FormatException("it is empty");
        } catch (const std::exception& error) {
            EngineLog::Error(Format("{0} is broken: {1}", file.Path, std::string(error.what())));
            return false;
        }
    }
    return CanStart();
}

Task<> BundleResLoader::Init(AssetPlayMode playMode) {
    AssetPackage& package = AssetPackage::Default();
    package.SetServers(GetHostServerURL(PatchUpdater::ResUrl), GetHostServerURL(PatchUpdater::FallbackResUrl));
    const bool isReady = co_await package.Initialize(playMode);
    if (!isReady)
        EngineLog::Error(Format("The assets can't be prepared, play mode {0}: {1}", playMode, package.Error()));
}

bool BundleResLoader::Exist(std::string_view path, std::string_view extName) {
    return AssetPackage::Default().Exists(LocationOf(path, extName));
}

Ref<IRes> BundleResLoader::LoadSync(std::string_view path, std::string_view extName) {
    return Make<BundleRes>(AssetPackage::Default().Load(LocationOf(path, extName)));
}

Task<Ref<IRes>> BundleResLoader::LoadAsync(std::string path, std::string extName) {
    Ref<AssetHandle> handle = co_await AssetPackage::Default().LoadAsync(LocationOf(path, extName));
    co_return Make<BundleRes>(std::move(handle));
}

void BundleResLoader::ReleaseUnusedAssets() {
    AssetPackage::Default().UnloadUnused();
}

std::string BundleResLoader::GetHostServerURL(std::string_view address) {
    const std::string version = TestEnv::TryGetTestGameVersion().value_or(BuildInfoUtility::GetBuildInfo().Version());
    return Format("{0}/PC/{1}/{2}", address, version, PatchUpdater::PackageVersion);
}

void BundleResLoader::ChangeResUrl() {
    AssetPackage::Default().SetServers(PatchUpdater::ResUrl, PatchUpdater::FallbackResUrl);
}

Ref<Downloader> BundleResLoader::CreateFirstGroupDownloader() {
    return CreateResourceDownloader(std::string(Groups[0]), 10, 3);
}
Ref<Downloader> BundleResLoader::CreateAllGroupDownloader() {
    return AssetPackage::Default().CreateDownloader({std::begin(Groups), std::end(Groups)}, 10, 3);
}
Ref<Downloader> BundleResLoader::CreateResourceDownloader(const std::string& tag, int downloadingMaxNum,
                                                          int failedTryAgain) {
    return AssetPackage::Default().CreateDownloader({tag}, downloadingMaxNum, failedTryAgain);
}

std::optional<DateTime> TryGetTimeByBundleFormat(std::string_view text) {
    const auto isDigit = [](unsigned char letter) { return std::isdigit(letter) != 0; };
    if (text.size() != 15 || text[8] != '_' || !std::ranges::all_of(text.substr(0, 8), isDigit) ||
        !std::ranges::all_of(text.substr(9), isDigit))
        return std::nullopt;
    const auto number = [text](size_t from, size_t count) { return std::stoi(std::string(text.substr(from, count))); };
    try {
        return DateTime(number(0, 4), number(4, 2), number(6, 2), number(9, 2), number(11, 2), number(13, 2));
    } catch (const ArgumentOutOfRangeException&) { // a 13th month
        return std::nullopt;
    }
}

} // namespace client
