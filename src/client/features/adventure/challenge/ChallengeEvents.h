/*
 * Declares the events and commands by which challenge, infinite mode and element region code
 * notify each other without direct calls. Three of the commands carry none of the others'
 * emptiness: the two that lead back to a region take one int32_t, so senders and listeners must
 * agree on it.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace framework::EventDef {
inline constexpr Event<> ChallengeSlotUnlock{"ChallengeDef.ChallengeSlotUnlock"};
inline constexpr Event<> OnInfiniteModeUnlock{"InfiniteModeDef.OnInfiniteModeUnlock"};
// A command of the same name exists below under its own ID; the two are separate channels.
inline constexpr Event<> OnInfiniteModeRewardGet{"InfiniteModeDef.OnInfiniteModeRewardGet"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshChallengeBtnRedDot{"UICMD.RefreshChallengeBtnRedDot"};
inline constexpr Command<> ElementRegionTimeEvent{"UICMD.ElementRegionTimeEvent"};
inline constexpr Command<int32_t> Back2ElementRegion{"UICMD.Back2ElementRegion"};
inline constexpr Command<int32_t> BackToBranchRegionMainAndClickInfiniteModeEntry{
    "UICMD.BackToLevelViewAndClickInfiniteModeEntry"};
inline constexpr Command<> OnInfiniteModeSelectInheritRelicSuccess{"UICMD.OnInfiniteModeSelectInheritRelicSuccess"};
inline constexpr Command<> OnInfiniteModeEntrySave{"UICMD.OnInfiniteModeEntrySave"};
inline constexpr Command<> OnInfiniteModeRewardGet{"UICMD.OnInfiniteModeRewardGet"};
} // namespace framework::UICMD
