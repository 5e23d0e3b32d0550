// A piece of equipment that a hero takes into a run.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

#include <vector>

namespace battle {

struct EquipAttribute {
    int32_t Type = 0; // Attribute
    bool IsBasic = false;
    int64_t FpRawValue = 0; // raw FP value
    bool operator==(const EquipAttribute&) const = default;
    BASE_RECORD(EquipAttribute, Type, IsBasic, FpRawValue)
};

struct EquipmentProto {
    int32_t Part = 0;
    int32_t SuitID = 0;
    int32_t InitLv = 0;
    int32_t Level = 0;
    int32_t StrengthenLv = 0;
    std::vector<EquipAttribute> Attributes;
    bool operator==(const EquipmentProto&) const = default;
    BASE_RECORD(EquipmentProto, Part, SuitID, InitLv, Level, StrengthenLv, Attributes)
};

} // namespace battle
