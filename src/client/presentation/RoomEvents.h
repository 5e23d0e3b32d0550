/*
 * Declares the events in the course of a room: waves, doors, monsters, story stages and
 * challenges. The argument types from battle and engine are only forward-declared, so that
 * listeners of one event needn't include the headers of all.
 */
#pragma once

#include "framework/event/Event.h"

#include <cstdint>

namespace battle {
class ICreatureInfo;
class IRoomInfo;
enum class RacingEvent : int32_t;
enum class RogueEventStage : int32_t;
enum class RoomChallengeEvent : int32_t;
} // namespace battle
namespace engine {
class Table;
}

namespace framework::EventDef {
inline constexpr Event<battle::IRoomInfo*, int32_t, int32_t> RoomWaveCleaned{"RoomWaveCleaned"};
inline constexpr Event<> RequestShowingGate{"RequestShowingGate"};
inline constexpr Event<battle::IRoomInfo*, bool> EnterDoor{"EnterDoor"};
inline constexpr Event<> OpenDoor{"OpenDoor"};
inline constexpr Event<battle::ICreatureInfo*> MonsterDestroyed{"MonsterDestroyed"};
inline constexpr Event<> LastKeyMonsterDying{"LastKeyMonsterDying"};
inline constexpr Event<> OnBattleStageBegin{"OnBattleStageBegin"};
inline constexpr Event<int32_t, battle::RogueEventStage, engine::Table*> RogueEvent{"RogueEvent"};
// The event has the same name as its argument's enum. The enum must be written with its namespace,
// since the plain name means the event in here; the same holds for RoomChallengeEvent.
inline constexpr Event<battle::RacingEvent, engine::Table*> RacingEvent{"RacingEvent"};
inline constexpr Event<battle::RoomChallengeEvent, engine::Table*> RoomChallengeEvent{"RoomChallengeEvent"};
inline constexpr Event<bool> OnStoryStageChanged{"OnStoryStageChanged"};
inline constexpr Event<bool, int32_t, int32_t> OnWaveGapTimeEnable{"OnWaveGapTimeEnable"};
inline constexpr Event<int32_t> OnWaveCountdownUpdate{"OnWaveCountdownUpdate"};
} // namespace framework::EventDef
