#include "base/Enum.h"

#include <charconv>

namespace base {

std::string EnumName(EnumValues values, int64_t value) {
    for (const EnumValue& one : values)
        if (one.value == value) return std::string(one.name);
    return std::to_string(value);
}

std::optional<int64_t> ParseEnum(EnumValues values, std::string_view text) {
    for (const EnumValue& one : values)
        if (one.name == text) return one.value;
    int64_t value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    return value;
}

} // namespace base
