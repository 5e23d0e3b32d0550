// Names of items and elements as words: "TxtEnhanceLv" is enhance, lv.
#pragma once

#include <initializer_list>
#include <string>
#include <string_view>
#include <vector>

namespace platform::ui {

using Words = std::vector<std::string>;

// In lower case; numbers are words of their own.
Words WordsOf(std::string_view name);
// Whether any of the given words equals or is part of one of them.
bool Has(const Words& words, std::initializer_list<std::string_view> any);
bool HasPart(const Words& words, std::initializer_list<std::string_view> any);
// What a person reads: "Enhance Lv", without the prefix that tells the kind.
std::string LabelOf(std::string_view name);

} // namespace platform::ui
