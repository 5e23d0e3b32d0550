// A weapon that a hero takes into a run.
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "battle/Names.h"

namespace battle {

enum class WeaponEquipType : int32_t { Main, Secondary };
BASE_ENUM(WeaponEquipType, Main, Secondary)

struct WeaponProto {
    int32_t WeaponID = 0;
    int32_t StrengthenLv = 0;
    int32_t AscendLv = 0;
    int32_t MorphLv = 0;
    WeaponEquipType Type = WeaponEquipType::Main;
    bool operator==(const WeaponProto&) const = default;
    BASE_RECORD(WeaponProto, WeaponID, StrengthenLv, AscendLv, MorphLv, Type)
};

} // namespace battle
