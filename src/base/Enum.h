// Enumerations that know the names of their values.
//
//   enum class PlayMode : int32_t { Normal, Racing };
//   BASE_ENUM(PlayMode, Normal, Racing)          beside the enumeration, in its namespace
//
//   EnumName(PlayMode::Racing) == "Racing"       an unknown value prints its number
//   ParseEnum<PlayMode>("Racing")                by name or number, else nullopt
#pragma once

#include "base/ForEach.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

namespace base {

struct EnumValue {
    std::string_view name;
    int64_t value;
    std::string_view description = {}; // its display text, if any
};

using EnumValues = std::span<const EnumValue>;

// Declared by BASE_ENUM and found by argument-dependent lookup.
template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E value) {
    { DescribeEnum(value) } -> std::convertible_to<EnumValues>;
};

std::string EnumName(EnumValues values, int64_t value);
std::optional<int64_t> ParseEnum(EnumValues values, std::string_view text);

template <NamedEnum E>
EnumValues ValuesOf() {
    return DescribeEnum(E{});
}
template <NamedEnum E>
std::string EnumName(E value) {
    return EnumName(ValuesOf<E>(), static_cast<int64_t>(value));
}
template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view text) {
    const auto value = ParseEnum(ValuesOf<E>(), text);
    return value ? std::optional(static_cast<E>(*value)) : std::nullopt;
}
// Validates a value that comes from outside.
template <NamedEnum E>
bool IsNamed(E value) {
    for (const EnumValue& one : ValuesOf<E>())
        if (one.value == static_cast<int64_t>(value)) return true;
    return false;
}

} // namespace base

#define BASE_ENUM_VALUE(member) {#member, static_cast<int64_t>(Enumeration::member)},
#define BASE_ENUM(type, ...) \
    [[maybe_unused]] inline base::EnumValues DescribeEnum(type) { \
        using Enumeration = type; \
        static constexpr base::EnumValue values[] = {BASE_FOR_EACH(BASE_ENUM_VALUE, __VA_ARGS__)}; \
        return values; \
    }
