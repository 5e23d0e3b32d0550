/*
 * Defines the events and view commands that announce unlocks; PublicRankTypeUnlock passes a rank
 * type, the others carry nothing.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace config {
// The fixed underlying type lets the enumeration be used here without its definition.
enum class PublicRankType : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<> LevelUnlock{"AdventureDef.LevelUnlock"};
inline constexpr Event<config::PublicRankType> PublicRankTypeUnlock{"RankDef.PublicRankTypeUnlock"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> DailyQuestUnlockStateChange{"UICMD.DailyQuestUnlockStateChange"};
inline constexpr Command<> RefreshTerritoryMain{"UICMD.RefreshTerritoryMain"};
inline constexpr Command<> BtnLvUnlockStateChanged{"UICMD.BtnLvUnlockStateChanged"};
} // namespace framework::UICMD
