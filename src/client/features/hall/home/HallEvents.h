/*
 * Carries the hall's page changes and redraw requests between features that don't know the view.
 * EnteredHallView is an event that reports a page, while the rest are commands addressed to views.
 * HallJumps sends SwitchToPage between closing what lies above the hall and triggering the
 * unlocks.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
// The underlying type must be the same as in HallNavItem.h, or the two declarations conflict.
enum class HallNavItem : int32_t;
}

namespace framework::EventDef {
inline constexpr Event<client::HallNavItem> EnteredHallView{"HallEventDef.EnteredHallView"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<client::HallNavItem, bool> SwitchToPage{"UICMD.SwitchToPage"};
inline constexpr Command<> UpdateQuestGuideBox{"UICMD.UpdateQuestGuideBox"};
inline constexpr Command<> PlayHallViewShopUnlockTransition{"UICMD.PlayHallViewShopUnlockTransition"};
inline constexpr Command<> PlayHallViewChallengeUnlockTransition{"UICMD.PlayHallViewChallengeUnlockTransition"};
inline constexpr Command<> PlayHallViewHeroUnlockTransition{"UICMD.PlayHallViewHeroUnlockTransition"};
inline constexpr Command<> PlayHallViewTerritoryUnlockTransition{"UICMD.PlayHallViewTerritoryUnlockTransition"};
inline constexpr Command<> PlayHallViewPublicTalentUnlockTransition{"UICMD.PlayHallViewPublicTalentUnlockTransition"};
inline constexpr Command<> RefreshHallViewTopBar{"UICMD.RefreshHallViewTopBar"};
} // namespace framework::UICMD
