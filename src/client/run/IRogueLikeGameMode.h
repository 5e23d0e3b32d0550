// Where the logic frames of a run come from, and where the player's inputs go: the local clock, the battle server or a
// record. The run driver owns one for each run.
#pragma once

#include "base/Task.h"
#include "battle/shell/GameInput.h"
#include "client/Names.h"
#include "client/run/Record.h"

#include <cstdint>
#include <utility>
#include <vector>

namespace battle {
class IRoomInfo;
struct RoomTopologyLocation;
} // namespace battle

namespace client {

// A logic frame announced by the battle server, with the inputs of all players.
struct SyncFrameData {
    uint64_t frame = 0;
    std::vector<Instruction> instructions;
};

class IRogueLikeGameMode {
public:
    virtual ~IRogueLikeGameMode() = default;

    virtual void Setup() = 0;
    // No more frames until the next room has loaded (GameLoadingReady) and is shown.
    virtual void Yield() = 0;
    virtual void Tick() {}
    virtual void HandleInput(battle::GameInputType, const battle::InputArguments&) {}
    // Whether an input of this kind is on its way to the battle server and back.
    virtual bool IsInputPending(battle::GameInputType) const { return false; }

    virtual void GameLoadingReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) = 0;
    virtual void AllPlayerReady() {} // in a shared run: everyone has loaded the room
    virtual Task<> AwaitingStartGame() { co_return; }
    virtual void SyncFrame(const SyncFrameData&) {}

    virtual void RequestEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                                  const battle::RoomTopologyLocation& nextLocation) = 0;
    virtual void FinishEnterDoor() {} // in a shared run: the battle server has paused for the door
    virtual void Release() {}

    virtual bool NeedSave() const { return false; }
    virtual bool IsTimeShowsSupported() const = 0;
    // Returns the frame count and the total frame count.
    virtual std::pair<uint64_t, uint64_t> GetFrame() const = 0;
};

} // namespace client
