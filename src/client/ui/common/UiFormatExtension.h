// Formats and parses icon addresses, rich text and numbers for the UI.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace client::UiFormatExtension {

// "Hero/Sword" is in the package Hero; anything else is a name in General.
std::string IconUrl(std::string_view iconPath);
// Removes everything in square brackets.
std::string RemoveRichTextTags(std::string_view text);
// 9999, 12.3K, 15.2M. Truncates instead of rounding.
std::string ToAbbr(int64_t value);
// Gives false and 0 if the text isn't a number, and logs an error unless it is empty.
bool SafeParse(std::string_view text, float& number);
bool SafeParse(std::string_view text, int32_t& number);
bool SafeParse(std::string_view text, double& number);

} // namespace client::UiFormatExtension
