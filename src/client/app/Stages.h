// What code outside app/ may ask of the stage machine. The stage classes themselves are private to app/.
#pragma once

namespace client {

bool IsInLoginStage();
bool IsInHallStage();
bool IsInBattleStage();
bool IsInBattleBalanceStage();
// The current stage follows the login, not a run.
bool HasJustLoggedIn();

// Starts the hall's shows after a run, unless they are running or another stage is current.
void BeginCheckHallViewFlow();
bool IsRunningHallFlow();

void GoToHall();
void GoToBattle();
void GoToBattleBalance();
// Playback passes through the empty stage between two records.
void GoToEmptyStage();

} // namespace client
