// What runs that follow the local clock have in common, played ones and recorded ones: rooms begin behind a closed
// loading view, doors lead behind a closing curtain, and as many logic frames run as time has passed.
#pragma once

#include "base/OwnerScope.h"
#include "base/math/FP.h"
#include "client/run/IRogueLikeGameMode.h"

namespace client {

class LocalClockMode : public IRogueLikeGameMode {
public:
    void Yield() override { rolling_ = false; }
    void GameLoadingReady(bool hasBossPerformance, battle::IRoomInfo* room, bool hasDoneWaves) override;
    void RequestEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                          const battle::RoomTopologyLocation& nextLocation) override;
    void Release() override {
        rolling_ = false;
        scope_.End();
    }
    std::pair<uint64_t, uint64_t> GetFrame() const override;

protected:
    // The frame has begun: what happens in it?
    virtual void ApplyInputs() = 0;
    void RunFrame();
    // What is shown goes on with every rendered frame.
    static void UpdateShows(FP deltaTime);
    static FP FrameDelta();

    FP accumulatedTime_;
    bool rolling_ = false;

private:
    Task<> Begin(bool isDroppedBP);

    OwnerScope scope_;
};

// Before a room begins: the story that opens with it covers the screen.
void ShowStoryBeforeRoom(battle::IRoomInfo* room, bool hasDoneWaves);

} // namespace client
