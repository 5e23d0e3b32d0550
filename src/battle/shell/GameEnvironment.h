// What every part of the battle asks about the battle as a whole: what kind it is, and where its room is in its life.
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
    Story,       // it holds the battle up
    StoryEnd,    // its trees are done
    Performance, // a boss enters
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
    // Tells whoever the new status concerns. After End only Loading is taken.
    static void SetStatus(GameStatus status);
    static bool IsInEventState() { return Status() == GameStatus::StartEvent || Status() == GameStatus::ClearEvent; }
    static bool IsInStoryState() { return Status() == GameStatus::Story || Status() == GameStatus::StoryEnd; }

    // Begins the fight of a room; with the trigger, players and their followers learn that they are in a new one.
    static void ToBattleState(bool triggerEnterRoomBattleTrigger);
    // From a story back to the event that it interrupted, without any notice.
    static void StoryBackToStartEvent();

    static RoomTimeline& StoryTime();     // the point whose story plays
    static bool& IsGuideAwaitingInput();  // a guide waits for a certain input
    static bool& InteractingWithKeeper(); // a shop is open: buffs, triggers and some rules stand still
    static bool& IsAllBossDead();         // of this room
    static bool& IsSparkVisible();        // otherwise effects are hidden as they come
    static bool& Exterminating();         // whatever comes dies at once

    // For a new run: clears the flags.
    static void Reset();
};

} // namespace battle
