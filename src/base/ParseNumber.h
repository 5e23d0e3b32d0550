// Parses a text that consists of a single number.
//
//   const std::optional<int32_t> id = ParseNumber<int32_t>("12");      nullopt for "12a", " 12", "" and overflow
#pragma once

#include <charconv>
#include <optional>
#include <string_view>
#include <type_traits>

namespace base {

template <class T>
requires std::is_arithmetic_v<T> std::optional<T> ParseNumber(std::string_view text) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

} // namespace base
