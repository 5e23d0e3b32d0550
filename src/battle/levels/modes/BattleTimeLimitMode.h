// A limit for the total fighting time of a run, which ends when the time is used up.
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

    FP Duration() const { return totalTime_ - std::max(FP(0), countdown); } // time spent fighting

private:
    void EndRun();

    FP totalTime_;
    Ref<Room> room_;
    BitSet32 flags_; // notifications that were sent
    bool keyMonsterClear_ = false;
};

} // namespace battle
