// The program's three folders. Paths outside them are rejected (base/Files.h).
//
//   Folders::Persistent().Write("account/player.json", text);
#pragma once

#include "base/Files.h"

#include <filesystem>

namespace platform {

class Folders {
public:
    // Files shipped with the program. Read-only.
    static const base::Folder& Packaged();
    // The player's data. Without a window or a configured folder, a new temporary folder that is deleted with the
    // application.
    static const base::Folder& Persistent();
    // Files that can be recreated and may be deleted at any time.
    static const base::Folder& Temporary();
    // The user's pictures. Without a window or with a configured folder, one below Persistent().
    static std::filesystem::path Pictures();
};

} // namespace platform
