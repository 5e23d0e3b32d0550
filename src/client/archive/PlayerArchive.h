// What the server doesn't keep of a player: what he has seen, and what he chose in menus. Open from his login on, until
// the client begins anew.
#pragma once

#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"

namespace client {

// One file for each player, in a folder for each account.
std::filesystem::path PlayerArchiveFile();

class PlayerSaver final : public ArchiveSaver {
public:
    PlayerSaver() : ArchiveSaver(PlayerArchiveFile()) {}
};

class PlayerLoader final : public ArchiveLoader {
public:
    PlayerLoader() : ArchiveLoader(PlayerArchiveFile()) {}
    // Also empties what an earlier player of the same id left.
    void InitDatabase() override;
    void ClearDataBase();
};

} // namespace client
