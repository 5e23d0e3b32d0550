#include "base/Utf8.h"

namespace base {

namespace {
constexpr char32_t Broken = 0xFFFD;
constexpr bool IsSurrogate(char32_t letter) {
    return letter >= 0xD800 && letter < 0xE000;
}
} // namespace

char32_t TakeLetter(std::string_view& text) {
    const auto lead = static_cast<unsigned char>(text[0]);
    const size_t length = lead < 0x80 ? 1 : lead >= 0xF0 ? 4 : lead >= 0xE0 ? 3 : 2;
    if (length == 1) {
        text.remove_prefix(1);
        return lead;
    }
    char32_t letter = lead & (0x7Fu >> length);
    bool isWhole = lead >= 0xC2 && lead < 0xF5 && text.size() >= length;
    for (size_t i = 1; isWhole && i < length; i++) {
        const auto next = static_cast<unsigned char>(text[i]);
        isWhole = (next & 0xC0) == 0x80;
        letter = letter << 6 | (next & 0x3F);
    }
    constexpr char32_t smallest[] = {0, 0, 0x80, 0x800, 0x10000};
    if (!isWhole || letter < smallest[length] || letter > 0x10FFFF || IsSurrogate(letter)) {
        text.remove_prefix(1);
        return Broken;
    }
    text.remove_prefix(length);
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
