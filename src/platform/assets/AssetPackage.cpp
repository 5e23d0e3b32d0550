/*
 * Finds an asset's bytes, decodes them and hands out handles that share the result, and moves the
 * package from one version of its files to the next. In host mode a listed file comes from the
 * cache, where its digest is its name, and otherwise from the packaged folder. An update runs in a
 * fixed order: UpdateManifest fills next_, CreateDownloader picks the files of it that aren't
 * here, Run fetches them, and FlushVersion makes next_ active. Package and downloader share
 * checked_, the remembered results of the digest checks.
 */
#include "platform/assets/AssetPackage.h"

#include "base/Digest.h"
#include "base/EngineLog.h"
#include "base/Json.h"
#include "platform/assets/AssetTypes.h"
#include "platform/assets/TextAsset.h"
#include "platform/files/Folders.h"
#include "platform/http/HttpClient.h"
#include "platform/loop/Background.h"
#include "platform/scene/Scene.h"
#include "platform/scene/Template.h"

#include <algorithm>

namespace platform {

using base::EngineLog;

namespace {

constexpr const char* ManifestName = "manifest.json"; // of the packaged files
constexpr const char* ActiveName = "assets/manifest.json";
constexpr const char* CacheFolder = "assets/files/";

// Locations use "Assets" for the packaged folder.
std::string_view InFolder(std::string_view location) {
    // "Assets/Res/Bell.wav" becomes "Res/Bell.wav"; a location without the prefix is used as it
    // is.
    constexpr std::string_view Top = "Assets/";
    return location.starts_with(Top) ? location.substr(Top.size()) : location;
}

// Files with equal contents share one cache file, and a new version never overwrites a file of the
// old one. Manifest::Parse admits only 64 hex digits as a digest, so the name can't contain a
// slash.
std::string CacheName(const AssetFile& file) {
    return CacheFolder + file.Digest;
}

// An absent list is normal and gives an empty manifest silently; a broken one is logged first.
// Callers recognise both by the empty Version, which Parse never accepts in a real manifest.
Manifest ReadManifest(const std::optional<std::string>& text, const char* which) {
    if (!text) return {};
    std::string error;
    auto manifest = Manifest::Parse(*text, error);
    if (!manifest) EngineLog::Error("The " + std::string(which) + " list of assets can't be read: " + error);
    return std::move(manifest).value_or(Manifest());
}

} // namespace

Task<bool> AssetPackage::Initialize(AssetPlayMode mode) {
    if (mode < AssetPlayMode::Simulation || mode > AssetPlayMode::Host)
        throw base::ArgumentOutOfRangeException("PlayMode: " + base::EnumName(mode));
    mode_ = mode;
    error_.clear();
    active_ = ReadManifest(Folders::Packaged().Read(ManifestName), "packaged");
    if (mode == AssetPlayMode::Host) {
        // The list that FlushVersion saved in an earlier run replaces the packaged one, unless it
        // is absent or unreadable.
        Manifest kept = ReadManifest(Folders::Persistent().Read(ActiveName), "downloaded");
        if (!kept.Version.empty()) active_ = std::move(kept);
    }
    // Only a missing folder counts as failure here; an unreadable manifest is just logged. The
    // error code keeps is_directory from throwing.
    std::error_code code;
    if (!std::filesystem::is_directory(Folders::Packaged().Root(), code))
        error_ = "the folder " + Folders::Packaged().Root().string() + " is missing";
    co_return error_.empty();
}

bool AssetPackage::Exists(std::string_view location) const {
    if (const AssetFile* file = active_.Find(location); file && IsHere(*file)) return true;
    return Folders::Packaged().Exists(InFolder(location));
}

std::optional<std::string> AssetPackage::Read(std::string_view location) const {
    const AssetFile* file = mode_ == AssetPlayMode::Host ? active_.Find(location) : nullptr;
    // IsHere is also true for a file that is only packaged. The cache then has nothing to read,
    // and the packaged copy below is used.
    if (file && IsHere(*file))
        if (auto bytes = Folders::Persistent().Read(CacheName(*file))) return bytes;
    return Folders::Packaged().Read(InFolder(location));
}

// Whether the file is in the cache or packaged, with the expected size and digest.
bool AssetPackage::IsHere(const AssetFile& file) const {
    // Each digest is checked once, because reading and hashing a file is slow. A false result is
    // remembered too, so whoever adds or removes a cache file must update checked_, as FetchFile
    // and ClearUnusedCache do.
    const auto [entry, isNew] = checked_.try_emplace(file.Digest, false);
    if (!isNew) return entry->second;
    const auto fits = [&file](const std::optional<std::string>& bytes) {
        return bytes && static_cast<int64_t>(bytes->size()) == file.Size && base::Sha256(*bytes) == file.Digest;
    };
    const auto cached = Folders::Persistent().Read(CacheName(file));
    if (cached && !fits(cached)) {
        EngineLog::Error("The downloaded file of " + file.Path + " is damaged, and removed.");
        Folders::Persistent().Remove(CacheName(file));
    }
    // After a damaged download was removed, an intact packaged copy still makes the file count as
    // here.
    return entry->second = fits(cached) || fits(Folders::Packaged().Read(InFolder(file.Path)));
}

Ref<AssetHandle> AssetPackage::Load(std::string_view location) {
    // Creates an empty slot if the location is new; it must be filled or erased before returning.
    auto& entry = loaded_[std::string(location)];
    bool isMissing = false;
    if (!entry) {
        entry = base::Make<AssetHandle::Entry>();
        auto bytes = Read(location);
        isMissing = !bytes;
        if (bytes) entry->asset = AssetTypes::Decode(std::move(*bytes), location); // logs broken files
    }
    // A reference of its own, because erasing the slot below would leave `entry` dangling.
    const auto held = entry;
    if (!held->asset) held->asset = AssetTypes::StandIn(location);
    if (!held->asset)
        loaded_.erase(std::string(location)); // retry next time, because a download may provide it
    else if (isMissing)
        EngineLog::Warning("The resource " + std::string(location) + " is missing; a stand-in is shown.");
    return Ref<AssetHandle>::Adopt(new AssetHandle(held));
}

Task<Ref<AssetHandle>> AssetPackage::LoadAsync(std::string location) {
    if (!loaded_.contains(location)) {
        if (auto bytes = Read(location)) {
            auto decode = [bytes = std::move(*bytes), location]() mutable {
                return AssetTypes::Decode(std::move(bytes), location);
            };
            // Only the decoding leaves this thread; the file was already read above. The lambda
            // owns its bytes and a copy of the location.
            auto asset = co_await InBackground(std::move(decode));
            // Looked up again after the wait: another load may have filled the slot meanwhile. Its
            // asset then wins and this one is dropped, so all handles share one object.
            auto& entry = loaded_[location];
            if (!entry) {
                entry = base::Make<AssetHandle::Entry>();
                entry->asset = std::move(asset);
            }
        } else {
            co_await Frames(1);
        }
    }
    co_return Load(location);
}

void AssetPackage::UnloadUnused() {
    // A count of 1 is the map's own reference, so no handle holds the entry.
    std::erase_if(loaded_, [](const auto& one) { return one.second->ReferenceCount() == 1; });
}

Task<Ref<Scene>> AssetPackage::LoadScene(std::string location, bool isAdditive) {
    const Ref<AssetHandle> handle = co_await LoadAsync(location);
    // The scene's extension must be one that AssetTypes leaves as text. A location ending in
    // ".template" would decode to a Template, and the cast would give null.
    const auto* text = handle->As<TextAsset>();
    if (!text) EngineLog::Error("The scene " + location + " is missing, and stays empty.");
    const auto contents = text ? Template::Parse(text->Bytes, location) : nullptr;
    const auto scene = Scene::Create(location);
    if (contents) {
        const Ref<Scene> before(&Scene::Active());
        // The new scene is active while its objects are created; an additive load then gives the
        // role back to the scene that had it.
        scene->MakeActive();
        contents->InstantiateChildren();
        if (isAdditive) before->MakeActive();
    }
    if (!isAdditive) {
        scene->MakeActive();
        scene->UnloadOthers();
    }
    co_return scene;
}

void AssetPackage::SetServers(std::string main, std::string fallback) {
    servers_[0] = std::move(main);
    servers_[1] = std::move(fallback);
}

// Tries the main server, then the fallback, and returns the first body in which findFault finds
// nothing wrong. Success shows in the empty `error`, not in the result, since a file may be empty.
// The caller's `error` must start empty and outlive the task.
Task<std::string> AssetPackage::Fetch(std::string name, double timeoutSeconds, FindFault findFault,
                                      std::string& error) const {
    // Copies, because SetServers may run while a request is awaited.
    const std::string servers[] = {servers_[0], servers_[1]};
    for (const std::string& server : servers) {
        if (server.empty()) continue;
        HttpRequest request{.uri = server + "/" + name, .timeoutSeconds = timeoutSeconds, .largestResponse = 1u << 30};
        HttpResponse response = co_await HttpClient::Send(std::move(request));
        error = response.status == 200 ? findFault(response.body)
                : response.status == 0 ? response.error
                                       : "the server answers " + std::to_string(response.status);
        if (error.empty()) co_return std::move(response.body);
    }
    // Still empty only if no request was made; otherwise the last server's fault is kept.
    if (error.empty()) error = "no server is named";
    co_return std::string();
}

Task<bool> AssetPackage::UpdateManifest(std::string version, double timeoutSeconds) {
    error_.clear();
    std::optional<Manifest> manifest;
    // Parsing is part of the check, so a broken or wrong list from the main server leads to a
    // request to the fallback. The accepted manifest is left in the local variable, which lives as
    // long as this coroutine.
    const auto findFault = [&manifest, version](const std::string& text) {
        std::string fault;
        manifest = Manifest::Parse(text, fault);
        if (manifest && manifest->Version != version) fault = "the server sent version " + manifest->Version;
        return fault;
    };
    co_await Fetch("manifest_" + version + ".json", timeoutSeconds, findFault, error_);
    if (!error_.empty()) co_return false;
    next_ = std::move(*manifest);
    co_return true;
}

bool AssetPackage::FlushVersion(const std::function<bool()>& works) {
    if (next_.Version.empty()) return true;
    // The new manifest becomes active before `works` is called, so that loads inside it see the
    // new files. next_ is emptied even if `works` refuses, so another try needs UpdateManifest
    // again.
    Manifest before = std::exchange(active_, std::exchange(next_, {}));
    auto loadedBefore = std::exchange(loaded_, {}); // existing handles keep their assets
    if (works && !works()) {
        EngineLog::Error("The version " + active_.Version + " of the assets can't be used.");
        active_ = std::move(before);
        loaded_ = std::move(loadedBefore);
        return false;
    }
    // Saved only after acceptance; Initialize reads it in the next run in host mode.
    Folders::Persistent().Write(ActiveName, base::ToJson(active_));
    return true;
}

void AssetPackage::UsePackaged() {
    active_ = ReadManifest(Folders::Packaged().Read(ManifestName), "packaged");
    loaded_.clear();
}

Ref<Downloader> AssetPackage::CreateDownloader(const std::vector<std::string>& tags, int parallel, int retries) {
    auto downloader = base::Make<Downloader>();
    downloader->parallel_ = std::max(parallel, 1);
    downloader->retries_ = retries;
    // Before FlushVersion the files of the coming version are wanted; without a pending one, those
    // of the active version.
    const Manifest& manifest = next_.Version.empty() ? active_ : next_;
    for (const AssetFile& file : manifest.Files) {
        const auto isAsked = [&tags](const std::string& tag) {
            return std::find(tags.begin(), tags.end(), tag) != tags.end();
        };
        // One matching tag is enough, and an empty list of tags selects nothing. The first IsHere
        // of a file reads and hashes it, so this call can take long.
        if (!std::any_of(file.Tags.begin(), file.Tags.end(), isAsked) || IsHere(file)) continue;
        downloader->files_.push_back(file);
        downloader->totalBytes_ += file.Size;
    }
    return downloader;
}

void AssetPackage::ClearUnusedCache() {
    std::error_code error;
    std::vector<std::string> unused;
    // With the error code, a cache folder that doesn't exist yet gives an empty loop instead of an
    // exception.
    for (const auto& file : std::filesystem::directory_iterator(Folders::Persistent().Root() / CacheFolder, error)) {
        const std::string name = file.path().filename().string();
        const auto isNamed = [&name](const Manifest& manifest) {
            return std::any_of(manifest.Files.begin(), manifest.Files.end(),
                               [&name](const AssetFile& one) { return one.Digest == name; });
        };
        // Files of next_ are kept as well, or a download that awaits FlushVersion would be lost.
        // Names are collected first, so that the folder doesn't change while it is iterated.
        if (!isNamed(active_) && !isNamed(next_)) unused.push_back(name);
    }
    for (const std::string& name : unused) {
        Folders::Persistent().Remove(CacheFolder + name);
        // Otherwise IsHere would go on reporting the deleted file as present.
        checked_.erase(name);
    }
}

Task<bool> Downloader::Run() {
    // Keeps the downloader alive while the workers use it. Declared before them, so it is released
    // after they are destroyed.
    const Ref<Downloader> hold(this);
    std::vector<Task<>> workers;
    for (int i = 0; i < parallel_; i++) workers.push_back(Work());
    for (Task<>& worker : workers) co_await worker;
    co_return !hasFailed_;
}

Task<> Downloader::Work() {
    while (next_ < files_.size()) {
        // The index advances before the wait, so another worker takes the next file. The copy
        // lives in this coroutine, as FetchFile holds only a reference to it.
        const AssetFile file = files_[next_++];
        if (!co_await FetchFile(file)) {
            // One failed file doesn't stop the rest, which are then already here for a later
            // downloader.
            hasFailed_ = true;
            continue;
        }
        doneCount_++;
        doneBytes_ += file.Size;
        if (OnProgress) OnProgress(TotalCount(), doneCount_, totalBytes_, doneBytes_);
    }
}

Task<bool> Downloader::FetchFile(const AssetFile& file) {
    AssetPackage& package = AssetPackage::Default();
    // With 3 retries there are up to 4 attempts, and each may ask both servers.
    for (int attempt = 0; attempt <= retries_; attempt++) {
        // A pause takes effect before the next attempt; a request under way is finished.
        if (isPaused_) co_await Until([this] { return !isPaused_; });
        constexpr double TimeoutSeconds = 60;
        std::string error;
        const auto findFault = [&file](const std::string& arrived) {
            return std::string(base::Sha256(arrived) == file.Digest ? "" : "it arrived damaged");
        };
        const std::string bytes = co_await package.Fetch(file.Digest, TimeoutSeconds, findFault, error);
        if (error.empty()) {
            try {
                // Marks the digest as present after the write, replacing the false that
                // CreateDownloader's check left. A failed write counts as a failed attempt and is
                // tried again.
                Folders::Persistent().Write(CacheName(file), bytes);
                package.checked_[file.Digest] = true;
                co_return true;
            } catch (const base::IOException& exception) {
                error = exception.what();
            }
        }
        if (OnError) OnError(file.Path, error);
        if (attempt < retries_) co_await Seconds(1, TimeKind::Unscaled);
    }
    co_return false;
}

} // namespace platform
