// Replays a record: each input is applied in the logic frame in which it was recorded.
#pragma once

#include "client/run/LocalClockMode.h"

namespace client {

class RoguelikePlaybackMode final : public LocalClockMode {
public:
    void Setup() override;
    void Tick() override;
    void RequestEnterDoor(battle::IRoomInfo* room, bool passed, bool hasDoneWaves,
                          const battle::RoomTopologyLocation& nextLocation) override;
    bool IsTimeShowsSupported() const override;

private:
    void ApplyInputs() override;

    std::vector<FrameData> frames_;
    size_t frameArrayIndex_ = 0; // the next entry to apply
};

} // namespace client
