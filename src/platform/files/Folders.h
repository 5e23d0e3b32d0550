// The program's three folders. Names that lead out of them are refused (base/Files.h).
//
//   Folders::Persistent().Write("account/player.json", text);
#pragma once

#include "base/Files.h"

namespace platform {

class Folders {
public:
    // What comes with the program. Only read.
    static const base::Folder& Packaged();
    // The player's own data. Without a window or a folder given, it is a new one that goes with the application.
    static const base::Folder& Persistent();
    // What may be lost at any time, and made again.
    static const base::Folder& Temporary();
};

} // namespace platform
