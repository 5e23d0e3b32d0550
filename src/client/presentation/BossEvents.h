/*
 * Declares typed event constants about bosses; the template arguments fix what sender and listener
 * exchange, and each event but BossPerformanceStopped carries the creature first, as a raw
 * pointer, for which the forward declarations below are enough.
 */
#pragma once

#include "framework/event/Event.h"

namespace battle {
class IBuffInfo;
class ICreatureInfo;
} // namespace battle

namespace framework::EventDef {
inline constexpr Event<battle::ICreatureInfo*, float, float> BossGetDamage{"BossGetDamage"};
inline constexpr Event<battle::ICreatureInfo*> BossPropertiesChanged{"BossPropertiesChanged"};
inline constexpr Event<battle::ICreatureInfo*, battle::IBuffInfo*> BossGetBuff{"BossGetBuff"};
inline constexpr Event<battle::ICreatureInfo*, float, float> BossGetHeal{"BossGetHeal"};
inline constexpr Event<battle::ICreatureInfo*, battle::IBuffInfo*> BossRemoveBuff{"BossRemoveBuff"};
inline constexpr Event<battle::ICreatureInfo*, float, float> BossUpdateHPBar{"BossUpdateHPBar"};
inline constexpr Event<> BossPerformanceStopped{"BossPerformanceStopped"};
} // namespace framework::EventDef
