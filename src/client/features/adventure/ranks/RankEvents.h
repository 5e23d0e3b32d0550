/*
 * Declares the event sent when a leaderboard opens, with its type as the argument.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace config {
enum class PublicRankType : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<config::PublicRankType> PublicRankTypeUnlock{"RankDef.PublicRankTypeUnlock"};
} // namespace framework::EventDef
