// Fills a creature's properties from table records. Every numeric field that is named like an attribute is used
// (config/AttributeColumns.h).
#pragma once

#include "battle/combat/GeneralProperty.h"
#include "config/AttributeColumns.h"

namespace battle {

class PropertyUtility {
public:
    // Sets the defaults of all creatures.
    static void InitDefaultProperty(GeneralProperty& property);
    // For attributes that both records have: their product, multiplied by the floor's factor if there is one.
    static void CopyPropertyFromDef(const AttributeRecord& def, const AttributeRecord& growDef,
                                    const AttributeRecord& floorDef, GeneralProperty& property);
    // Copies the attributes of `replaceDef`, and those of `baseDef` that it lacks.
    static void ReplaceProperty(const AttributeRecord& baseDef, const AttributeRecord& replaceDef,
                                GeneralProperty& property);
};

} // namespace battle
