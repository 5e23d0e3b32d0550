// Adds something at regular intervals: a monster, an event for the end of the room, or an effect.
#pragma once

#include "battle/levels/RacingSubSystem.h"
#include "battle/levels/modes/RacingModeBase.h"
#include "battle/rundata/BreakPoint.h"

#include <optional>
#include <vector>

namespace config {
struct GameplayCycleDefine;
}

namespace battle {

class CycleMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Cycle;
    std::optional<ExtraEvent> extraEvent; // waits for a room without an event

    explicit CycleMode(const GameplayCycleDefine& define);
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;

    // For the snapshot.
    CycleState State() const;
    void Continue(const CycleState& state);

private:
    void CheckExtraEvent();
    void CheckExtraSpawn();
    void CreateEffect();

    const GameplayCycleDefine& define_;
    Ref<Room> room_;
    std::vector<int32_t> monsters_; // remaining candidates; each appears once per run
    FP timer_;
    FP effectTimer_;
    FP protectTimer_; // negative: the room is protected from effects
};

} // namespace battle
