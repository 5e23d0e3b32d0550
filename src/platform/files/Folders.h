// The program's three folders. Paths outside them are rejected (base/Files.h).
//
//   Folders::Persistent().Write("account/player.json", text);
#pragma once

#include "base/Files.h"

#include <filesystem>
#include <optional>
#include <string_view>

namespace platform {

class Folders {
public:
    // Files shipped with the program. Read-only.
    static const base::Folder& Packaged();
    // The player's data, which other users of the computer can't read. Without a window or a configured folder, a new
    // temporary folder that is deleted with the application.
    static const base::Folder& Persistent();
    // Files that can be recreated and may be deleted at any time.
    static const base::Folder& Temporary();
    // Renames a file of Persistent() that can't be used, or what else stands in its place, so that a new one doesn't
    // replace it. Returns where it is now, or nullopt if it is missing or can't be renamed.
    static std::optional<std::filesystem::path> SetAside(std::string_view name);
    // The user's pictures. Without a window or with a configured folder, one below Persistent().
    static std::filesystem::path Pictures();
};

} // namespace platform
