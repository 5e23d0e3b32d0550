/*
 * Shared event constants of the pause, revive and count-down windows. The template argument is the
 * payload type that sender and listeners must agree on; `Event<>` carries none.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<bool> PauseGame{"PauseGame"};
inline constexpr Event<> ContinueGame{"ContinueGame"};
inline constexpr Event<bool> PauseUIOpened{"PauseUIOpened"};
inline constexpr Event<bool> OpenPauseUI{"OpenPauseUI"};
inline constexpr Event<> ClosePauseUI{"ClosePauseUI"};
inline constexpr Event<> OpenReviveOrRelayUI{"OpenReviveOrRelayUI"};
inline constexpr Event<> CloseReviveOrRelayUI{"CloseReviveOrRelayUI"};
// PauseCountdownView triggers this as it hides.
inline constexpr Event<> PauseCountdownFinished{"PauseCountdownFinished"};
} // namespace framework::EventDef
