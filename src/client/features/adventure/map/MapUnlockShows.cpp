/*
 * Starts the show for newly unlocked adventure levels: the base class runs its part first, then
 * the view gets a command to present the unlock.
 */
#include "client/features/adventure/map/MapUnlockShows.h"

#include "base/Logger.h"
#include "client/features/adventure/map/AdventureEvents.h"
#include "framework/mvc/BaseController.h"

namespace client {

void AdventureLevelUnlockShow::Run() {
    BaseShowSys::Run();
    SendViewCmd(UICMD::UnlockedNewAdventureLevel);
}

void AdventureLevelUnlockShow::Restart() {
    GAME_WARNING("[AdventureLevelUnlockShow:Restart] 未实现");
}

void AdventureLevelUnlockShow::ApplyData() {
    GAME_WARNING("[AdventureLevelUnlockShow:ApplyData] 未实现");
}

} // namespace client
