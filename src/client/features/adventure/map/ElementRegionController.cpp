/*
 * Connects the element regions with the activity schedule, with their levels and with the start of
 * a fight. Scheduled modules come in through the registered handler OnAddScheduleModule, which
 * stores them in the model and then tells the views. Queries about levels read the configuration
 * and AdventureController instead of the model. A fight is noted in the model first and then
 * handed to AdventureController.
 */
#include "client/features/adventure/map/ElementRegionController.h"

#include "battle/config/ConfigData.h"
#include "client/debug/ARPGDebugConfig.h"
#include "client/features/adventure/challenge/ChallengeEvents.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/daily/activities/ActivityScheduleController.h"
#include "client/features/progress/unlocks/UnlockManager.h"
#include "client/services/NamedSteps.h"
#include "config/records/ElementRegionDefine.h"
#include "config/records/LevelDefine.h"

namespace client {

CONTROLLER(ElementRegionController)

NAMED_STEP(ElementRegionController, RegisterActivityHandle) {
    ActivityScheduleController::Instance().RegisterFocusModuleScheduleActivityController(
        config::ActivityModule::ElementRegion,
        Bind<&ElementRegionController::OnAddScheduleModule>(&ElementRegionController::Instance()));
}

// Searches the regions in table order, so the first one that lists the level wins. Null if none
// does.
Maybe<const config::ElementRegionDefine> ElementRegionController::FindRegionOfLevel(int32_t levelID) {
    for (const config::ElementRegionDefine& region : Configs())
        if (region.LevelID.Contains(levelID)) return &region;
    return nullptr;
}

bool ElementRegionController::IsElementRegionEntranceActive() {
    const ARPGDebugConfig* debug = ARPGDebugConfig::Instance();
    return debug && debug->TestChallenges;
}

void ElementRegionController::OnAddScheduleModule(ScheduleActivityData& data, ActivityModuleBase& module) {
    auto* region = dynamic_cast<ActivityModuleElementRegion*>(&module);
    // A module of another type is dropped before the model is touched, so no change event goes out
    // for it.
    if (!region) return;
    model_->AddElementRegionData(&data, region);
    model_->RefreshModel();
}

void ElementRegionController::SendTimeEventUIChange() {
    SendCmd(UICMD::ElementRegionTimeEvent);
}

// Keeps the order of the table's level list. An unknown region gives an empty list.
std::vector<Ref<LevelData>> ElementRegionController::GetLevelDataByElementRegionID(int32_t id) const {
    std::vector<Ref<LevelData>> levels;
    if (const auto region = battle::ConfigData().GetElementRegionByID(id))
        for (const int32_t levelID : region->LevelID)
            levels.push_back(AdventureController::Instance().GetLevelData(levelID));
    return levels;
}

bool ElementRegionController::IsLevelAvailable(int32_t elementRegionID, int32_t levelID) const {
    const auto level = battle::ConfigData().GetLevelByID(levelID);
    if (!level) return false;
    const auto region = battle::ConfigData().GetElementRegionByID(elementRegionID);
    // The first level of a region is open whatever its own condition says. In a region with levels
    // 11 and 12, 11 passes here, while 12 goes on to the checks below.
    if (region && !region->LevelID.empty() && region->LevelID[0] == levelID) return true;
    // One of three is enough: no condition, a level already unlocked, or the first condition met.
    // Further entries of UnlockCondition aren't looked at here.
    return level->UnlockCondition.empty() || AdventureController::Instance().IsUnlocked(levelID) ||
           UnlockManager::IsUnlocked(level->UnlockCondition[0]);
}

void ElementRegionController::RequestStartFight(int32_t levelID) {
    // Stored before the request goes out, so the region remembers this level whatever becomes of
    // the request. A level outside the element regions is started too, but not remembered.
    if (const auto region = FindRegionOfLevel(levelID)) SetElementRegionInitLevel(region->ID, levelID);
    AdventureController::Instance().RequestStartFight(levelID);
}

} // namespace client
