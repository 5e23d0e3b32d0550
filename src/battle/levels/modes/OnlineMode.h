// Multiplayer: when one player is ready for the next room, a countdown starts for the others.
#pragma once

#include "battle/levels/modes/RacingModeBase.h"

namespace config {
struct GameplayOnlineDefine;
}

namespace battle {

class OnlineMode final : public RacingModeBase {
public:
    static constexpr config::Gameplay Gameplay = config::Gameplay::Online;
    const GameplayOnlineDefine& define;

    explicit OnlineMode(const GameplayOnlineDefine& define) : RacingModeBase(Gameplay), define(define) {}
    void OnTick(FP deltaTime) override;
    void OnRoomLoaded(Room* room, bool hasDoneWaves) override;
    void OnUnloadRoom() override;
    void BeginReadyCountdown();

private:
    bool isInReadyCountdown_ = false;
    FP readyCountdown_;
};

} // namespace battle
