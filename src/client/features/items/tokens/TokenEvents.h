#pragma once

#include "framework/event/Event.h"

namespace framework::EventDef {
// After a gain or an expense. Amounts that the server reports, such as recovered energy, only raise OnTokenSetup.
// Open views whose row in views.tsv lists TokenModel get ModelEvent::OnTokenChanged for either.
inline constexpr Event<> OnTokenChanged{"OnTokenChanged"};
// After an amount was set: by the server, or by an expense.
inline constexpr Event<> OnTokenSetup{"OnTokenSetup"};
inline constexpr Event<> EnergyAdBonusCountChanged{"TokenDef.EnergyAdBonusTimeChanged"};
inline constexpr Event<> EnergyAdBonusCDTimeOut{"TokenDef.EnergyAdBonusCDTimeOut"};
inline constexpr Event<> EnergyAdBonusHintDaily{"TokenDef.EnergyAdBonusHintDaily"};
} // namespace framework::EventDef

namespace framework::UICMD {
inline constexpr Command<> RefreshEnergyInfo{"UICMD.RefreshEnergyInfo"};
} // namespace framework::UICMD
