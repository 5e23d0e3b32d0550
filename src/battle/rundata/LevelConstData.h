// The level of a run.
#pragma once

#include "base/Enum.h"
#include "base/TypeInfo.h"
#include "battle/Names.h"

namespace battle {

// RGDataManager::IsPVP tests for Pvp alone, so Pve and Single are treated alike there.
enum class FightType : int32_t { Single, Pve, Pvp };
BASE_ENUM(FightType, Single, Pve, Pvp)

struct LevelConstData {
    int32_t LevelID = 0;
    int32_t ModeID = 0;
    int32_t InfiniteModeID = 0;       // 0: not an endless run
    int32_t CatchMonsterRegionID = 0; // 0: none
    int32_t PassedFloorID = 0;
    battle::FightType FightType = battle::FightType::Single;

    // Callers check the result for null, as RGData::GetPlayMode does.
    const LevelDefine* LevelDef() const;

    // A new field joins this comparison by itself, but has to be added to the BASE_RECORD list by
    // hand.
    bool operator==(const LevelConstData&) const = default;
    BASE_RECORD(LevelConstData, LevelID, ModeID, InfiniteModeID, CatchMonsterRegionID, PassedFloorID, FightType)
};

} // namespace battle
