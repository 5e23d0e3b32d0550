// The client's and each player's local data: values by section and label, in two SQLite files. Saves are cached and
// written once a second, so a killed process loses at most the last second.
//
// Features use Archive.h. This class is for the code that opens and closes the archives.
#pragma once

#include "base/Delegate.h"
#include "base/Enum.h"
#include "base/Subscription.h"
#include "client/Names.h"
#include "engine/core/Singleton.h"

#include <array>
#include <cstdint>
#include <vector>

namespace client {

class ArchiveLoader;
class ArchiveSaver;
class SqlManagerBase;

enum class ArchiveType : uint8_t { Player, Client };
BASE_ENUM(ArchiveType, Player, Client)

// What a walk over an object's archived fields does.
enum class LoadSaveMode : uint8_t { Inactive, Loading, Saving, Init };

class ArchiveManager final : public engine::Singleton<ArchiveManager, engine::InClient> {
public:
    ArchiveManager();
    ~ArchiveManager() override;

    static inline LoadSaveMode Mode = LoadSaveMode::Inactive;

    // Opens the saver and the loader; one that is already registered is kept. Throws if the file can't be opened. Until
    // a later attempt succeeds, saves are kept in memory, and a copy is read. If there is none, nothing is loaded, and
    // `loadAgain` is called later.
    void Init(ArchiveType type, Ref<ArchiveSaver> saver, Ref<ArchiveLoader> loader, Action loadAgain = {});

    // Returns null and logs an error if the archive isn't open.
    Maybe<ArchiveSaver> GetSaver(ArchiveType type) const;
    Maybe<ArchiveLoader> GetLoader(ArchiveType type) const;
    // The saver and the loader, if they exist.
    std::vector<Ref<SqlManagerBase>> GetOperators(ArchiveType type) const;

    // Writes the cached saves. Runs by itself once a second; call it before Restart and before the client ends.
    void UpdateSaver();
    // Closes the player's archive. Cached saves are lost.
    void Restart();
    void CloseAllArchiveDBConnect();
    // Aborts the current whole-object load or save; the remaining fields are skipped.
    static void ForceStop() { Mode = LoadSaveMode::Inactive; }

    // Deletes the files of closed archives. A file that can't be deleted is logged and skipped.
    static void DeleteAllAccountDB();
    static void DeleteAllChatMsg();
    static void DeleteClientDB();
    // Deletes the files of interrupted runs.
    static void DeleteBattleArchive();

private:
    struct Stores {
        Ref<ArchiveSaver> saver;
        Ref<ArchiveLoader> loader;
        Action loadAgain = {};
        int32_t secondsClosed = 0; // since it couldn't be opened
    };
    static void TryToOpen(Stores& stores);
    void OnInitialize() override;
    void Close(Stores& stores);

    std::array<Stores, 2> stores_;
    Subscription everySecond_;
};

} // namespace client
