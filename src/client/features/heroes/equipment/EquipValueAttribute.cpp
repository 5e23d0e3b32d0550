/*
 * Turns an attribute's fixed-point value into the number and text that are shown. AttributeShowNum
 * chooses the sign from the config row and the rounding from AttributeDisplay, and DisplayValue
 * formats its result. ToString prints the plain value instead, without the change of sign or the
 * rounding.
 */
#include "client/features/heroes/equipment/EquipValueAttribute.h"

#include "base/EngineLog.h"
#include "base/Text.h"
#include "client/Names.h"
#include "client/features/heroes/attributes/AttributeDisplay.h"
#include "config/DataTableManager.h"
#include "config/records/AttributeDefaultValueDefine.h"
#include "config/records/EquipAttrAddValDefine.h"

#include <cmath>

namespace client {

float EquipValueAttribute::Value() const {
    return FPValue.ToFloat();
}

Maybe<const config::AttributeDefaultValueDefine> EquipValueAttribute::DefaultValueCfg() const {
    const auto row = config::DataTableManager::Instance().ConfigData()->GetAttributeDefaultValueByType(Type);
    if (!row) EngineLog::Error(Format("AttributeDefaultValue表中找不到：Attribute: {0}", Type));
    return row;
}

Maybe<const config::EquipAttrAddValDefine> EquipValueAttribute::AttrAddValCfg() const {
    const auto row = config::DataTableManager::Instance().ConfigData()->GetEquipAttrAddValByAttribute(Type);
    if (!row) EngineLog::Error(Format("EquipAttrAddVal表中找不到：Attribute: {0}", Type));
    return row;
}

// A missing row gives 0, so the value keeps its sign; the gap is logged by DefaultValueCfg.
int32_t EquipValueAttribute::ShowValueType() const {
    const auto row = DefaultValueCfg();
    return row ? row->ValueShowType : 0;
}

config::Correction EquipValueAttribute::Correction() const {
    const auto row = AttrAddValCfg();
    return row ? row->Correction : config::Correction::ParamO;
}

float EquipValueAttribute::AttributeShowNum() const {
    const AttributeDisplay display(Type);
    const float value = ShowValueType() != 0 ? -Value() : Value();
    if (display.IsWholeNumber() || !display.IsPercentage())
        return display.Round(value, AttributeDisplay::Cut::SingleTenths);
    // Percentages keep three decimals of the fraction, that is one decimal of the percentage.
    // Positive values are cut, so 0.1239 becomes 0.123; negative ones go to the nearest step, so
    // -0.1239 becomes -0.124.
    return (value < 0 ? std::floor(value * 1000 + 0.5f) : std::trunc(value * 1000)) / 1000;
}

std::string EquipValueAttribute::DisplayValue() const {
    return AttributeDisplay(Type).Text(AttributeShowNum());
}

std::string EquipValueAttribute::ToString() const {
    return Format("{0}: {1}", Type, Value());
}

} // namespace client
