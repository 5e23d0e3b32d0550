/*
 * Declares the typed constants through which hero screens and game logic tell each other about
 * changes. The template arguments are the contract: a sender passes exactly these values, in this
 * order, and a listener receives the same ones. State changes in the game data go under EventDef,
 * and commands to the interface go under UICMD. The header keeps no state.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace client {
// Naming the underlying type lets the enum be used by value here without its enumerators. It has
// to match the real definition, or the two declarations conflict.
enum class HeroWndTab : int32_t;
}
namespace config {
enum class Attribute : int32_t;
}
namespace platform {
// Only declared here, so code that sends or receives AttributeInfoTips needs the full definition
// of the struct.
struct Vector2;
}

namespace framework::EventDef {
inline constexpr Event<> OnFightHeroChanged{"OnFightHeroChanged"};
inline constexpr Event<> OnHeroWeaponChange{"OnHeroWeaponChange"};
inline constexpr Event<> OnHeroViewSelectTabChanged{"EventDef.OnHeroViewSelectTabChanged"};
inline constexpr Event<> OnHeroViewSelectHeroChanged{"EventDef.OnHeroViewSelectHeroChanged"};
inline constexpr Event<> OnHeroRetinueChange{"EventDef.OnHeroRetinueChange"};
// Carries the hero's ID and then the level. It also fires when only the experience has changed, so
// a listener can't take it as proof of a gained level.
inline constexpr Event<int32_t, int32_t> HeroUpgrade{"HeroEventDef.HeroUpgrade"};
inline constexpr Event<> AfkRateChanged{"AfkEventDef.AfkRateChanged"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshHeroUpgradeRedDot{"UICMD.RefreshHeroUpgradeRedDot"};
// Sent with false when an upgrade request starts, and after a successful reply with whether the
// level changed.
inline constexpr Command<bool> HeroUpgradeShow{"UICMD.HeroUpgradeShow"};
inline constexpr Command<> ActivateHeroSuccess{"UICMD.ActivateHeroSuccess"};
inline constexpr Command<> SwitchFightingHero{"UICMD.SwitchFightingHero"};
// Carries the position of the awakening in the hero's list, counted from 0, not the awakening's
// ID.
inline constexpr Command<int32_t> HeroAwakenSuccess{"UICMD.HeroAwakenSuccess"};
inline constexpr Command<bool, config::Attribute, platform::Vector2> AttributeInfoTips{"UICMD.AttributeInfoTips"};
inline constexpr Command<> RefreshHeroInfo{"UICMD.RefreshHeroInfo"};
inline constexpr Command<bool> OnAbilityBagFocused{"UICMD.OnAbilityBagFocused"};
inline constexpr Command<> OnHeroAttributeChanged{"UICMD.OnHeroAttributeChanged"};
inline constexpr Command<> AbilityFocusViewHide{"UICMD.AbilityFocusViewHide"};
inline constexpr Command<> RefreshHeroItemRedPoint{"UICMD.RefreshHeroItemRedPoint"};
inline constexpr Command<bool> SetModelVisible{"UICMD.SetModelVisible"};
inline constexpr Command<> RefreshHeroAbilityTabRedDot{"UICMD.RefreshHeroAbilityTabRedDot"};
inline constexpr Command<> HeroAbilityUnlockStateChanged{"UICMD.HeroAbilityUnlockStateChanged"};
inline constexpr Command<> WeaponReplaceUnlockStateChanged{"UICMD.WeaponReplaceUnlockStateChanged"};
inline constexpr Command<> WeaponStrUnlockStateChanged{"UICMD.WeaponStrUnlockStateChanged"};
inline constexpr Command<> ImproveUnlockStateChanged{"UICMD.ImproveUnlockStateChanged"};
inline constexpr Command<> EquipUnlockStateChanged{"UICMD.EquipUnlockStateChanged"};
inline constexpr Command<> EquipStrUnlockStateChanged{"UICMD.EquipStrUnlockStateChanged"};
inline constexpr Command<> PlayHeroAbilityTabUnlockTransition{"UICMD.PlayHeroAbilityTabUnlockTransition"};
inline constexpr Command<> PlayHeroEquipTabUnlockTransition{"UICMD.PlayHeroEquipTabUnlockTransition"};
inline constexpr Command<client::HeroWndTab> SwitchHeroTab{"UICMD.RefreshHeroTab"};
inline constexpr Command<> OnHeroSkinChanged{"UICMD.OnHeroSkinChanged"};
inline constexpr Command<> OnHeroSkinRedDotChanged{"UICMD.OnHeroSkinRedDotChanged"};
inline constexpr Command<> OnHeroTestEntryUnlocked{"UICMD.OnHeroTestEntryUnlocked"};
inline constexpr Command<int32_t> SwitchHeroTabHeroID{"UICMD.SwitchHeroTabHeroID"};
inline constexpr Command<> RefreshBtnRetinue{"UICMD.RefreshBtnRetinue"};
} // namespace framework::UICMD
