// A recorded run plays itself: each input comes in the frame in which it came then.
#pragma once

#include "client/run/LocalClockMode.h"

namespace client {

class RoguelikePlaybackMode final : public LocalClockMode {
public:
    void Setup(const GameSetupComplete& callback) override;
    void Tick() override;
    void RequestEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                          const battle::RoomTopologyLocation& nextLocation) override;
    bool IsTimeShowsSupported() const override;

private:
    void ApplyInputs() override;

    std::vector<FrameData> frames_;
    size_t frameArrayIndex_ = 0; // of the next one
};

} // namespace client
