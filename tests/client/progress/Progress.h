// What the tests of levels, unlocks, quests and shops share.
#pragma once

#include "client/features/adventure/map/AdventureController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/support/GameTest.h"
#include "config/Sample.h"
#include "config/records/LevelDefine.h"
#include "framework/event/EventDispatcher.h"

namespace client {

// The server's and the client's part of the settlement of a won run.
inline void WinLevel(TestGame& game, int32_t levelID) {
    game.Command(Format("win $player {0}", levelID));
    AdventureController& adventure = AdventureController::Instance();
    adventure.SetAsPassed(levelID, adventure.GetModeIDBySelectLevel(levelID));
    UnlockManager::TriggerUnlockConditionChanged(config::UnlockConditionType::PassLevel, {Value(levelID)});
    game.Settle();
}

// Conditions given as JSON. They are read through a row that is added to the client's level table.
inline UnlockConditions ConditionsOf(const std::string& json) {
    config::UseSampleWith({{"Level", R"({"ID": 9000, "Modes": [1], "UnlockCondition": [)" + json + "]}"}});
    return Make<LevelData>(9000)->LevelDefine().UnlockCondition;
}

} // namespace client
