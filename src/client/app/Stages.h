// What code outside app/ may ask of the stage machine. The stage classes themselves are private to app/.
#pragma once

namespace client {

bool IsInLoginStage();
bool IsInHallStage();
bool IsInBattleStage();

void GoToHall();
void GoToBattle();
void GoToBattleBalance();
// Playback passes through the empty stage between two records.
void GoToEmptyStage();

} // namespace client
