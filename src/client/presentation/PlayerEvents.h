/*
 * Declares the events about the player's state, such as power, rage, skills, buffs and hand-offs.
 * Their argument types are only forward-declared, so code that looks inside an argument includes
 * that type's own header.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace base {
struct FP;
}
namespace battle {
class IBuffInfo;
class ISkillInfo;
enum class HeroHandOffType : int32_t;
enum class SettingsField : int32_t;
} // namespace battle
namespace engine {
class Table;
}

namespace framework::EventDef {
inline constexpr Event<base::FP, base::FP, int32_t> PowerChangeEvent{"PowerChangeEvent"};
// RageShows ignores these arguments and reads the current values from the player's properties
// instead.
inline constexpr Event<base::FP, base::FP, bool> RageChangeEvent{"RageChangeEvent"};
inline constexpr Event<int32_t> UltimateSkillChanged{"UltimateSkillChanged"};
inline constexpr Event<battle::ISkillInfo*> SkillConstructed{"SkillConstructed"};
inline constexpr Event<> AttendantChanged{"AttendantChanged"};
inline constexpr Event<> CountedAffixeChanged{"CountedAffixeChanged"};
inline constexpr Event<battle::SettingsField> SettingsChanged{"SettingsChanged"};
inline constexpr Event<battle::IBuffInfo*, bool> UpdateBuffProgress{"UpdateBuffProgress"};
inline constexpr Event<int32_t, int32_t, battle::HeroHandOffType, engine::Table*> HeroHandOff{"HeroHandOff"};
inline constexpr Event<> OnPlayerResurgenceDialogTimeout{"OnPlayerResurgenceDialogTimeout"};
} // namespace framework::EventDef
