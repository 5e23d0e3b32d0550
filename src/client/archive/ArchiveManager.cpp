/*
 * Keeps one saver and one loader for each archive type and opens them as a pair. If that fails,
 * the loader may still serve reads from a copy, and a timer tries again until both are open. Init
 * registers a pair, Restart and CloseAllArchiveDBConnect drop pairs, and the timer passes over
 * types that have none. The delete functions work directly on the files in the player-data folder.
 */
#include "client/archive/ArchiveManager.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"
#include "framework/common/PathUtils.h"
#include "framework/time/TimeEventController.h"

#include <filesystem>

namespace client {

namespace {

// A saver without a loader would write defaults over what is stored. A loader alone reads a copy.
void OpenStores(ArchiveSaver& saver, ArchiveLoader& loader) {
    std::string name;
    try {
        for (SqlManagerBase* store : std::initializer_list<SqlManagerBase*>{&saver, &loader}) {
            // Noted before the attempt, so that the log names the store that failed.
            name = TypeName(typeid(*store));
            store->InitDatabase();
        }
    } catch (const std::exception& error) {
        // Closes both, even if the saver opened and only the loader failed, so that nothing can be
        // written without having been read.
        saver.CloseConnection();
        loader.CloseConnection();
        EngineLog::Error(Format("{0}存档功能创建数据库失败, e: {1}", name, std::string(error.what())));
        try {
            loader.InitFromCopy();
        } catch (const std::exception&) { // there is nothing to read, or not yet
            loader.CloseConnection();
        }
        // Passes on the first error, not the one from the copy: the inner handler has ended, so
        // the outer exception is current again.
        throw;
    }
}

// Deletes the entries of a player-data folder that the filter accepts.
void DeleteIn(std::string_view folder, const std::function<bool(const std::filesystem::directory_entry&)>& accepts) {
    std::error_code error;
    // Collected first and deleted afterwards, since removing entries during the iteration may
    // disturb it. A folder that doesn't exist gives an empty list.
    std::vector<std::filesystem::path> found;
    for (const auto& entry : std::filesystem::directory_iterator(PathUtils::PersistentPath() / folder, error))
        if (accepts(entry)) found.push_back(entry.path());
    for (const auto& path : found) {
        std::filesystem::remove_all(path, error);
        // One failure is logged and the remaining paths are still tried.
        if (error) EngineLog::Error(Format("删除失败 {0}: {1}", path.string(), error.message()));
    }
}

} // namespace

ArchiveManager::ArchiveManager() = default;
ArchiveManager::~ArchiveManager() = default;

void ArchiveManager::OnInitialize() {
    everySecond_ = TimeEventController::Every(1, [this] {
        for (Stores& stores : stores_) {
            if (!stores.saver) continue;
            // Comes before the tick, so that a saver that opens now can work in the same second.
            TryToOpen(stores);
            stores.saver->Tick();
        }
    });
}

void ArchiveManager::TryToOpen(Stores& stores) {
    constexpr int32_t SecondsBetweenTries = 10;
    const bool isOpen = stores.saver->Initialized() && stores.loader->Initialized();
    // The counter rises only while the pair is closed, and an attempt falls on seconds 10, 20, 30
    // and so on. If the saver isn't free at second 10, the next chance is second 20.
    if (isOpen || ++stores.secondsClosed % SecondsBetweenTries != 0 || !stores.saver->IsFree()) return;
    // Must be read before OpenStores, which opens the loader anew and would make this true in any
    // case.
    const bool isLoaded = stores.loader->Initialized(); // from a copy
    try {
        OpenStores(*stores.saver, *stores.loader);
    } catch (const std::exception&) { // logged; the next attempt follows
        return;
    }
    stores.saver->Update();
    // Loading again is needed only if nothing could be read before. With a copy open, loads were
    // already answered from it, and a second load could undo changes made since.
    if (!isLoaded && stores.loadAgain) stores.loadAgain();
    stores.saver->TrustSaves();
}

void ArchiveManager::Init(ArchiveType type, Ref<ArchiveSaver> saver, Ref<ArchiveLoader> loader, Action loadAgain) {
    Stores& stores = stores_[static_cast<size_t>(type)];
    if (!stores.saver) stores.saver = saver;
    if (!stores.loader) stores.loader = loader;
    // The pair and the callback are registered before opening, because OpenStores throws on
    // failure. The caller sees the exception, and the timer finds what it needs to try again.
    stores.loadAgain = std::move(loadAgain);
    OpenStores(*saver, *loader);
}

// Returns an empty result and logs an error if Init hasn't registered this type or the pair has
// been closed.
Maybe<ArchiveSaver> ArchiveManager::GetSaver(ArchiveType type) const {
    const Ref<ArchiveSaver>& saver = stores_[static_cast<size_t>(type)].saver;
    if (!saver) EngineLog::Error("获取不到Saver, ArchiveType: " + EnumName(type));
    return saver;
}

Maybe<ArchiveLoader> ArchiveManager::GetLoader(ArchiveType type) const {
    const Ref<ArchiveLoader>& loader = stores_[static_cast<size_t>(type)].loader;
    if (!loader) EngineLog::Error("获取不到Loader, ArchiveType: " + EnumName(type));
    return loader;
}

std::vector<Ref<SqlManagerBase>> ArchiveManager::GetOperators(ArchiveType type) const {
    const Stores& stores = stores_[static_cast<size_t>(type)];
    std::vector<Ref<SqlManagerBase>> operators;
    if (stores.loader) operators.emplace_back(stores.loader);
    if (stores.saver) operators.emplace_back(stores.saver);
    return operators;
}

void ArchiveManager::UpdateSaver() {
    for (const Stores& stores : stores_)
        if (stores.saver) stores.saver->Update();
}

// The connections are closed explicitly, since other holders of these references may keep the
// objects alive. The reset also clears the counter and the callback, so the timer leaves this type
// alone until the next Init.
void ArchiveManager::Close(Stores& stores) {
    if (stores.saver) stores.saver->CloseConnection();
    if (stores.loader) stores.loader->CloseConnection();
    stores = {};
}

void ArchiveManager::Restart() {
    // Drops only the player's pair; other archive types stay open.
    Close(stores_[static_cast<size_t>(ArchiveType::Player)]);
}

void ArchiveManager::CloseAllArchiveDBConnect() {
    for (Stores& stores : stores_) Close(stores);
}

void ArchiveManager::DeleteAllAccountDB() {
    DeleteIn("account", [](const auto& entry) {
        // Takes directories only, with their contents. A plain file directly in this folder stays,
        // whatever its name.
        const std::string name = entry.path().filename();
        return entry.is_directory() && (name.starts_with("account") || name.find(".db") != name.npos);
    });
}

void ArchiveManager::DeleteAllChatMsg() {
    DeleteIn("account/database", [](const auto& entry) {
        // Looks for ".db" anywhere in the name, so SQLite's companions such as "x.db-wal" go
        // together with "x.db".
        return entry.is_regular_file() && entry.path().filename().string().find(".db") != std::string::npos;
    });
}

void ArchiveManager::DeleteClientDB() {
    // The prefix also matches companion files such as "ClientPrefs.db-wal". A journal left behind
    // could be applied to a new database of the same name.
    DeleteIn("account", [](const auto& entry) { return entry.path().filename().string().starts_with("ClientPrefs"); });
}

void ArchiveManager::DeleteBattleArchive() {
    // The name must match exactly, and a plain file called "archive" is left alone.
    DeleteIn("", [](const auto& entry) { return entry.is_directory() && entry.path().filename() == "archive"; });
}

} // namespace client
