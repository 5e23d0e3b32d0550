// The global state of the battle: its kind, and the phase of its current room.
//
//   if (GameEnvironment::Status() == GameStatus::Battle && !GameEnvironment::InteractingWithKeeper()) ...
//   GameEnvironment::InteractingWithKeeper() = true;
#pragma once

#include "base/Enum.h"
#include "battle/Names.h"
#include "engine/shell/GameEnvironment.h"

#include <cstdint>

namespace config {
enum class RoomTimeline : int32_t;
}

namespace battle {

enum class GameStatus : int32_t {
    Loading,
    Story,       // blocks the battle
    StoryEnd,    // the story's trees have finished
    Performance, // a boss appears
    StartEvent,
    Battle,
    ClearEvent,
    Cleared,
    End, // of the run
};
BASE_ENUM(GameStatus, Loading, Story, StoryEnd, Performance, StartEvent, Battle, ClearEvent, Cleared, End)

class GameEnvironment : public engine::GameEnvironment {
public:
    static GameStatus Status();
    // Notifies the parts of the battle that depend on it. After End, only Loading is accepted.
    static void SetStatus(GameStatus status);
    static bool IsInEventState() { return Status() == GameStatus::StartEvent || Status() == GameStatus::ClearEvent; }
    static bool IsInStoryState() { return Status() == GameStatus::Story || Status() == GameStatus::StoryEnd; }

    // Starts the fight of a room. With the trigger, players and followers raise the occasion for entering a new room.
    static void ToBattleState(bool triggerEnterRoomBattleTrigger);
    // Returns from a story to the interrupted event, without notifications.
    static void StoryBackToStartEvent();

    static RoomTimeline& StoryTime();     // the current story's point in the timeline
    static bool& IsGuideAwaitingInput();  // a guide waits for a specific input
    static bool& InteractingWithKeeper(); // a shop is open: buffs, triggers and some rules are paused
    static bool& IsAllBossDead();         // in this room
    static bool& IsSparkVisible();        // if false, new effects are hidden
    static bool& Exterminating();         // new monsters die immediately

    // Clears the flags for a new run.
    static void Reset();
};

} // namespace battle
