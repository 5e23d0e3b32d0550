/*
 * Defines constants for one game event and five view commands, so that senders and listeners share
 * a name and an argument list. Only BattleBackToHall carries a value.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace framework::EventDef {
inline constexpr Event<> OnActivityUpdate{"ActivityEventDef.OnActivityUpdate"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshActivityMainViewRedPointState{"UICMD.RefreshActivityMainViewRedPointState"};
inline constexpr Command<> RefreshFodderCollectionView{"UICMD.RefreshFodderCollectionView"};
inline constexpr Command<> CloseChallengeActivityView{"UICMD.CloseChallengeActivityView"};
// ActivityRankListComponent sends this after each reply, a failed one too.
inline constexpr Command<> OnRefreshRankList{"UICMD.OnRefreshRankList"};
inline constexpr Command<int32_t> BattleBackToHall{"UICMD.BattleBackToHall"};
} // namespace framework::UICMD
