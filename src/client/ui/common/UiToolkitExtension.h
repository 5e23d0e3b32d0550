// Fills the templates of text fields with numbers and texts.
//
//   using namespace UiToolkitExtension;
//   Set(title, hero->Level);                      the text becomes the value
//   Refresh(cost, owned, needed);                 "{0} of {1}" of the field's template; can be called again
//   RefreshValue(bar, "Left", owned);             the template's place {Left}
//   RefreshValues(bar, {{"Left", owned}, {"Right", needed}});
//
// Values are inserted literally, so in rich text they can contain markup. Pass text written by players through
// ui::EscapeMarkup first.
#pragma once

#include "base/Text.h"
#include "client/Names.h"
#include "platform/ui/TextField.h"

#include <span>
#include <string_view>
#include <utility>
#include <vector>

namespace framework {
class DateTimeWithZone;
}

namespace client::UiToolkitExtension {

namespace detail {
void SetField(ui::TextField* field, std::string_view text);
void RefreshField(ui::TextField* field, std::span<const FormatArg> values);
} // namespace detail

template <class T>
void Set(ui::TextField* field, const T& value) {
    detail::SetField(field, base::TextOf(value));
}
template <class... Args>
void Refresh(ui::TextField* field, const Args&... values) {
    const FormatArg list[sizeof...(Args) + 1] = {MakeArg(values)...};
    detail::RefreshField(field, std::span(list, sizeof...(Args)));
}
// Does nothing without a value or a key.
void RefreshValue(ui::TextField* field, std::string_view key, const Value& value);
using NamedValue = std::pair<std::string_view, Value>;
void RefreshValues(ui::TextField* field, const std::vector<NamedValue>& values);
// Fills {Y}, {M}, {D}, {h}, {m} and {UTC}, which is the offset of the time's zone, such as "+8".
void RefreshTime(ui::TextField* field, const framework::DateTimeWithZone& time);
// The displayed text, with its values and its markup.
std::string GetParsedText(const ui::TextField* field);

} // namespace client::UiToolkitExtension
