// What the client and each player keep on the device: values by section and label, in two SQLite files. Saves are
// cached and written once a second, so a program that is killed loses the last second at most.
//
// Features use Archive.h; this is for those who open and close the archives.
#pragma once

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

    // Opens both. A store that is registered already stays. Throws when the file can't be opened: the archive then
    // saves and loads nothing.
    void Init(ArchiveType type, Ref<ArchiveSaver> saver, Ref<ArchiveLoader> loader);

    // None, and an error line, while the archive isn't there.
    Maybe<ArchiveSaver> GetSaver(ArchiveType type) const;
    Maybe<ArchiveLoader> GetLoader(ArchiveType type) const;
    // Both, as far as they are there.
    std::vector<Ref<SqlManagerBase>> GetOperators(ArchiveType type) const;

    // Writes what is cached. Once a second it does so by itself; call it before Restart and before the client ends.
    void UpdateSaver();
    // Closes the player's archive. What is still cached is lost.
    void Restart();
    void CloseAllArchiveDBConnect();
    // Whatever was being loaded or saved as a whole: what is still to come is left out.
    static void ForceStop() { Mode = LoadSaveMode::Inactive; }

    // Files of closed archives. One that can't be deleted is logged, and the others go.
    static void DeleteAllAccountDB();
    static void DeleteAllChatMsg();
    static void DeleteClientDB();
    // What runs that were interrupted left behind.
    static void DeleteBattleArchive();

private:
    struct Stores {
        Ref<ArchiveSaver> saver;
        Ref<ArchiveLoader> loader;
    };
    void OnInitialize() override;
    void Close(Stores& stores);

    std::array<Stores, 2> stores_;
    Subscription everySecond_;
};

} // namespace client
