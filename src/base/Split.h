// Splits a text.
//
//   for (const std::string_view line : Split(list, "\r\n")) ...
#pragma once

#include <algorithm>
#include <string_view>
#include <vector>

namespace base {

// Each character of `separators` ends a piece; empty pieces are skipped. The pieces point into the text.
inline std::vector<std::string_view> Split(std::string_view text, std::string_view separators) {
    std::vector<std::string_view> pieces;
    while (!text.empty()) {
        const size_t end = std::min(text.find_first_of(separators), text.size());
        if (end > 0) pieces.push_back(text.substr(0, end));
        text.remove_prefix(std::min(end + 1, text.size()));
    }
    return pieces;
}

} // namespace base
