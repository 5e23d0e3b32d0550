/*
 * Declares the events and UI commands about weapons; all but OnWeaponBagChange carry no data. Some
 * strings differ from the names of their constants, so search for both.
 */
#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> RefreshWeaponStrongRedDot{"RefreshWeaponStrongRedDot"};
inline constexpr Event<> WeaponRemoved{"WeaponDef.WeaponRemoved"};
inline constexpr Event<> WeaponAdded{"WeaponDef.WeaponAdded"};
inline constexpr Event<> StrengthenWeapon{"QuestDef.StrengthenWeapon"};
} // namespace framework::EventDef

namespace framework::UICMD {
// Sent with true after a weapon is equipped, and without an argument after an ascension or a
// reset.
inline constexpr Command<bool> OnWeaponBagChange{"UICMD.OnWeaponBagChanged"};
inline constexpr Command<> OnWeaponUpgradeBagChange{"UICMD.OnWeaponUpgradeBagChange"};
inline constexpr Command<> OnActiveReturnMaterial{"UICMD.OnActiveReturnMaterial"};
inline constexpr Command<> OnRequestWeaponChangeReplaceResponsed{"OnRequestWeaponChangeReplaceResponsed"};
inline constexpr Command<> OnRequestWeaponChangeRestoreResponsed{"OnRequestWeaponChangeRestoreResponsed"};
} // namespace framework::UICMD
