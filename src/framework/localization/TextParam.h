// What is put into the places {i18n0}, {i18n1} ... of a text: another text as it is, or the text of an id.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace framework {

struct TextParam {
    std::string text;
    int32_t id = 0; // of the text that stands here; 0: `text` does

    TextParam(std::string text) : text(std::move(text)) {}
    TextParam(std::string_view text) : text(text) {}
    TextParam(const char* text) : text(text) {}
    TextParam(int32_t id) : id(id) {}
    // As configuration tables write it: "[123]" is the text of id 123. Never for what players typed.
    static TextParam Read(std::string_view text);
};

} // namespace framework
