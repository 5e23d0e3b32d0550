/*
 * Fills properties by walking through the values of Attribute and asking the records for each one.
 * An attribute that the records don't supply is left untouched, so whatever was set before stays.
 * Defaults therefore have to be set first, or they would overwrite the values from the records.
 */
#include "battle/combat/PropertyUtility.h"

#include "battle/config/ConfigData.h"
#include "config/enums/Attribute.h"
#include "config/records/AttributeDefaultValueDefine.h"

namespace battle {

void PropertyUtility::InitDefaultProperty(GeneralProperty& property) {
    for (const AttributeDefaultValueDefine& one : ConfigData().AttributeDefaultValue) property.Set(one.Type, one.Value);
}

void PropertyUtility::CopyPropertyFromDef(const AttributeRecord& def, const AttributeRecord& growDef,
                                          const AttributeRecord& floorDef, GeneralProperty& property) {
    for (const EnumValue& one : ValuesOf<Attribute>()) {
        const auto attribute = static_cast<Attribute>(one.value);
        const std::optional<float> grow = growDef.Get(attribute);
        const std::optional<float> own = def.Get(attribute);
        if (!grow || !own) continue;
        // For example, an own value of 200 with growth 1.5 gives 300, and a floor factor of 2
        // makes it 600. Without a floor factor it stays 300.
        FP value = FP(*grow) * FP(*own);
        if (const std::optional<float> floor = floorDef.Get(attribute)) value *= *floor;
        property.Set(attribute, value);
    }
}

void PropertyUtility::ReplaceProperty(const AttributeRecord& baseDef, const AttributeRecord& replaceDef,
                                      GeneralProperty& property) {
    for (const EnumValue& one : ValuesOf<Attribute>()) {
        const auto attribute = static_cast<Attribute>(one.value);
        std::optional<float> value = replaceDef.Get(attribute);
        if (!value) value = baseDef.Get(attribute);
        if (value) property.Set(attribute, *value);
    }
}

} // namespace battle
