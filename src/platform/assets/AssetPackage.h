// The program's assets: packaged with it, or fetched from a server and kept.
//
//   AssetPackage& package = AssetPackage::Default();
//   co_await package.Initialize(AssetPlayMode::Host);
//   Ref<AssetHandle> bell = package.Load("Assets/Res/Sounds/SFX/Bell.wav");      a handle always comes back
//   if (auto* clip = bell->As<AudioClip>()) source.Play(clip);
//
// An asset stays loaded while anybody holds a handle, and until the next UnloadUnused. Its extension tells what it
// becomes (AssetTypes.h). Locations that lead out of the package are missing.
//
// In host mode the newest files come from a server:
//   if (co_await package.UpdateManifest("1042", 30)) {          what belongs to that version
//       Ref<Downloader> downloader = package.CreateDownloader({"first_group"}, 10, 3);
//       if (downloader->TotalCount() > 0 && co_await downloader->Run()) package.FlushVersion();    it is the active one now
//   }
#pragma once

#include "platform/Application.h"
#include "platform/assets/Manifest.h"
#include "platform/time/Waits.h"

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
    // Null when it is missing or broken.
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

    // False with an error text; loading then finds what is packaged. Web isn't supported and throws.
    Task<bool> Initialize(AssetPlayMode mode);
    const std::string& Error() const { return error_; }
    AssetPlayMode Mode() const { return mode_; }
    // Of the active manifest; empty without one.
    const std::string& Version() const { return active_.Version; }

    bool Exists(std::string_view location) const;
    Ref<AssetHandle> Load(std::string_view location);
    Task<Ref<AssetHandle>> LoadAsync(std::string location);
    void UnloadUnused();
    // A missing or broken scene is an empty one, after an error line.
    Task<Ref<Scene>> LoadScene(std::string location, bool isAdditive);

    // Where files lie on the servers: address + "/" + name. The second is asked when the first fails.
    void SetServers(std::string main, std::string fallback);
    // Fetches the list of a version, without making it the active one.
    Task<bool> UpdateManifest(std::string version, double timeoutSeconds);
    void FlushVersion();
    // The files of those groups that aren't here yet.
    Ref<Downloader> CreateDownloader(const std::vector<std::string>& tags, int parallel, int retries);
    // Removes downloaded files that the active manifest doesn't name.
    void ClearUnusedCache();

private:
    friend class Downloader;

    std::optional<std::string> Read(std::string_view location) const;
    bool IsHere(const AssetFile& file) const;
    Task<std::string> Fetch(std::string name, double timeoutSeconds, std::string& error) const;

    AssetPlayMode mode_ = AssetPlayMode::Offline;
    std::string error_;
    std::string servers_[2];
    Manifest active_;
    Manifest next_;
    std::map<std::string, Ref<AssetHandle::Entry>, std::less<>> loaded_;
    mutable std::map<std::string, bool> checked_; // digests of files in the cache that were looked at in this run
};

// Fetches files and checks them. What is done stays done: a later downloader goes on from there.
class Downloader final : public base::Object {
public:
    int TotalCount() const { return static_cast<int>(files_.size()); }
    int64_t TotalBytes() const { return totalBytes_; }
    const std::vector<AssetFile>& Files() const { return files_; }

    // Files in all and done, bytes in all and done.
    base::Delegate<void(int, int, int64_t, int64_t)> OnProgress;
    // A file's name and what went wrong, at each attempt.
    base::Delegate<void(const std::string&, const std::string&)> OnError;

    // True once all files are here; false when some failed for good. Dropping the task ends it.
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
