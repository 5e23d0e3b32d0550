// Names of items and elements as words: "TxtEnhanceLv" is enhance, lv.
#pragma once

#include <string>
#include <string_view>
#include <vector>

namespace platform::ui {

// In lower case; numbers are words of their own.
std::vector<std::string> WordsOf(std::string_view name);
// What a person reads: "Enhance Lv", without the prefix that tells the kind.
std::string LabelOf(std::string_view name);

} // namespace platform::ui
