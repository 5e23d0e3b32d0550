// Texts with places for values, as tables and translators write them.
//
//   StringUtility::TryFormatLocalizedStr("[1204] x{0}", {count})       the text of id 1204, and the count
#pragma once

#include "base/Value.h"

#include <span>
#include <string>
#include <string_view>

namespace client::StringUtility {

std::string TryFormatLocalizedStr(std::string_view content, std::span<const base::Value> values);
// "1204" and "[1204]" stand for the text of that id. Of several brackets side by side the last one counts. A text
// without brackets that is no id throws FormatException.
std::string ParseContent(std::string_view content);
// The first place takes the first value, whatever numbers the translator gave them. Places side by side are one.
std::string FormatValues(std::string_view fmt, std::span<const base::Value> values);
// The name of an attribute, as tables write it.
bool IsAttribute(std::string_view text);

} // namespace client::StringUtility

namespace client::FloatUtility {

// 0.0129 is "1.2%": an attribute never shows more than there is. Below 0 it is rounded.
std::string ToAttributePercentStr(float value);

} // namespace client::FloatUtility
