// Heroes fight automatically. A hero that gets stuck restarts at the entrance or moves to the gate. Keepers are left
// after a while.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/levels/modes/RacingModeBase.h"

#include <vector>

namespace battle {

class AutoCombatMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::AutoCombat;

    AutoCombatMode() : RacingModeBase(Gameplay) {}
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* /*room*/, bool /*hasDoneWaves*/) override { clearTimer_ = eventTimer_ = 0; }

private:
    struct Stand {
        FPVector3 position;
        FP duration;
    };

    void LeaveKeepers(FP deltaTime);
    void Watch(PlayerCreature& hero, FP deltaTime);

    std::vector<Stand> stands_; // by player index
    FP clearTimer_;
    FP eventTimer_;
};

} // namespace battle
