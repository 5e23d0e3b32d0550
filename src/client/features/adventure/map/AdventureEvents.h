/*
 * Names the signals that map code sends. The EventDef constants are events for EventDispatcher,
 * while the UICMD ones are commands for the views, sent with SendCmd as AdventureController does
 * for ChallengeChange. The template arguments fix what a signal carries, so senders and listeners
 * have to change together when one of them changes. Two commands carry an Action, which hands the
 * receiver a callback along with the request.
 */
#pragma once

#include "base/Delegate.h"
#include "framework/event/Event.h"

#include <cstdint>

namespace framework::EventDef {
inline constexpr Event<> LevelUnlock{"AdventureDef.LevelUnlock"};
inline constexpr Event<int32_t> LevelFirstPass{"LevelDef.LevelFirstPass"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> UnlockedNewAdventureLevel{"UICMD.UnlockedNewAdventureLevel"};
inline constexpr Command<int32_t> ChallengeChange{"UICMD.ChallengeChange"};
inline constexpr Command<> ChallengeItemsRefresh{"UICMD.ChallengeItemRefresh"};
inline constexpr Command<int32_t, bool> ScrollToRegion{"UICMD.ScrollToRegion"};
inline constexpr Command<> RefreshChapterSelectorBtn{"UICMD.RefreshChapterSelectorBtn"};
inline constexpr Command<> PlayChapterSelectorBtnTransition{"UICMD.PlayChapterSelectorBtnTransition"};
inline constexpr Command<> StartFightSuccess{"UICMD.StartFightSuccess"};
inline constexpr Command<> RefreshRegionList{"UICMD.RefreshRegionList"};
inline constexpr Command<int32_t> RefreshLevelWndViewByLevelID{"UICMD.RefreshLevelWndViewByLevelID"};
inline constexpr Command<base::Action> BackToLevelViewAndClickInfiniteModeEntry{
    "UICMD.BackToLevelViewAndClickInfiniteModeEntry"};
inline constexpr Command<base::Action> BackToLevelViewAndShowInfModeUnlock{"UICMD.BackToLevelViewAndShowInfModeUnlock"};
} // namespace framework::UICMD
