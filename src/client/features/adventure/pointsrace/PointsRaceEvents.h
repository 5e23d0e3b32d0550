#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace framework::EventDef {
inline constexpr Event<> OnRaceRoyalScoreChanged{"RaceRoyalDef.OnRaceRoyalScoreChanged"};
inline constexpr Event<> OnRaceRoyalAwardChanged{"RaceRoyalDef.OnRaceRoyalAwardChanged"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RaceRoyalGroupDataChanged{"UICMD.RaceRoyalGroupDataChanged"};
inline constexpr Command<int32_t> RaceRoyalCardRelicChanged{"UICMD.RaceRoyalCardRelicChanged"};
inline constexpr Command<> RaceRoyalHeroFightConfigChanged{"UICMD.RaceRoyalHeroFightConfigChanged"};
inline constexpr Command<> RaceRoyalRewardInfoChanged{"UICMD.RaceRoyalRewardInfoChanged"};
inline constexpr Command<> RaceRoyalTimeEvent{"UICMD.RaceRoyalTimeEvent"};
inline constexpr Command<int32_t, int32_t> BattleDeployMainCheckRelicInfo{"UICMD.BattleDeployMainCheckRelicInfo"};
} // namespace framework::UICMD
