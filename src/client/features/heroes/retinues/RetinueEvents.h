/*
 * Declares the signals that announce retinue changes: events go through EventDispatcher, commands
 * to the views. None carries data, so a receiver has to read the current state itself.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> RetinueRemoved{"EventDef.RetinueRemoved"};
inline constexpr Event<> RetinueAdded{"EventDef.RetinueAdded"};
// The text differs from the constant's name, so a search for one won't find the other.
inline constexpr Event<> RefreshRetinueRedDot{"RefreshRetinueStrongRedDot"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> CloseRetinueSelectView{"UICMD.CloseRetinueSelectView"};
inline constexpr Command<> RefreshRetinueBagView{"UICMD.RefreshRetinueBagView"};
inline constexpr Command<> RefreshRetinueMainView{"UICMD.RefreshRetinueMainView"};
inline constexpr Command<> OnActiveRetinueChange{"UICMD.OnActiveRetinueChange"};
inline constexpr Command<> OnRetinueBagChange{"UICMD.OnRetinueBagChange"};
} // namespace framework::UICMD
