// Letters of UTF-8 text. Broken bytes read as U+FFFD, one each.
//
//   while (!text.empty()) Draw(TakeLetter(text));
#pragma once

#include <string>
#include <string_view>

namespace base {

// The first letter of a text that isn't empty; the text begins behind it then.
char32_t TakeLetter(std::string_view& text);
void AppendLetter(std::string& text, char32_t letter);
std::u32string ToLetters(std::string_view text);
std::string FromLetters(std::u32string_view letters);

} // namespace base
