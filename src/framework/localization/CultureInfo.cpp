/*
 * Looks up the number format of a currency in a fixed table and writes numbers with its
 * separators. FindByCurrency and CurrentUICulture hand out entries of the table itself, so their
 * results stay valid for the whole run and must not be deleted. FormatNumber uses the separators
 * of the entry it is called on and adds no currency symbol.
 */
#include "framework/localization/CultureInfo.h"

#include "base/Text.h"

#include <algorithm>

namespace framework {

namespace {

// The first row is also the result of CurrentUICulture, so new rows go after it. Each currency
// code occurs once, because the search stops at the first match.
constexpr CultureInfo Cultures[] = {
    {"zh-CN", "CNY", "¥", ",", "."},        {"en-US", "USD", "$", ",", "."},
    {"de-DE", "EUR", "€", ".", ","},        {"ja-JP", "JPY", "¥", ",", "."},
    {"ko-KR", "KRW", "₩", ",", "."},        {"zh-TW", "TWD", "NT$", ",", "."},
    {"zh-HK", "HKD", "HK$", ",", "."},      {"zh-MO", "MOP", "MOP$", ",", "."},
    {"en-GB", "GBP", "£", ",", "."},        {"en-AU", "AUD", "$", ",", "."},
    {"en-CA", "CAD", "$", ",", "."},        {"en-NZ", "NZD", "$", ",", "."},
    {"en-SG", "SGD", "$", ",", "."},        {"ms-MY", "MYR", "RM", ",", "."},
    {"id-ID", "IDR", "Rp", ".", ","},       {"th-TH", "THB", "฿", ",", "."},
    {"vi-VN", "VND", "₫", ".", ","},        {"fil-PH", "PHP", "₱", ",", "."},
    {"hi-IN", "INR", "₹", ",", "."},        {"ru-RU", "RUB", "₽", "\u00A0", ","},
    {"pt-BR", "BRL", "R$", ".", ","},       {"es-MX", "MXN", "$", ",", "."},
    {"es-CL", "CLP", "$", ".", ","},        {"es-CO", "COP", "$", ".", ","},
    {"es-PE", "PEN", "S/", ",", "."},       {"es-AR", "ARS", "$", ".", ","},
    {"de-CH", "CHF", "CHF", "’", "."},      {"sv-SE", "SEK", "kr", "\u00A0", ","},
    {"nb-NO", "NOK", "kr", "\u00A0", ","},  {"da-DK", "DKK", "kr.", ".", ","},
    {"pl-PL", "PLN", "zł", "\u00A0", ","},  {"cs-CZ", "CZK", "Kč", "\u00A0", ","},
    {"hu-HU", "HUF", "Ft", "\u00A0", ","},  {"ro-RO", "RON", "RON", ".", ","},
    {"bg-BG", "BGN", "лв.", "\u00A0", ","}, {"uk-UA", "UAH", "₴", "\u00A0", ","},
    {"tr-TR", "TRY", "₺", ".", ","},        {"he-IL", "ILS", "₪", ",", "."},
    {"ar-AE", "AED", "د.إ.", ",", "."},     {"ar-SA", "SAR", "ر.س.", ",", "."},
    {"ar-EG", "EGP", "ج.م.", ",", "."},     {"en-ZA", "ZAR", "R", "\u00A0", "."},
    {"kk-KZ", "KZT", "₸", "\u00A0", ","},
};

} // namespace

const CultureInfo* CultureInfo::FindByCurrency(std::string_view code) {
    const auto* found = std::ranges::find(Cultures, code, &CultureInfo::CurrencyCode);
    return found == std::end(Cultures) ? nullptr : found;
}

const CultureInfo& CultureInfo::CurrentUICulture() {
    return Cultures[0];
}

std::string CultureInfo::FormatNumber(double value, int decimals) const {
    // For two decimals the pattern is "{0:F2}", which turns 1234.5 into "1234.50".
    const std::string plain = base::Format("{0:F" + std::to_string(decimals) + "}", value);
    // Without decimals there is no point, and the whole string is the integer part.
    const size_t point = std::min(plain.find('.'), plain.size());
    // Skips the sign, so that -123 doesn't become "-,123".
    const size_t first = plain.starts_with('-') ? 1 : 0;
    std::string text;
    for (size_t i = 0; i < point; i++) {
        // A separator precedes a digit if the integer digits from there on are a multiple of
        // three: in "1234.50" the point is at 4, so only i = 1 gets one.
        if (i > first && (point - i) % 3 == 0) text += GroupSeparator;
        text += plain[i];
    }
    if (point < plain.size()) text += std::string(DecimalSeparator) + plain.substr(point + 1);
    return text;
}

} // namespace framework
