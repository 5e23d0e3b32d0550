// Code points of UTF-8 text. Each invalid byte reads as U+FFFD.
//
//   while (!text.empty()) Draw(TakeLetter(text));
#pragma once

#include <string>
#include <string_view>

namespace base {

// The bytes of the first code point of a non-empty text, or 0 if it is invalid.
size_t LetterSize(std::string_view text);
// Removes and returns the first code point of a non-empty text.
char32_t TakeLetter(std::string_view& text);
void AppendLetter(std::string& text, char32_t letter);
std::u32string ToLetters(std::string_view text);
std::string FromLetters(std::u32string_view letters);

} // namespace base
