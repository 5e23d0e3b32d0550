/*
 * Ties DailyQuestUnlockState to the gate of the daily quests. The callback sends the view command
 * before it requests the data, so a view that reacts at once still finds the old quests.
 */
#include "client/features/progress/quests/DailyQuestUnlocker.h"

#include "client/features/progress/quests/QuestEvents.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/session/PlayerController.h"
#include "framework/mvc/BaseController.h"

namespace client {

UNLOCKER(DailyQuestUnlocker)

void DailyQuestUnlocker::InitWithDefine() {
    Flag(DailyQuestUnlockState, LockGate::Of(Feature::DailyQuest), [] {
        SendViewCmd(UICMD::DailyQuestUnlockStateChange);
        PlayerController::Instance().RequestRefreshGameData(protocol::GameDataRefreshType::RefreshDailyQuest);
    });
}

} // namespace client
