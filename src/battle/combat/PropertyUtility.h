// Fills the properties of a creature from the tables. A record takes part with every number that is called like an
// attribute (config/AttributeColumns.h).
#pragma once

#include "battle/combat/GeneralProperty.h"
#include "config/AttributeColumns.h"

namespace battle {

class PropertyUtility {
public:
    // The values that all creatures start from.
    static void InitDefaultProperty(GeneralProperty& property);
    // Where both records have an attribute: their product, times what the floor makes of it, if it does.
    static void CopyPropertyFromDef(const AttributeRecord& def, const AttributeRecord& growDef,
                                    const AttributeRecord& floorDef, GeneralProperty& property);
    // The attributes of the second record, and those of the first that the second one lacks.
    static void ReplaceProperty(const AttributeRecord& baseDef, const AttributeRecord& replaceDef,
                                GeneralProperty& property);
};

} // namespace battle
