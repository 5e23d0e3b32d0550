/*
 * Declares the typed events and interface commands that announce changes to the account's charges,
 * level, world level, name and picture; the template arguments fix the values that a sender must
 * pass and a listener receives.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>
#include <string>

namespace framework::EventDef {
inline constexpr Event<> OnChargeAmountChanged{"EventDef.OnChargeAmountChanged"};
inline constexpr Event<int32_t, int32_t, int32_t, int32_t> CharacterUpgrade{"CharacterEventDef.Upgrade"};
inline constexpr Event<int32_t, int32_t> WorldLevelUpgrade{"WorldLevelEventDef.Upgrade"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> WorldLvChanged{"UICMD.WorldLvChanged"};
inline constexpr Command<std::string> Renamed{"UICMD.Renamed"};
inline constexpr Command<> RefreshAvatarFrameAndPortraitRedPoint{"UICMD.RefreshAvatarFrameAndPortraitRedPoint"};
} // namespace framework::UICMD
