// One attribute of a piece of equipment.
#pragma once

#include "base/Object.h"
#include "base/math/FP.h"
#include "config/enums/Attribute.h"
#include "config/enums/Correction.h"

#include <cstdint>
#include <string>

namespace config {
struct AttributeDefaultValueDefine;
struct EquipAttrAddValDefine;
} // namespace config

namespace client {

struct EquipValueAttribute {
    config::Attribute Type{};
    base::FP FPValue;
    bool IsBasic = false;        // the piece's main attribute
    int32_t StrengthenCount = 0; // how often strengthening has raised it

    float Value() const;
    // Null, with an error in the log, if the table has no row.
    base::Maybe<const config::AttributeDefaultValueDefine> DefaultValueCfg() const;
    base::Maybe<const config::EquipAttrAddValDefine> AttrAddValCfg() const;
    // Not 0: the value is shown negated.
    int32_t ShowValueType() const;
    config::Correction Correction() const;

    float AttributeShowNum() const;
    std::string DisplayValue() const;
    std::string ToString() const;
};

} // namespace client
