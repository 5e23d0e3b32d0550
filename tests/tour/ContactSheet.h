#pragma once

#include <string>
#include <vector>

namespace client {

// Writes small copies of the pictures with their names to STEM.png; more than 12 continue in STEM-2.png and so on.
void WriteContactSheets(const std::string& stem, const std::vector<std::string>& pictures);

} // namespace client
