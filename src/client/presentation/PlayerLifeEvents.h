/*
 * Declares the events that carry the player's creature at spawn and death; RageShows listens to
 * both.
 */
#pragma once

#include "framework/event/Event.h"

namespace battle {
class IPlayerCreatureInfo;
}

namespace framework::EventDef {
inline constexpr Event<battle::IPlayerCreatureInfo*> PlayerSpawnedEvent{"PlayerSpawnedEvent"};
inline constexpr Event<battle::IPlayerCreatureInfo*> PlayerDieEvent{"PlayerDieEvent"};
} // namespace framework::EventDef
