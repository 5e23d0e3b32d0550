#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
inline constexpr Event<> OnTokenChanged{"OnTokenChanged"};
inline constexpr Event<> OnTokenSetup{"OnTokenSetup"};
inline constexpr Event<> EnergyAdBonusCountChanged{"TokenDef.EnergyAdBonusTimeChanged"};
inline constexpr Event<> EnergyAdBonusCDTimeOut{"TokenDef.EnergyAdBonusCDTimeOut"};
inline constexpr Event<> EnergyAdBonusHintDaily{"TokenDef.EnergyAdBonusHintDaily"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshEnergyInfo{"UICMD.RefreshEnergyInfo"};
} // namespace framework::UICMD
