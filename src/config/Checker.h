// Finds what is wrong with the rows of a configuration: rows that refer to none, parallel lists of unequal length, rows
// out of order. The game bears all of it, so it only tells.
#pragma once

#include "config/Config.h"

#include <string>
#include <vector>

namespace config {

// One line a fault, the table and row first.
std::vector<std::string> Check(const Config& config);

} // namespace config
