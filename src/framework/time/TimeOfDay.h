// Parses times of day in the configuration tables.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace framework {

// Converts "h:m" or "h:m:s" to seconds since midnight. Returns nullopt if the text isn't a time of day.
std::optional<int32_t> ParseTimeOfDay(std::string_view text);

} // namespace framework
