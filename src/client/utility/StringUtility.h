// Formats texts with placeholders, as tables and translators write them.
//
//   StringUtility::TryFormatLocalizedStr("[1204] x{0}", {count})       the text of id 1204, and the count
#pragma once

#include "base/Value.h"

#include <span>
#include <string>
#include <string_view>

namespace client::StringUtility {

std::string TryFormatLocalizedStr(std::string_view content, std::span<const base::Value> values);
// "1204" and "[1204]" stand for the text with that id. Of adjacent brackets the last one counts. A text that has no
// brackets and isn't an id throws FormatException.
std::string ParseContent(std::string_view content);
// Fills the placeholders in order, ignoring their numbers. Adjacent placeholders count as one.
std::string FormatValues(std::string_view fmt, std::span<const base::Value> values);
// Whether the text is the name of an attribute.
bool IsAttribute(std::string_view text);

} // namespace client::StringUtility

namespace client::FloatUtility {

// 0.0129 gives "1.2%": positive values are truncated and negative ones are rounded.
std::string ToAttributePercentStr(float value);

} // namespace client::FloatUtility
