// The time that a whole run may fight. Once it is used up, the run is over.
#pragma once

#include "battle/levels/modes/RacingModeBase.h"
#include "engine/containers/BitSet.h"

namespace battle {

class BattleTimeLimitMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::BattleTimeLimit;
    FP countdown;

    explicit BattleTimeLimitMode(int32_t seconds) : RacingModeBase(Gameplay), countdown(seconds), totalTime_(seconds) {}
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;
    void OnRoomCleaned(Room* /*room*/, bool /*passed*/) override { keyMonsterClear_ = true; }
    void OnLastKeyMonsterDying() { keyMonsterClear_ = true; }

    FP Duration() const { return totalTime_ - std::max(FP(0), countdown); } // that was fought

private:
    void EndRun();

    FP totalTime_;
    Ref<Room> room_;
    BitSet32 flags_; // cues that were given
    bool keyMonsterClear_ = false;
};

} // namespace battle
