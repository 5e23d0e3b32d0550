// The archive of this installation, shared by all players: settings, and marks of what was reported or read.
#pragma once

#include "client/archive/ArchiveLoader.h"
#include "client/archive/ArchiveSaver.h"
#include "framework/common/PathUtils.h"

namespace client {

inline std::filesystem::path ClientArchiveFile() {
    return PathUtils::PersistentPath() / "account" / "ClientPrefs.db";
}

class ClientSaver final : public ArchiveSaver {
public:
    ClientSaver() : ArchiveSaver(ClientArchiveFile()) {}
};
class ClientLoader final : public ArchiveLoader {
public:
    ClientLoader() : ArchiveLoader(ClientArchiveFile()) {}
};

} // namespace client
