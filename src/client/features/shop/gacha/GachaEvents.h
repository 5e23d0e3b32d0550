/*
 * Declares the event and the commands, none with parameters, through which the capsule machine's
 * screens and other code reach each other without including one another's headers.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> OnGashaponSuccess{"EventDef.OnGashaponSuccess"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> CloseGachaView{"UICMD.CloseGachaView"};
inline constexpr Command<> RefreshGachaResultView{"UICMD.RefreshGachaResultView"};
inline constexpr Command<> RefreshGachaMainView{"UICMD.RefreshGachaMainView"};
// The text differs from the constant's name, so search for both.
inline constexpr Command<> SwitchGachaViewStateToResult{"UICMD.SwitchGachaViewStateToShowResult"};
inline constexpr Command<> SwitchGachaViewStateToPlayShow{"UICMD.SwitchGachaViewStateToPlayShow"};
inline constexpr Command<> SwitchGachaViewStateToPlayEnd{"UICMD.SwitchGachaViewStateToPlayEnd"};
inline constexpr Command<> StartPlayGachaAnim{"UICMD.StartPlayGachaAnim"};
} // namespace framework::UICMD
