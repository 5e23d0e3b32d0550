/*
 * Searches a table of names and values from its start, so the first match wins. Both directions
 * fall back to numbers: an unnamed 7 prints as "7", which parses back to 7.
 */
#include "base/Enum.h"

#include "base/ParseNumber.h"

namespace base {

std::string EnumName(EnumValues values, int64_t value) {
    for (const EnumValue& one : values)
        if (one.value == value) return std::string(one.name);
    return std::to_string(value);
}

std::optional<int64_t> ParseEnum(EnumValues values, std::string_view text) {
    for (const EnumValue& one : values)
        if (one.name == text) return one.value;
    return ParseNumber<int64_t>(text);
}

} // namespace base
