// The base of the single-player and playback modes: logic frames follow the local clock, a room starts once the loading
// view has closed, and the next room loads behind the transition view.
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
    // Hands the inputs of the current logic frame to the core.
    virtual void ApplyInputs() = 0;
    void RunFrame();
    // Updates the presentation; once per rendered frame.
    static void UpdateShows(FP deltaTime);
    static FP FrameDelta();

    FP accumulatedTime_;
    bool rolling_ = false;

private:
    Task<> Begin(bool isDroppedBP);

    OwnerScope scope_;
};

// Blacks the screen out if the room opens with a story.
void ShowStoryBeforeRoom(battle::IRoomInfo* room, bool hasDoneWaves);

} // namespace client
