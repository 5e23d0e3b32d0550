// A value for the placeholders {i18n0}, {i18n1} ... of a text: a literal text, or a text id.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

struct TextParam {
    std::string text;
    int32_t id = 0; // 0: use `text`

    TextParam(std::string text) : text(std::move(text)) {}
    TextParam(std::string_view text) : text(text) {}
    TextParam(const char* text) : text(text) {}
    TextParam(int32_t id) : id(id) {}
    // Parses the table format, in which "[123]" is text id 123. Never use it on player input.
    static TextParam Read(std::string_view text);
};

} // namespace framework
