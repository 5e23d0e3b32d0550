// The program's assets: shipped with it, or downloaded and cached.
//
//   AssetPackage& package = AssetPackage::Default();
//   co_await package.Initialize(AssetPlayMode::Host);
//   Ref<AssetHandle> bell = package.Load("Assets/Res/Sounds/SFX/Bell.wav");      never null
//   if (auto* clip = bell->As<AudioClip>()) source.Play(clip);
//
// An asset stays loaded while a handle to it exists, and until the next UnloadUnused. Its type follows from its file
// extension (AssetTypes.h). Locations outside the package count as missing.
//
// In host mode the newest files come from a server:
//   if (co_await package.UpdateManifest("1042", 30)) {          downloads the list of files of that version
//       Ref<Downloader> downloader = package.CreateDownloader({"first_group"}, 10, 3);
//       if (downloader->TotalCount() > 0 && co_await downloader->Run()) package.FlushVersion();    activates it
//   }
#pragma once

#include "platform/Application.h"
#include "platform/assets/Manifest.h"
#include "platform/time/Waits.h"

#include <functional>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace platform {

class Downloader;
class Scene;

enum class AssetPlayMode : int32_t { Simulation, Offline, Host, Web };
BASE_ENUM(AssetPlayMode, Simulation, Offline, Host, Web)

class AssetHandle final : public base::Object {
public:
    // Null if the asset is missing or broken.
    base::Object* Asset() const { return entry_ ? entry_->asset.Get() : nullptr; }
    template <class T>
    T* As() const {
        return dynamic_cast<T*>(Asset());
    }
    Ref<AssetHandle> Copy() const { return Ref<AssetHandle>::Adopt(new AssetHandle(entry_)); }

private:
    friend class AssetPackage;
    struct Entry final : base::Object {
        Ref<base::Object> asset;
    };
    explicit AssetHandle(Ref<Entry> entry) : entry_(std::move(entry)) {}

    Ref<Entry> entry_;
};

class AssetPackage {
public:
    static AssetPackage& Default() { return Application::Service<AssetPackage>(); }

    // Returns false and sets Error() on failure; the packaged assets can still be loaded. Throws for Web, which isn't
    // supported.
    Task<bool> Initialize(AssetPlayMode mode);
    const std::string& Error() const { return error_; }
    AssetPlayMode Mode() const { return mode_; }
    // Version of the active manifest; empty if there is none.
    const std::string& Version() const { return active_.Version; }
    const std::vector<AssetFile>& Files() const { return active_.Files; }

    bool Exists(std::string_view location) const;
    // Returns the bytes of a file, without keeping them.
    std::optional<std::string> Read(std::string_view location) const;
    Ref<AssetHandle> Load(std::string_view location);
    Task<Ref<AssetHandle>> LoadAsync(std::string location);
    void UnloadUnused();
    // If the scene is missing or broken, logs an error and returns an empty one.
    Task<Ref<Scene>> LoadScene(std::string location, bool isAdditive);

    // Base URLs: files are at address + "/" + name. The fallback is used when the main server fails or sends bad data.
    void SetServers(std::string main, std::string fallback);
    // Downloads the manifest of a version without activating it.
    Task<bool> UpdateManifest(std::string version, double timeoutSeconds);
    // Activates the downloaded manifest. If `works` is given and returns false with it, the active one stays, and
    // FlushVersion returns false.
    bool FlushVersion(const std::function<bool()>& works = {});
    // Goes back to the packaged files, until the next FlushVersion.
    void UsePackaged();
    // Downloads the files with these tags that aren't available locally yet.
    Ref<Downloader> CreateDownloader(const std::vector<std::string>& tags, int parallel, int retries);
    // Deletes downloaded files that the active manifest doesn't list.
    void ClearUnusedCache();

private:
    friend class Downloader;

    bool IsHere(const AssetFile& file) const;
    // Returns what is wrong with a file that arrived, or an empty text.
    using FindFault = std::function<std::string(const std::string& bytes)>;
    Task<std::string> Fetch(std::string name, double timeoutSeconds, FindFault findFault, std::string& error) const;

    AssetPlayMode mode_ = AssetPlayMode::Offline;
    std::string error_;
    std::string servers_[2];
    Manifest active_;
    Manifest next_;
    std::map<std::string, Ref<AssetHandle::Entry>, std::less<>> loaded_;
    mutable std::map<std::string, bool> checked_; // digests of cached files that were verified in this run
};

// Downloads files and verifies them. Finished files are kept, so a later downloader resumes from there.
class Downloader final : public base::Object {
public:
    int TotalCount() const { return static_cast<int>(files_.size()); }
    int64_t TotalBytes() const { return totalBytes_; }
    const std::vector<AssetFile>& Files() const { return files_; }

    // Total and finished files, total and finished bytes.
    base::Delegate<void(int, int, int64_t, int64_t)> OnProgress;
    // File name and error message of each failed attempt.
    base::Delegate<void(const std::string&, const std::string&)> OnError;

    // Returns true once all files are available, false if some failed after all retries. Dropping the task cancels the
    // download.
    Task<bool> Run();
    void Pause() { isPaused_ = true; }
    void Resume() { isPaused_ = false; }

private:
    friend class AssetPackage;
    Task<> Work();
    Task<bool> FetchFile(const AssetFile& file);

    std::vector<AssetFile> files_;
    int parallel_ = 1;
    int retries_ = 0;
    int64_t totalBytes_ = 0;
    size_t next_ = 0;
    int doneCount_ = 0;
    int64_t doneBytes_ = 0;
    bool hasFailed_ = false;
    bool isPaused_ = false;
};

} // namespace platform
