// Texts of icons and numbers as the UI writes and reads them.
#pragma once

#include <cstdint>
#include <string>
#include <string_view>

namespace client::UiFormatExtension {

// "Hero/Sword" is in the package Hero; anything else is a name in General.
std::string IconUrl(std::string_view iconPath);
// Without what stands in square brackets.
std::string RemoveRichTextTags(std::string_view text);
// 9999, 12.3K, 15.2M: cut, not rounded.
std::string ToAbbr(int64_t value);
// False and 0 for what is no number; only an empty text is no error.
bool SafeParse(std::string_view text, float& number);
bool SafeParse(std::string_view text, int32_t& number);
bool SafeParse(std::string_view text, double& number);

} // namespace client::UiFormatExtension
