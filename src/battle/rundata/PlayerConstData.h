// Account data of a player that the run doesn't change.
#pragma once

#include "base/TypeInfo.h"
#include "battle/Names.h"

#include <string>

namespace battle {

struct PlayerConstData {
    std::string PlayerName;
    int64_t PlayerID = 0;
    int32_t CharacterLv = 0;
    int32_t WorldLv = 0;
    int32_t InitHeroID = 0;
    int32_t InitTrialHeroID = 0;
    int32_t InfiniteModeID = 0;
    bool operator==(const PlayerConstData&) const = default;
    BASE_RECORD(PlayerConstData, PlayerName, PlayerID, CharacterLv, WorldLv, InitHeroID, InitTrialHeroID,
                InfiniteModeID)
};

} // namespace battle
