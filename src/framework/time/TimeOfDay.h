// Times of day as the tables write them.
#pragma once

#include <cstdint>
#include <optional>
#include <string_view>

namespace framework {

// "h:m" or "h:m:s" as seconds since midnight. Empty if the text is no time of day.
std::optional<int32_t> ParseTimeOfDay(std::string_view text);

} // namespace framework
