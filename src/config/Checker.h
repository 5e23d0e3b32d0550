// Finds errors in the rows of a configuration: references to missing rows, parallel lists of unequal length, rows out
// of order. The game tolerates all of them, so they are only reported.
#pragma once

#include "config/Config.h"

#include <string>
#include <vector>

namespace config {

// Returns one line per error, beginning with the table and row.
std::vector<std::string> Check(const Config& config);

} // namespace config
