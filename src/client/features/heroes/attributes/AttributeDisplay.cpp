/*
 * Turns a raw attribute number into display text. The constructor reads the attribute's row once,
 * Round then cuts the number to the digits that Text will print, and Text adds the number format.
 * Call Round before Text, since Text only formats what it is given.
 */
#include "client/features/heroes/attributes/AttributeDisplay.h"

#include "base/Text.h"
#include "config/DataTableManager.h"
#include "config/records/AttributeDefaultValueDefine.h"

#include <charconv>
#include <cmath>

namespace client {

// 0.29f is really 0.28999999, and times 1000 it would be cut to 289. Printed as 2.900000e-01 and
// read back it gives 290.
double AsDecimal(float value) {
    char text[32];
    const char* end = std::to_chars(text, text + sizeof text, value, std::chars_format::scientific, 6).ptr;
    double decimal = value;
    std::from_chars(text, end, decimal);
    return decimal;
}

AttributeDisplay::AttributeDisplay(config::Attribute attribute)
    : isWholeNumber_(attribute == config::Attribute::MaxHP || attribute == config::Attribute::Attack ||
                     attribute == config::Attribute::Armor) {
    const auto row = config::DataTableManager::Instance().ConfigData()->GetAttributeDefaultValueByType(attribute);
    if (!row) return;
    isPercentage_ = row->IsPercentage;
    isInverted_ = row->ValueShowType != 0;
    defaultValue_ = row->Value;
}

float AttributeDisplay::Invert(float base, float change) {
    return static_cast<float>(1 - AsDecimal(base) - AsDecimal(change));
}

float AttributeDisplay::Round(float value, Cut cut) const {
    if (isWholeNumber_) return std::trunc(value);
    // A percentage ignores the caller's cut, because one decimal place of a percentage is a
    // thousandth.
    switch (isPercentage_ ? Cut::Thousandths : cut) {
    case Cut::DecimalTenths: return std::trunc(static_cast<float>(AsDecimal(value) * 10)) / 10;
    case Cut::SingleTenths: return std::trunc(value * 10) / 10;
    case Cut::MixedTenths: return std::trunc(static_cast<float>(AsDecimal(value)) * 10) / 10;
    case Cut::Thousandths: break;
    }
    const auto thousandths = static_cast<float>(AsDecimal(value) * 1000);
    // Negative numbers go to the nearest thousandth, positive ones are cut: -0.0126 becomes
    // -0.013, but 0.0126 becomes 0.012.
    return (value < 0 ? std::floor(thousandths + 0.5f) : std::trunc(thousandths)) / 1000;
}

std::string AttributeDisplay::Text(float rounded) const {
    const float shown = rounded == 0 ? 0 : rounded; // never "-0"
    if (isPercentage_) return base::Format(isWholeNumber_ ? "{0:P0}" : "{0:P1}", shown);
    return base::Format(isWholeNumber_ ? "{0:F0}" : "{0:F1}", shown);
}

} // namespace client
