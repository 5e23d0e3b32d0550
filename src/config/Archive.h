// Reads and writes the zip archives that contain the tables.
#pragma once

#include "config/Config.h"

#include <string>
#include <string_view>

namespace config {

// Returns the tables by key: the file name without folder and ".bytes". Throws IOException if the archive or a table in
// it is damaged.
Config::TableMap ReadArchive(std::string_view archive);
// Deterministic: equal tables give equal bytes.
std::string WriteArchive(const Config::TableMap& tables);

} // namespace config
