/*
 * Declares the typed keys by which the battle HUD and other code signal each other without
 * including one another; the template arguments fix what each event carries, and listeners have to
 * accept just that.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace battle {
// Declarations suffice to name an event. Code that sends or handles a Vector3 by value needs its
// full definition.
class IPlayerCreatureInfo;
struct SkillProto;
} // namespace battle
namespace platform {
struct Vector3;
}

namespace framework::EventDef {
inline constexpr Event<> JoystickTouchDown{"JoystickTouchDown"};
inline constexpr Event<bool> ShowVirtualJoystick{"ShowVirtualJoystick"};
inline constexpr Event<bool, bool> ShowVirtualJoystickSpecifically{"ShowVirtualJoystickSpecifically"};
inline constexpr Event<bool> EnableJoystickDragging{"EnableJoystickDragging"};
inline constexpr Event<bool> EnableJoystickClicking{"EnableJoystickClicking"};
inline constexpr Event<bool> EnableJoystickSliding{"EnableJoystickSliding"};
// GameMainView handles this one: false hides its window, true brings it back.
inline constexpr Event<bool> SetGameMainViewEnable{"SetGameMainViewEnable"};
inline constexpr Event<battle::SkillProto*, platform::Vector3> PlayUIGetWeaponEffect{"PlayUIGetWeaponEffect"};
inline constexpr Event<> SpecialSkillPosChanged{"SpecialSkillPosChanged"};
inline constexpr Event<platform::Vector3> BindGuideTextPosition{"BindGuideTextPosition"};
inline constexpr Event<bool> EnableBattleHUD{"EnableBattleHUD"};
inline constexpr Event<battle::IPlayerCreatureInfo*, int32_t> ShowChatBubble{"ShowChatBubble"};
inline constexpr Event<> OnHideFigureChanged{"OnHideFigureChanged"};
inline constexpr Event<> OnHideStateBarChanged{"OnHideStateBarChanged"};
inline constexpr Event<> OnHideDropItemChanged{"OnHideDropItemChanged"};
} // namespace framework::EventDef
