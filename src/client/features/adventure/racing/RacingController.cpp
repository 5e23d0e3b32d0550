/*
 * Sets up the racing mode, starts the daily refresh of both races, and decides how high the racing
 * challenge may go and when a level can be mopped up. The challenge limit comes from the world
 * level, and the mop-up test from the floors the player has cleared. The refresh runs as one task,
 * in which boss rush follows racing.
 */
#include "client/features/adventure/racing/RacingController.h"

#include "battle/config/ConfigData.h"
#include "client/features/adventure/map/AdventureController.h"
#include "client/features/adventure/racing/BossRushController.h"
#include "client/features/progress/character/CharacterController.h"
#include "client/services/NamedSteps.h"
#include "config/DefineExtensions.h"
#include "config/records/GlobalDefine.h"
#include "config/records/LevelDefine.h"
#include "config/records/ModeDefine.h"
#include "config/records/WorldGrowDefine.h"
#include "protocol/Request.h"

#include <algorithm>

namespace client {

CONTROLLER(RacingController)

NAMED_STEP_WITH(RacingController, InitWithRsp, protocol::GetRacingInfoS2C) {
    RacingController::Instance().InitWithRsp(data);
}

NAMED_STEP(RacingController, BeginDay) {
    RacingController::Instance().BeginDay();
}

RacingController::RacingController()
    : BaseRacingController({.PlayMode = config::PlayMode::Racing,
                            .MopUpCostGoodsTypes = &config::GlobalDefine::RacingMopUpCostType,
                            .MopUpCostIDList = &config::GlobalDefine::RacingMopUpCostID,
                            .MopUpCostNumList = &config::GlobalDefine::RacingMopUpCostNum,
                            .HighestScoreCondition = config::UnlockConditionType::RacingHighestScoreNeed,
                            .OutputIncrease = config::Privilege::RacingOutputIncrease,
                            .GoalRewardIncrease = config::Privilege::RacingGoleRewardIncrease,
                            .RankType = config::PublicRankType::Racing}) {}

// Returns at once; the requests go on in requests_.
void RacingController::BeginDay() {
    // Each answer may change the next one. A refusal doesn't leave out the others.
    const auto refresh = [](RacingController& racing) -> Task<> {
        co_await racing.RefreshRacingInfo();
        co_await BossRushController::Instance().RefreshRacingInfo();
        RunSteps({"LevelUnlocker.RequestTryUnlockLevel"});
    };
    requests_.Run(refresh(*this));
}

// The level is ignored, so the racing levels share one cap. Without a row for the world level it
// is 0, which turns challenges off.
int32_t RacingController::ChallengeLevelCap(int32_t) const {
    const auto world = battle::ConfigData().GetWorldGrowByID(CharacterController::Instance().WorldLv());
    return world ? world->RacingChallenge : 0;
}

bool RacingController::MopUpEnable(int32_t levelID) {
    const Ref<LevelData> level = AdventureController::Instance().GetLevelData(levelID);
    if (!level->IsUnlocked()) return false;
    // One fully cleared mode is enough, whichever mode the round selects now. With 10 and 12
    // floors and progress 4 and 12, the level counts as cleared. A mode without a row is passed
    // over.
    const bool isCleared = std::ranges::any_of(level->LevelDefine().Modes, [&](int32_t modeID) {
        const auto mode = battle::ConfigData().GetModeByID(modeID);
        return mode && level->GetModeProgress(modeID) >= config::ModeDefineExtension::GetTotalFloorCount(*mode);
    });
    return isCleared && level->PassedMaxPP >= GetChallengeItemData(levelID).Level;
}

} // namespace client
