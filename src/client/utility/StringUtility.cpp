/*
 * Turns table texts into finished strings in two passes: ids in square brackets are replaced by
 * localized texts, then the placeholders in braces are renumbered and filled. Both passes use
 * ReplaceRuns with a different replacement. The order matters, because a localized text may bring
 * placeholders of its own, which then count too.
 */
#include "client/utility/StringUtility.h"

#include "base/ParseNumber.h"
#include "base/Text.h"
#include "config/enums/Attribute.h"
#include "framework/localization/LocalizationManager.h"

#include <charconv>
#include <cmath>
#include <optional>

namespace client {

namespace {

// The length of a leading "[123]" or "{123}", including the brackets; 0 if there is none.
size_t BracketAt(std::string_view text, char open, char close) {
    if (!text.starts_with(open)) return 0;
    const size_t end = text.find_first_not_of("0123456789", 1);
    // For "[12]" the first character that isn't a digit is at 3, so the length is 4. "[]" fails on
    // end > 1. The test for npos must come before text[end] is read, as in "[12".
    return end != text.npos && end > 1 && text[end] == close ? end + 1 : 0;
}

// Replaces each run of adjacent brackets. `replace` gets the content of the run's last bracket.
template <class F>
std::string ReplaceRuns(std::string_view text, char open, char close, F replace) {
    std::string replaced;
    while (!text.empty()) {
        std::string_view last;
        // Takes "[1][2][3]" as one run and keeps the 3; a space between brackets ends the run.
        while (const size_t length = BracketAt(text, open, close)) {
            last = text.substr(1, length - 2);
            text.remove_prefix(length);
        }
        // A match has at least one digit, so an empty `last` means there was no bracket. One
        // character is then copied, which lets "[a]" pass unchanged.
        if (!last.empty()) {
            replaced += replace(last);
        } else {
            replaced += text.front();
            text.remove_prefix(1);
        }
    }
    return replaced;
}

std::string TextOfId(std::string_view digits) {
    const auto id = base::ParseNumber<int32_t>(digits);
    if (!id) throw base::FormatException("this is no id of a text: " + std::string(digits));
    return framework::LocalizedStr(*id);
}

} // namespace

std::string StringUtility::TryFormatLocalizedStr(std::string_view content, std::span<const base::Value> values) {
    return StringUtility::FormatValues(ParseContent(content), values);
}

std::string StringUtility::ParseContent(std::string_view content) {
    return content.find('[') == content.npos ? TextOfId(content) : ReplaceRuns(content, '[', ']', &TextOfId);
}

std::string StringUtility::FormatValues(std::string_view fmt, std::span<const base::Value> values) {
    int count = 0;
    // "{5} of {5}" becomes "{0} of {1}". A placeholder with a format, such as "{0:P1}", isn't
    // matched and keeps its number.
    const auto next = [&](std::string_view) { return "{" + std::to_string(count++) + "}"; };
    return base::FormatValues(ReplaceRuns(fmt, '{', '}', next), values);
}

bool StringUtility::IsAttribute(std::string_view text) {
    for (const base::EnumValue& one : base::ValuesOf<config::Attribute>())
        if (one.name == text) return true;
    return false;
}

std::string FloatUtility::ToAttributePercentStr(float value) {
    // Works on seven decimal digits, so that 0.029 has 29 thousandths, not 28.999999.
    char digits[32];
    const auto written = std::to_chars(digits, digits + sizeof digits, value, std::chars_format::scientific, 6);
    double thousandths = 0;
    std::from_chars(digits, written.ptr, thousandths);
    // Rounding to float removes the tiny error of the multiplication, which could otherwise push a
    // whole number below itself before trunc.
    const auto x = static_cast<float>(thousandths * 1000);
    // 0.0129 has 12.9 thousandths and is cut to 12, while -0.0129 gives floor(-12.4) = -13.
    return base::Format("{0:P1}", (value < 0 ? std::floor(x + 0.5f) : std::trunc(x)) / 1000);
}

} // namespace client
