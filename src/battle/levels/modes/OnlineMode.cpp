/*
 * Counts down to the next room once BeginReadyCountdown has been called. OnTick ends the countdown
 * early when the status becomes Battle; otherwise, at zero, it has open events decided by default
 * and may force the room's gate.
 */
#include "battle/levels/modes/OnlineMode.h"

#include "battle/levels/LevelSubSystem.h"
#include "battle/levels/RogueEventSubSystem.h"
#include "battle/levels/modes/ModeUtility.h"
#include "battle/shell/GameEnvironment.h"
#include "battle/shell/IComplexShows.h"
#include "battle/shell/Shows.h"
#include "config/records/GameplayOnlineDefine.h"

namespace battle {

void OnlineMode::BeginReadyCountdown() {
    // A repeated call must not set a running countdown back to its full time.
    if (isInReadyCountdown_) return;
    isInReadyCountdown_ = true;
    readyCountdown_ = define.ReadyCountdown;
}

// The countdown runs faster when more players are waiting.
void OnlineMode::OnTick(FP deltaTime) {
    if (!isInReadyCountdown_) return;
    const GameStatus status = GameEnvironment::Status();
    if (status == GameStatus::Battle) { // the players have entered the next room
        OnUnloadRoom();
        isInReadyCountdown_ = false;
        return;
    }
    const Ref<Room> room = ModeUtility::Level().room;
    // With 3 ready players and a deltaTime of 0.1, 0.3 is subtracted. The lower limit of 1 keeps
    // time running at a count of 0.
    readyCountdown_ = std::max(FP(0), readyCountdown_ - deltaTime * std::max(1, room->GetReadyPlayerCount()));
    if (readyCountdown_ > 0) {
        Shows::GameShows()->ComplexShows()->ShowReadyCountdown(true, Ceil(readyCountdown_).ToInt());
        return;
    }
    OnUnloadRoom();
    isInReadyCountdown_ = false;
    if (const auto events = GameSystemManager::Get<RogueEventSubSystem>()) events->MakeDefaultDecision();
    if (status > GameStatus::Battle) room->ForceEnterGate();
}

void OnlineMode::OnRoomLoaded(Room*, bool) {
    isInReadyCountdown_ = false;
}

void OnlineMode::OnUnloadRoom() {
    Shows::GameShows()->ComplexShows()->ShowReadyCountdown(false, 0);
}

} // namespace battle
