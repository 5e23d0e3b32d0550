// The hero fights by itself. Should it get stuck, it begins again at the entrance, or goes to the gate.
#pragma once

#include "base/math/FPVector3.h"
#include "battle/levels/modes/RacingModeBase.h"

namespace battle {

class AutoCombatMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::AutoCombat;

    AutoCombatMode() : RacingModeBase(Gameplay) {}
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* /*room*/, bool /*hasDoneWaves*/) override { clearTimer_ = 0; }

private:
    FP standDuration_;
    FP clearTimer_;
    FPVector3 standPosition_;
};

} // namespace battle
