// Splits names of items and elements into words: "TxtEnhanceLv" becomes enhance, lv.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace platform::ui {

using Words = std::vector<std::string>;

// Lower-case words; each number is a separate word.
Words WordsOf(std::string_view name);
// Whether any of the given words equals or is part of one of them.
bool Has(const Words& words, std::initializer_list<std::string_view> any);
bool HasPart(const Words& words, std::initializer_list<std::string_view> any);
// A readable label: "Enhance Lv", without the prefix for the element type.
std::string LabelOf(std::string_view name);

} // namespace platform::ui
