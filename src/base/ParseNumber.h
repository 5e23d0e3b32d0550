// Parses a text that consists of a single integer.
//
//   const std::optional<int32_t> id = ParseNumber<int32_t>("12");      nullopt for "12a", " 12", "" and overflow
#pragma once

#include <charconv>
#include <concepts>
#include <optional>
#include <string_view>

namespace base {

template <std::integral T>
std::optional<T> ParseNumber(std::string_view text) {
    T value{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

} // namespace base
