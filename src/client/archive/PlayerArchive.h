// The player's data that the server doesn't keep: what was seen and what was chosen in menus. Open from the login until
// the client restarts.
#pragma once

#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"

namespace client {

// One file for each player, in a folder for each account. Takes over the folder of an older version.
std::filesystem::path PlayerArchiveFile();

class PlayerSaver final : public ArchiveSaver {
public:
    PlayerSaver() : ArchiveSaver(PlayerArchiveFile()) {}
};

class PlayerLoader final : public ArchiveLoader {
public:
    PlayerLoader() : ArchiveLoader(PlayerArchiveFile()) {}
    // Also clears data left by an earlier player with the same id.
    void InitDatabase() override;
    void ClearDataBase();
};

} // namespace client
