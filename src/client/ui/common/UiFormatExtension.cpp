/*
 * Stateless text helpers: the SafeParse overloads share one template, and the others build their
 * result directly from the given text or number.
 */
#include "client/ui/common/UiFormatExtension.h"

#include "base/EngineLog.h"
#include "base/ParseNumber.h"
#include "base/Text.h"
#include "client/debug/ARPGDebugConfig.h"
#include "platform/ui/Package.h"

namespace client::UiFormatExtension {

namespace {

template <class Number>
bool Parse(std::string_view text, Number& number) {
    const auto parsed = base::ParseNumber<Number>(text);
    // The number is written even on failure, so the caller's earlier value doesn't survive.
    number = parsed.value_or(0);
    if (!parsed && !text.empty()) base::EngineLog::Error("解析失败, str: " + std::string(text));
    return parsed.has_value();
}

} // namespace

std::string IconUrl(std::string_view iconPath) {
    const size_t slash = iconPath.find('/');
    // Only exactly one slash separates a package from a name. "A/B/C" is looked up as a whole in
    // General.
    if (slash == iconPath.npos || iconPath.find('/', slash + 1) != iconPath.npos)
        return platform::ui::Package::ItemUrl("General", iconPath);
    return platform::ui::Package::ItemUrl(iconPath.substr(0, slash), iconPath.substr(slash + 1));
}

std::string RemoveRichTextTags(std::string_view text) {
    std::string plain;
    while (true) {
        const size_t open = text.find('[');
        const size_t close = open == text.npos ? open : text.find(']', open);
        // An opening bracket that isn't closed stays in the text with all that follows: "[b]Hi[/b]
        // [x" becomes "Hi [x".
        if (close == text.npos) return plain.append(text);
        plain.append(text.substr(0, open));
        text.remove_prefix(close + 1);
    }
}

std::string ToAbbr(int64_t value) {
    if (!ARPGDebugConfig::IsEnableNumToAbbr) return base::TextOf(value);
    // The integer division cuts the value to one decimal before it becomes a double: 15,290,000 /
    // 100,000 is 152, which gives 15.2. Negative values reach neither limit and are written in
    // full.
    if (value >= 10'000'000) return base::Format("{0}M", static_cast<double>(value / 100'000) / 10);
    if (value >= 10'000) return base::Format("{0}K", static_cast<double>(value / 100) / 10);
    return base::TextOf(value);
}

bool SafeParse(std::string_view text, float& number) {
    return Parse(text, number);
}
bool SafeParse(std::string_view text, int32_t& number) {
    return Parse(text, number);
}
bool SafeParse(std::string_view text, double& number) {
    return Parse(text, number);
}

} // namespace client::UiFormatExtension
