/*
 * Looks up the table row for one attribute entry and turns its two values into display numbers and
 * texts. The number methods pick and round a value through AttributeDisplay, and the string
 * methods format what these return, so number and text agree.
 */
#include "client/features/heroes/attributes/PlayerPropertyData.h"

#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "config/DataTableManager.h"
#include "config/records/AttributeDefaultValueDefine.h"

namespace client {

base::Maybe<const config::AttributeDefaultValueDefine> PlayerPropertyData::DefaultValueDefine() const {
    return config::DataTableManager::Instance().ConfigData()->GetAttributeDefaultValueByType(Type);
}

config::AttributeSort PlayerPropertyData::GetAttributeSort() const {
    const auto row = DefaultValueDefine();
    // An attribute without a row falls into the None group.
    return row ? row->Sort : config::AttributeSort::None;
}

float PlayerPropertyData::AttributeShowNum() const {
    const AttributeDisplay display(Type);
    const float shown = display.IsInverted() ? AttributeDisplay::Invert(DefaultValue, Value) : Value;
    return display.Round(shown, AttributeDisplay::Cut::DecimalTenths);
}

float PlayerPropertyData::ExAttributeShowNum() const {
    const AttributeDisplay display(Type);
    // When inverted, DefaultValue cancels out and 1 - Value remains: a Value of 0.8 gives 0.2.
    const float shown =
        display.IsInverted() ? AttributeDisplay::Invert(DefaultValue, Value - DefaultValue) : DefaultValue;
    return display.Round(shown, AttributeDisplay::Cut::SingleTenths);
}

std::string PlayerPropertyData::AttrString() const {
    const AttributeDisplay display(Type);
    // For inverted attributes the text therefore shows 1 - Value.
    return display.Text(display.IsInverted() ? ExAttributeShowNum() : AttributeShowNum());
}

std::string PlayerPropertyData::ExAttrString() const {
    return AttributeDisplay(Type).Text(ExAttributeShowNum());
}

} // namespace client
