/*
 * Reads hours, minutes and seconds from left to right and adds each in seconds: "18:30" gives 18 *
 * 3600 + 30 * 60 = 66600.
 */
#include "framework/time/TimeOfDay.h"

#include <charconv>
#include <utility>

namespace framework {

std::optional<int32_t> ParseTimeOfDay(std::string_view text) {
    const char* at = text.data();
    const char* const end = at + text.size();
    int32_t seconds = 0;
    for (const auto& [unit, limit] : {std::pair(3600, 24u), std::pair(60, 60u), std::pair(1, 60u)}) {
        uint32_t value = 0;
        const auto [next, error] = std::from_chars(at, end, value);
        if (error != std::errc() || value >= limit) return {};
        seconds += static_cast<int32_t>(value) * unit;
        // Hours alone are refused, so "18" gives nullopt.
        if (next == end) return unit == 3600 ? std::nullopt : std::optional(seconds);
        if (*next != ':') return {};
        at = next + 1;
    }
    // Reached when a colon follows the seconds, as in "1:2:3:".
    return {};
}

} // namespace framework
