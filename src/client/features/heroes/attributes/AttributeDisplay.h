// How the values of one attribute are rounded and written. Life, attack and armour are whole numbers; all others have
// one decimal place.
#pragma once

#include "config/enums/Attribute.h"

#include <string>

namespace client {

// The number at 7 significant decimal digits, so that 0.3f times 1000 is cut to 300 and not to 299.
double AsDecimal(float value);

class AttributeDisplay {
public:
    // How a fractional attribute that is no percentage is cut.
    enum class Cut { DecimalTenths, SingleTenths, MixedTenths, Thousandths };

    // An attribute without a row is shown as a plain number.
    explicit AttributeDisplay(config::Attribute attribute);

    bool IsWholeNumber() const { return isWholeNumber_; }
    bool IsPercentage() const { return isPercentage_; }
    // Shown as the share that a multiplier takes away.
    bool IsInverted() const { return isInverted_; }
    float DefaultValue() const { return defaultValue_; }

    // 1 - base - change.
    static float Invert(float base, float change);
    float Round(float value, Cut cut) const;
    std::string Text(float rounded) const;

private:
    bool isWholeNumber_;
    bool isPercentage_ = false;
    bool isInverted_ = false;
    float defaultValue_ = 0;
};

} // namespace client
