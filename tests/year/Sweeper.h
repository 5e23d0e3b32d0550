// Wins the run that is on by command: removes the monsters, and goes on from an event that waits for a choice.
#pragma once

#include "battle/shell/GameCoreDebug.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/GameSystemManager.h"
#include "client/app/Stages.h"
#include "client/run/InputDispacher.h"

namespace client {

class Sweeper {
public:
    // Once a frame.
    void Act() {
        constexpr int Pause = 15;     // frames
        constexpr int Patience = 300; // frames in an event
        if (!IsInBattleStage() || !battle::GameSystemManager::Initialized()) return;
        if (++frames_ % Pause == 0 && battle::GameEnvironment::Status() == battle::GameStatus::Battle)
            battle::GameCoreDebug::AutoExterminate();
        eventFrames_ = battle::GameEnvironment::IsInEventState() ? eventFrames_ + 1 : 0;
        if (eventFrames_ < Patience) return;
        eventFrames_ = 0;
        InputDispacher::FinishPurchasing(-1);
        battle::GameCoreDebug::SetPlayerCreatureInFrontOfGate();
    }

private:
    int frames_ = 0;
    int eventFrames_ = 0;
};

} // namespace client
