// The zip archives that tables travel in.
#pragma once

#include "config/Config.h"

#include <string>
#include <string_view>

namespace config {

// The entries that are tables, by their keys: file names without folder and ".bytes". Throws IOException when the
// archive, or a table in it, is damaged.
Config::TableMap ReadArchive(std::string_view archive);
// The same tables give the same bytes.
std::string WriteArchive(const Config::TableMap& tables);

} // namespace config
