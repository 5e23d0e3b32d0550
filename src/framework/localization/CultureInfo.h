// Number and currency formats of the regions that use a currency.
//
//   const CultureInfo* culture = CultureInfo::FindByCurrency("EUR");
//   culture->FormatNumber(1234.5) == "1.234,50"
#pragma once

#include <string>
#include <string_view>

namespace framework {

struct CultureInfo {
    std::string_view Name;
    std::string_view CurrencyCode;
    std::string_view CurrencySymbol;
    std::string_view GroupSeparator;
    std::string_view DecimalSeparator;

    // Returns null for an unknown currency.
    static const CultureInfo* FindByCurrency(std::string_view code);
    // The client's own culture.
    static const CultureInfo& CurrentUICulture();

    std::string FormatNumber(double value, int decimals = 2) const;
};

} // namespace framework
