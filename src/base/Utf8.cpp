#include "base/Utf8.h"

#include <algorithm>
#include <cstdint>

namespace base {

namespace {
constexpr char32_t Broken = 0xFFFD;
constexpr bool IsSurrogate(char32_t letter) {
    return letter >= 0xD800 && letter < 0xE000;
}
} // namespace

size_t LetterSize(std::string_view text) {
    const auto byte = [text](size_t place) { return static_cast<uint8_t>(text[place]); };
    const uint8_t lead = byte(0);
    if (lead < 0x80) return 1;
    const size_t size = lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    if (lead < 0xC2 || lead > 0xF4 || size > text.size()) return 0;
    for (size_t i = 1; i < size; i++)
        if ((byte(i) & 0xC0) != 0x80) return 0;
    const bool isOutOfRange = (lead == 0xE0 && byte(1) < 0xA0) || (lead == 0xED && byte(1) > 0x9F) ||
                              (lead == 0xF0 && byte(1) < 0x90) || (lead == 0xF4 && byte(1) > 0x8F);
    return isOutOfRange ? 0 : size;
}

char32_t TakeLetter(std::string_view& text) {
    const size_t size = LetterSize(text);
    const auto lead = static_cast<uint8_t>(text[0]);
    char32_t letter = size == 0 ? Broken : size == 1 ? lead : lead & (0x7Fu >> size);
    for (size_t i = 1; i < size; i++) letter = letter << 6 | (static_cast<uint8_t>(text[i]) & 0x3F);
    text.remove_prefix(std::max<size_t>(size, 1));
    return letter;
}

void AppendLetter(std::string& text, char32_t letter) {
    if (letter > 0x10FFFF || IsSurrogate(letter)) letter = Broken;
    const auto put = [&text](char32_t byte) { text += static_cast<char>(byte); };
    if (letter < 0x80) {
        put(letter);
        return;
    }
    if (letter < 0x800) {
        put(0xC0 | letter >> 6);
    } else {
        if (letter < 0x10000) {
            put(0xE0 | letter >> 12);
        } else {
            put(0xF0 | letter >> 18);
            put(0x80 | (letter >> 12 & 0x3F));
        }
        put(0x80 | (letter >> 6 & 0x3F));
    }
    put(0x80 | (letter & 0x3F));
}

std::u32string ToLetters(std::string_view text) {
    std::u32string letters;
    letters.reserve(text.size());
    while (!text.empty()) letters += TakeLetter(text);
    return letters;
}

std::string FromLetters(std::u32string_view letters) {
    std::string text;
    text.reserve(letters.size());
    for (const char32_t letter : letters) AppendLetter(text, letter);
    return text;
}

} // namespace base
